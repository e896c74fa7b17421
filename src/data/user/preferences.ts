import { array, fallback, nullish, number, object, record, string } from 'valibot'
import { flag, id, listOf, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import type { Preferences } from '../../base/records/people'
import { useUserInfo } from './user-info-store'
import { usePreferences } from './preferences-store'

const switchable = fallback(nullish(flag), null)
const preferences = object({
  weeklyPreference: fallback(nullish(array(number())), null),
  workspaceShared: switchable,
  ehsResponder: switchable,
  firstAidAssistant: switchable,
  selectedNeighborhood: fallback(nullish(record(string(), fallback(record(string(), listOf(id)), {}))), null),
})

const address = (userId: Id) => `/users/${encodeURIComponent(userId)}`
const myPreferences = () => `${address(useUserInfo().encryptedUserId)}/preferences/`

const beginRequest = createRequestGuard()

/** Fetches the preferences into the store. Fields that are null or missing keep their current value. */
export async function getPreferences(): Promise<void> {
  const isNewest = beginRequest()
  const reply = parseReply(preferences, await request('json', 'GET', myPreferences()))
  if (!isNewest()) return
  const known = Object.entries(reply).filter(([, value]) => value !== null)
  usePreferences().replace({ workspaceShared: useUserInfo().oldWorkspaceShared, ...Object.fromEntries(known) })
}

let lastSave: Promise<unknown> = Promise.resolve()

/** Saves run in sequence: each one posts all preferences, so it must include the previous save's changes. */
function save(changes: Partial<Preferences>, part?: string): Promise<void> {
  const thisSave = lastSave.catch(() => {}).then(() => send(changes, part))
  lastSave = thisSave
  return thisSave
}

/** Loads the preferences first if needed. The store is updated only after the server accepts the change. */
async function send(changes: Partial<Preferences>, part = '') {
  while (!usePreferences().loaded) await getPreferences()
  // Ignores any fetch in flight, whose response would revert the change.
  beginRequest()
  await request('json', 'POST', myPreferences() + part, { body: { ...usePreferences().data, ...changes } })
  usePreferences().change(changes)
}
export const savePreferences = (changes: Partial<Preferences>) => save(changes)
export const saveNeighborhoodPreference = () => save({}, 'selectedNeighborhood')

/** Whether the given user lets others see where they sit. */
export async function getWorkspaceShared(userId: Id): Promise<boolean> {
  const reply = await request('json', 'GET', `${address(userId)}/workspace-shared/`)
  return parseReply(object({ workspaceShared: switchable }), reply).workspaceShared ?? false
}
