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
    'toast.hideToast': { id: string; result: ToastOutcome }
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

/** Shows one toast at a time, first in, first out. */
export class ToastService {
  readonly #toast = shallowRef<Toast | null>(null)
  readonly #resolvers = new WeakMap<Toast, (result: ToastResult) => void>()
  readonly #pausedBy = new Set<string>()
  #queue: Toast[] = []
  #autoHide?: ReturnType<typeof setTimeout>
  /** The timer for the short pause between one toast and the next. */
  #gap?: ReturnType<typeof setTimeout>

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
      on('toast.hideToast', ({ id, result }) => this.hideToast(id, result)),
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
   * Queues a toast and resolves with how it was closed. Throws if a text is too long or both are missing. A toast with
   * the same id as the one before it is dropped, and its promise never settles.
   */
  showToast(config: ToastConfig): Promise<ToastResult> {
    const toast = toToast(config)
    return new Promise(resolve => {
      this.#resolvers.set(toast, resolve)
      const before = this.#queue.at(-1) ?? this.toast
      if (!before && !this.#gap) this.#show(toast)
      else if (before?.id !== toast.id) this.#queue.push(toast)
    })
  }

  /** Closes the toast with this id if it is on screen, or if it is next in the queue while none is displayed. */
  hideToast(id: string, result: ToastOutcome) {
    const toast = this.toast ?? this.#queue[0]
    if (toast?.id !== id) return
    if (this.toast) this.#removeFromScreen(toast)
    else this.#queue.shift()
    clearTimeout(this.#autoHide)

    setTimeout(() => {
      this.#resolvers.get(toast)?.({ ...result, toast })
      if (result.modal) modalizer(result.modal).open()
      track('Toast Closed', toast, {
        'Toast Result': result.action.replace(/^toast/, ''),
        'Closed Automatically': result.action === ACTIONS.TIMEOUT,
        'Seconds On Screen': toast.onScreen / 1000,
      })
    }, SLIDE)
    this.#gap = setTimeout(() => {
      this.#gap = undefined
      this.#showNext()
    }, 2 * SLIDE)
  }

  #show(toast: Toast) {
    if (this.#pausedBy.size || (document.hidden && toast.isEphemeral)) {
      this.#queue.unshift(toast)
      return
    }
    toast.shownAt = Date.now()
    this.#toast.value = toast
    track('Toast Opened', toast)
    if (toast.isEphemeral) this.#hideLater(toast)
  }

  #showNext() {
    const next = this.toast ? undefined : this.#queue.shift()
    if (next) this.#show(next)
  }

  #hideLater({ id, duration }: Toast) {
    this.#autoHide = setTimeout(() => this.hideToast(id, { action: ACTIONS.TIMEOUT }), duration + SLIDE)
  }

  #removeFromScreen(toast: Toast) {
    toast.onScreen += Date.now() - toast.shownAt
    this.#toast.value = null
  }

  #pause(by: string) {
    const { toast } = this
    this.#pausedBy.add(by)
    if (!toast) return
    if (toast.isEphemeral) return this.hideToast(toast.id, { action: ACTIONS.TIMEOUT })
    this.#removeFromScreen(toast)
    this.#queue.unshift(toast)
  }

  #resume(by: string) {
    if (this.#pausedBy.delete(by) && !this.#pausedBy.size) setTimeout(() => this.#showNext(), 2 * SLIDE)
  }

  /** Stops the auto-hide timer while the page is hidden, and restarts it when the page becomes visible. */
  #onVisibilityChange() {
    clearTimeout(this.#autoHide)
    if (document.hidden) return
    if (this.toast?.isEphemeral) this.#hideLater(this.toast)
    else setTimeout(() => this.#showNext(), 2 * SLIDE)
  }
}

export const toastService = new ToastService()
