/** A link that signs somebody in. */
export interface AuthenticateLink {
  /** Missing, it is for the present one. */
  server?: string | undefined
  code: string
  /** Came through the app's own scheme, in which anybody can write anything. */
  isOwnScheme?: boolean
  isIntuneFlow?: boolean
  restartRequired?: boolean
  email?: string
  /** Sign-ins with it that the server did not recognise afterwards. */
  timesWorked?: number
}

export interface SignIn {
  /** The server that the app talks to. */
  server: string
  /** While another server is being tried: the last one to which somebody signed in. */
  provenServer?: string | undefined
  isSignedIn: boolean
  /** From the first login page to a successful sign-in. */
  inLoginFlow: boolean
  link?: AuthenticateLink | undefined
  /** The address of the link that is being opened, and how often other pages got in its way. */
  pending?: { url: string; bounces: number } | undefined
  /** `isOurs`: no page of anybody else has had a say in where it goes. */
  browser?: { page: string; isLocal: boolean; isOurs: boolean } | undefined
  restarts: number
  isSafariShown: boolean
}

export type SignInEvent =
  | { type: 'open'; url: string }
  | { type: 'close' }
  /** The server does not know the user. */
  | { type: 'refused' }
  | { type: 'recognised' }
  | { type: 'linkArrived'; link: AuthenticateLink }
  | { type: 'startOver' }
  | { type: 'switchServer'; server: string; page: string }
  | { type: 'authenticateOn'; server: string }
  | { type: 'answered'; url: string; reply: unknown; isNative: boolean }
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
  | { do: 'tellPage' }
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
  | { do: 'fail'; code?: number; url?: string }
