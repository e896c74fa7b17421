import { shallowRef } from 'vue'
import { trackEvent, type Properties } from '../../base/analytics'
import { on } from '../../base/events'
import { modalizer } from '../modals/modalizer'
import type { ModalName } from '../modals/priorities'
import type { ToastIcon } from './toast-icons'

declare module '../../base/events' {
  interface Events {
    /** Unlike `showToast()`, the event truncates texts that are too long. */
    'toast.showToast': ToastConfig & { onClose?: (result: ToastResult) => void }
    'toast.hideToast': { id: string; result: ToastOutcome; onlySeen?: boolean }
  }
}

export const ACTIONS = {
  TIMEOUT: 'toastTimeout',
  APPROVE: 'toastApprove',
  REJECT: 'toastReject',
  NOT_NOW: 'toastNotNow',
  MORE: 'toastMore',
} as const

/** How a toast was closed. `action` is one of `ACTIONS` or a custom string. */
export interface ToastOutcome {
  action: string
  /** A modal to open after the toast has closed. */
  modal?: ModalName
}

export interface ToastButton extends ToastOutcome {
  text: string
  icon?: ToastIcon
}

/** The texts must already be translated. A title or a description is required. */
export interface ToastConfig {
  /** The toast's element id, and its name in analytics. */
  id: string
  title?: string
  /** Rendered as sanitized markup. Fill placeholders with `tEscaped`, and pass other outside text to `escapeHtml`. */
  description?: string
  icon?: ToastIcon
  buttons?: readonly ToastButton[]
  /** Milliseconds. */
  duration?: number
  /** Hides automatically after `duration`. Defaults to true for a toast without buttons. */
  ephemeral?: boolean
  /** On phones, keeps the top of the page readable under a toast that stays. */
  placement?: 'bottom'
  style?: 'error' | 'error-2' | 'success' | 'info'
}

export interface Toast {
  id: string
  title: string
  description: string
  icon: ToastIcon | undefined
  buttons: readonly ToastButton[]
  placement?: ToastConfig['placement']
  duration: number
  style: ToastConfig['style']
  isInteractive: boolean
  isEphemeral: boolean
  /** The accumulated display time in ms, excluding the time since `shownAt`. */
  onScreen: number
  shownAt: number
}

export type ToastResult = ToastOutcome & Partial<ToastButton> & { toast: Toast }

/** In ms. The duration of the slide-in and the slide-out transition. */
const SLIDE = 250
/** In characters. */
export const toastLimits = { title: 55, description: 150 }

const collapse = (text = '') => text.trim().replace(/\s+/g, ' ')

/** Truncates the text with an ellipsis, without splitting a surrogate pair or an HTML entity. */
function shorten(text: string | undefined, limit: number) {
  const whole = collapse(text)
  return whole.length > limit ? `${whole.slice(0, limit - 1).replace(/([\uD800-\uDBFF]|&#?\w{0,4})?\s*$/, '')}…` : whole
}

function toToast({ icon, buttons = [], duration = 6000, style, ...config }: ToastConfig): Toast {
  const isInteractive = buttons.length > 0
  const toast = {
    id: config.id,
    title: collapse(config.title),
    description: collapse(config.description),
    icon,
    buttons,
    placement: config.placement,
    duration,
    style,
    isInteractive,
    isEphemeral: config.ephemeral ?? !isInteractive,
    onScreen: 0,
    shownAt: 0,
  }
  if (!toast.id) throw new TypeError('invalid toast id')
  if (toast.title.length > toastLimits.title) throw new Error('toast title is too long')
  if (toast.description.length > toastLimits.description) throw new Error('toast description is too long')
  if (!toast.title && !toast.description) throw new TypeError('toast must have title or description')
  return toast
}

function track(eventName: string, toast: Toast, more?: Properties) {
  trackEvent(eventName, {
    'Toast ID': toast.id,
    Interactive: toast.isInteractive,
    Ephemeral: toast.isEphemeral,
    Style: toast.style,
    ...more,
  })
}

/** A toast that stays may carry something that the user needs, such as an ID, so its text counts as well. */
const isRepeat = (toast: Toast, before: Toast) =>
  toast.id === before.id && (toast.isEphemeral || toast.description === before.description)

/** Shows one toast at a time, first in, first out. Toasts that hide automatically go before those that stay. */
export class ToastService {
  readonly #toast = shallowRef<Toast | null>(null)
  readonly #resolvers = new WeakMap<Toast, (result: ToastResult) => void>()
  readonly #pausedBy = new Set<string>()
  readonly #ephemeralQueue: Toast[] = []
  readonly #persistentQueue: Toast[] = []
  #autoHide?: ReturnType<typeof setTimeout>
  /** The timer for the short pause between one toast and the next. */
  #gap: ReturnType<typeof setTimeout> | undefined

  /** The toast on screen. */
  get toast() {
    return this.#toast.value
  }

