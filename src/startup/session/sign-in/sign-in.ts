/** A deep link with a code that signs the user in. */
export interface AuthenticateLink {
  /** Defaults to the current server. */
  server?: string | undefined
  code: string
  /** The link used the `auralo://` scheme, which anyone can forge, so its server is not trusted. */
  isOwnScheme?: boolean
  isIntuneFlow?: boolean
  restartRequired?: boolean
  email?: string
  /** How often the link was accepted without the session being confirmed afterwards. */
  timesWorked?: number
}

export interface SignIn {
  /** The server that the app talks to. */
  server: string
  /** While a new server is being tried: the previous server, which is restored if sign-in fails. */
  provenServer?: string | undefined
  isSignedIn: boolean
  /** True from the first login page until sign-in succeeds. */
  inLoginFlow: boolean
  link?: AuthenticateLink | undefined
  /** The authentication URL that is being opened, and how often the browser was redirected away from it. */
  pending?: { url: string; bounces: number } | undefined
  /** The open in-app browser. `isOurs` is false if a third-party page could have caused the current navigation. */
  browser?: { page: string; isLocal: boolean; isOurs: boolean } | undefined
  restarts: number
  isSafariShown: boolean
}

export type SignInEvent =
  | { type: 'open'; url: string }
  | { type: 'close' }
  /** The server rejected the session with a 403. */
  | { type: 'refused' }
  | { type: 'recognised' }
  | { type: 'linkArrived'; link: AuthenticateLink }
  | { type: 'startOver' }
  | { type: 'switchServer'; server: string; page: string }
  | { type: 'authenticateOn'; server: string }
  | { type: 'authResponse'; url: string; reply: unknown; isNative: boolean }
  | { type: 'succeeded' }
  | { type: 'loadStarted'; url: string }
  | { type: 'loadStopped'; url: string }
  | { type: 'loadFailed'; url: string; code: number }
  | { type: 'loadTimedOut' }
  | { type: 'browserClosed' }
  | { type: 'safariClosed' }
  | { type: 'safariLeft' }
  | { type: 'safariFailed'; url: string }

export type SignInCommand =
  | { do: 'openBrowser'; url: string; options: string; showAfter?: number }
  | { do: 'goTo'; url: string }
  | { do: 'closeBrowser' }
  | { do: 'setPageGlobals' }
  | { do: 'waitForLoad' }
  | { do: 'stopWaiting' }
  | { do: 'showSafari'; url: string }
  | { do: 'hideSafari' }
  | { do: 'authenticate'; url: string; isNative: boolean }
  | { do: 'useServer'; server: string }
  | { do: 'keepServer'; server: string }
  | { do: 'logOutOf'; server: string }
  | { do: 'ask'; host: string; yes: SignInEvent; no: SignInEvent }
  | { do: 'later'; after: number; event: SignInEvent }
  | { do: 'openAppLink'; url: string }
  | { do: 'restartApp' }
  | { do: 'enter' }
  | { do: 'checkSession' }
  | { do: 'fail'; code?: number; url?: string }
