import { shallowRef } from 'vue'
import { trackEvent, type Properties } from '../../base/analytics'
import { on } from '../../base/events'
import { modalizer } from '../modals/modalizer'
import type { ModalName } from '../modals/priorities'
import type { ToastIcon } from './toast-icons'

declare module '../../base/events' {
  interface Events {
    /** Long texts are cut here. */
    'toast.showToast': ToastConfig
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

/** What ended a toast: one of `ACTIONS` or the caller's own word. */
export interface ToastOutcome {
  action: string
  /** Opens when the toast has gone. */
  modal?: ModalName
}

export interface ToastButton extends ToastOutcome {
  text: string
  icon?: ToastIcon
}

/** Texts come translated; one of title and description has to say something. */
export interface ToastConfig {
  /** Names the toast for analytics, and its element. */
  id: string
  title?: string
  description?: string
  icon?: ToastIcon
  buttons?: readonly ToastButton[]
  /** Milliseconds. */
  duration?: number
  /** Goes by itself; by default a toast without buttons does. */
  ephemeral?: boolean
  style?: 'error' | 'error-2' | 'success' | 'info'
}

export interface Toast {
  id: string
  title: string
  description: string
  icon: ToastIcon | undefined
  buttons: readonly ToastButton[]
  duration: number
  style: ToastConfig['style']
  isInteractive: boolean
  isEphemeral: boolean
  /** Milliseconds, without the present showing. */
  onScreen: number
  shownAt: number
}

export type ToastResult = ToastOutcome & Partial<ToastButton> & { toast: Toast }

/** How long a toast takes to come and to go. */
const SLIDE = 250
const limits = { title: 55, description: 150 }

const collapse = (text = '') => text.trim().replace(/\s+/g, ' ')

/** Cut to its limit, never within a character. */
function shorten(text: string | undefined, limit: number) {
  const whole = collapse(text)
  return whole.length > limit ? `${whole.slice(0, limit - 1).replace(/[\uD800-\uDBFF]?\s*$/, '')}…` : whole
}

function toToast({ icon, buttons = [], duration = 6000, style, ...config }: ToastConfig): Toast {
  const isInteractive = buttons.length > 0
  const toast = {
    id: config.id,
    title: collapse(config.title),
    description: collapse(config.description),
    icon,
    buttons,
    duration,
    style,
    isInteractive,
    isEphemeral: config.ephemeral ?? !isInteractive,
    onScreen: 0,
    shownAt: 0,
  }
  if (!toast.id) throw new TypeError('invalid toast id')
  if (toast.title.length > limits.title) throw new Error('toast title is too long')
  if (toast.description.length > limits.description) throw new Error('toast description is too long')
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

/** Shows one toast at a time, in the order in which they were asked for. */
export class ToastService {
  readonly #toast = shallowRef<Toast | null>(null)
  readonly #resolvers = new WeakMap<Toast, (result: ToastResult) => void>()
  readonly #pausedBy = new Set<string>()
  #queue: Toast[] = []
  #autoHide?: ReturnType<typeof setTimeout>
  /** A toast has just gone, and the next one waits a little. */
  #gap?: ReturnType<typeof setTimeout>

  /** The toast on screen. */
  get toast() {
    return this.#toast.value
  }

  /** Begins to hear events; the result ends it. */
  listen() {
    const forget = [
      on('toast.showToast', config => {
        const title = shorten(config.title, limits.title)
        const description = shorten(config.description, limits.description)
        void this.showToast({ ...config, title, description })
      }),
      on('toast.hideToast', ({ id, result }) => this.hideToast(id, result)),
      on('toast-service.pause', by => this.#pause(by)),
      on('toast-service.resume', by => this.#resume(by)),
    ]
    const followPage = () => this.#followPage()
    document.addEventListener('visibilitychange', followPage)
    return () => {
      forget.forEach(each => each())
      document.removeEventListener('visibilitychange', followPage)
    }
  }

  /**
   * Throws when a text is too long or none is there. The promise tells how the toast ended; that of a toast which
   * repeats the one before it never does, and neither does the toast show.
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

  /** Ends the toast of this id, if it is on screen or, with none there, the next to come. */
  hideToast(id: string, result: ToastOutcome) {
    const toast = this.toast ?? this.#queue[0]
    if (toast?.id !== id) return
    if (this.toast) this.#takeOff(toast)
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

  #takeOff(toast: Toast) {
    toast.onScreen += Date.now() - toast.shownAt
    this.#toast.value = null
  }

  #pause(by: string) {
    const { toast } = this
    this.#pausedBy.add(by)
    if (!toast) return
    if (toast.isEphemeral) return this.hideToast(toast.id, { action: ACTIONS.TIMEOUT })
    this.#takeOff(toast)
    this.#queue.unshift(toast)
  }

  #resume(by: string) {
    if (this.#pausedBy.delete(by) && !this.#pausedBy.size) setTimeout(() => this.#showNext(), 2 * SLIDE)
  }

  /** Nobody reads a toast on a hidden page, so its time begins anew when the page comes back. */
  #followPage() {
    clearTimeout(this.#autoHide)
    if (document.hidden) return
    if (this.toast?.isEphemeral) this.#hideLater(this.toast)
    else setTimeout(() => this.#showNext(), 2 * SLIDE)
  }
}

export const toastService = new ToastService()
