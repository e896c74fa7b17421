/** Some web views throw as soon as their storage is touched. */
function testLocalStorage(): boolean {
  try {
    localStorage.setItem('test', 'test')
    localStorage.removeItem('test')
    return true
  } catch {
    return false
  }
}

interface TextStorage {
  getItem(key: string): string | null
  setItem(key: string, text: string): void
  removeItem(key: string): void
}

const YEAR = 365 * 24 * 3600

const cookies: TextStorage = {
  getItem(key) {
    const start = `${encodeURIComponent(key)}=`
    const cookie = document.cookie.split('; ').find(pair => pair.startsWith(start))
    return cookie === undefined ? null : decodeURIComponent(cookie.slice(start.length))
  },
  setItem(key, text) {
    document.cookie = `${encodeURIComponent(key)}=${encodeURIComponent(text)}; path=/; max-age=${YEAR}; samesite=lax`
  },
  removeItem(key) {
    document.cookie = `${encodeURIComponent(key)}=; path=/; max-age=0`
  },
}

const cookieKeys = () => document.cookie.split('; ').map(pair => decodeURIComponent(pair.split('=')[0]!))

let chosen: TextStorage | undefined
const storage = () => (chosen ??= testLocalStorage() ? localStorage : cookies)

/** Persistent storage on this device: localStorage, or cookies where localStorage is unavailable. */
export const safeLocalStorage = {
  set(key: string, value: string | number | boolean | object | null) {
    try {
      storage().setItem(key, typeof value === 'object' ? JSON.stringify(value) : String(value))
    } catch {
      // Storage is full or blocked in private mode. The app continues without persisting the value.
    }
  },

  /** Objects, arrays and booleans are parsed back. Numbers are returned as strings, a missing key as null. */
  get(key: string): unknown {
    const text = storage().getItem(key)
    if (text === null) return null
    try {
      const value: unknown = JSON.parse(text)
      // An id or a version such as "1.50" must not lose its zero.
      return typeof value === 'number' ? text : value
    } catch {
      return text
    }
  },

  remove(key: string) {
    storage().removeItem(key)
  },

  removeAll(prefix: string) {
    const keys = storage() === cookies ? cookieKeys() : Object.keys(localStorage)
    for (const key of keys) if (key.startsWith(prefix)) storage().removeItem(key)
  },
}

const memoryFallback = new Map<string, string>()

/** Per-tab storage: sessionStorage, with an in-memory fallback that lasts until the page unloads. */
export const tabStorage = {
  set(key: string, text: string) {
    memoryFallback.set(key, text)
    try {
      sessionStorage.setItem(key, text)
    } catch {
      // sessionStorage is blocked; the in-memory copy is used instead.
    }
  },

  get(key: string): string | null {
    try {
      return sessionStorage.getItem(key) ?? memoryFallback.get(key) ?? null
    } catch {
      return memoryFallback.get(key) ?? null
    }
  },

  remove(key: string) {
    memoryFallback.delete(key)
    try {
      sessionStorage.removeItem(key)
    } catch {
      // There is nothing to remove.
    }
  },
}