  /** Subscribes to the toast events and to page visibility. Returns an unsubscribe function. */
  listen() {
    const unsubscribers = [
      on('toast.showToast', config => {
        const title = shorten(config.title, toastLimits.title)
        const description = shorten(config.description, toastLimits.description)
        void this.showToast({ ...config, title, description }).then(config.onClose)
      }),
      on('toast.hideToast', ({ id, result, onlySeen }) => this.hideToast(id, result, onlySeen)),
      on('toast-service.pause', by => this.#pause(by)),
      on('toast-service.resume', by => this.#resume(by)),
    ]
    const onVisibilityChange = () => this.#onVisibilityChange()
    document.addEventListener('visibilitychange', onVisibilityChange)
    return () => {
      unsubscribers.forEach(each => each())
      document.removeEventListener('visibilitychange', onVisibilityChange)
    }
  }

  /**
   * Queues a toast and resolves with how it was closed. Throws if a text is too long or both are missing. A toast that
   * repeats the one before it is dropped, and its promise never settles.
   */
  showToast(config: ToastConfig): Promise<ToastResult> {
    const toast = toToast(config)
    return new Promise(resolve => {
      this.#resolvers.set(toast, resolve)
      const queue = this.#queueOf(toast)
      const before = queue.at(-1) ?? this.toast
      if (before && isRepeat(toast, before)) return
      queue.push(toast)
      if (!this.#gap) this.#showNext()
    })
  }

  /** Closes the toast with this id, whether it is on screen or waits. With `onlySeen`, it must have been on screen. */
  hideToast(id: string, result: ToastOutcome, onlySeen = false) {
    const toasts = [this.toast, ...this.#ephemeralQueue, ...this.#persistentQueue]
    const toast = toasts.find(each => each?.id === id && (!onlySeen || each.shownAt > 0))
    if (!toast) return
    if (toast === this.toast) {
      this.#removeFromScreen(toast)
      clearTimeout(this.#autoHide)
      this.#showNextLater()
    } else this.#removeFromQueue(toast)

    setTimeout(() => {
      this.#resolvers.get(toast)?.({ ...result, toast })
      if (result.modal) modalizer(result.modal).open()
      track('Toast Closed', toast, {
        'Toast Result': result.action.replace(/^toast/, ''),
        'Closed Automatically': result.action === ACTIONS.TIMEOUT,
        'Seconds On Screen': toast.onScreen / 1000,
      })
    }, SLIDE)
  }

  #queueOf(toast: Toast) {
    return toast.isEphemeral ? this.#ephemeralQueue : this.#persistentQueue
  }

  #removeFromQueue(toast: Toast) {
    const queue = this.#queueOf(toast)
    queue.splice(queue.indexOf(toast), 1)
  }

  #showNext() {
    const next = this.#ephemeralQueue[0] ?? this.#persistentQueue[0]
    if (!next || this.#pausedBy.size || (document.hidden && next.isEphemeral)) return
    if (!this.toast) return this.#show(next)
    // A toast that stays gives way, because the others would wait until the user closes it.
    if (next.isEphemeral && !this.toast.isEphemeral) {
      this.#putBack(this.toast)
      this.#showNextLater()
    }
  }

  #showNextLater() {
    this.#gap ??= setTimeout(() => {
      this.#gap = undefined
      this.#showNext()
    }, 2 * SLIDE)
  }

  #show(toast: Toast) {
    this.#removeFromQueue(toast)
    toast.shownAt = Date.now()
    this.#toast.value = toast
    track('Toast Opened', toast)
    if (toast.isEphemeral) this.#hideLater(toast)
  }

  #hideLater({ id, duration }: Toast) {
    this.#autoHide = setTimeout(() => this.hideToast(id, { action: ACTIONS.TIMEOUT }), duration + SLIDE)
  }

  #removeFromScreen(toast: Toast) {
    toast.onScreen += Date.now() - toast.shownAt
    this.#toast.value = null
  }

  #putBack(toast: Toast) {
    this.#removeFromScreen(toast)
    this.#persistentQueue.unshift(toast)
  }

  #pause(by: string) {
    const { toast } = this
    this.#pausedBy.add(by)
    if (toast?.isEphemeral) this.hideToast(toast.id, { action: ACTIONS.TIMEOUT })
    else if (toast) this.#putBack(toast)
  }

  #resume(by: string) {
    if (this.#pausedBy.delete(by) && !this.#pausedBy.size) this.#continue()
  }

  /** Stops the auto-hide timer while the page is hidden, and restarts it when the page becomes visible. */
  #onVisibilityChange() {
    clearTimeout(this.#autoHide)
    if (document.hidden) return
    if (this.toast?.isEphemeral) this.#hideLater(this.toast)
    else this.#continue()
  }

  /** After an interruption. Without waiting toasts there is no pause, so that a new one shows at once. */
  #continue() {
    if (this.#ephemeralQueue.length || this.#persistentQueue.length) this.#showNextLater()
  }
}

export const toastService = new ToastService()
