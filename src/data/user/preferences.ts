import { array, fallback, nullish, number, object, record, string } from 'valibot'
import { flag, id, parseReply } from '../../base/parse-reply'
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
  selectedNeighborhood: fallback(nullish(record(string(), record(string(), array(id)))), null),
})

const address = (userId: Id) => `/users/${encodeURIComponent(userId)}`
const myPreferences = () => `${address(useUserInfo().encryptedUserId)}/preferences/`

const beginRequest = createRequestGuard()

/** What the server leaves open stays as it is. */
export async function getPreferences(): Promise<void> {
  const isNewest = beginRequest()
  const reply = parseReply<Partial<Preferences>>(preferences, await request('json', 'GET', myPreferences()))
  if (!isNewest()) return
  const known = Object.entries(reply).filter(([, value]) => value !== null)
  usePreferences().replace({ workspaceShared: useUserInfo().oldWorkspaceShared, ...Object.fromEntries(known) })
}

let last: Promise<unknown> = Promise.resolve()

/** Each save sends everything back, so it has to wait for what the one before it changes. */
function save(changes: Partial<Preferences>, part?: string): Promise<void> {
  const mine = last.catch(() => {}).then(() => send(changes, part))
  last = mine
  return mine
}

/** Everything has to be known first. What the server refuses does not count here. */
async function send(changes: Partial<Preferences>, part = '') {
  while (!usePreferences().loaded) await getPreferences()
  // An answer that is still on its way would take the change back.
  beginRequest()
  await request('json', 'POST', myPreferences() + part, { body: { ...usePreferences().data, ...changes } })
  usePreferences().change(changes)
}
export const savePreferences = (changes: Partial<Preferences>) => save(changes)
export const saveNeighborhoodPreference = () => save({}, 'selectedNeighborhood')

/** Whether somebody lets others see where they sit. */
export async function getWorkspaceShared(userId: Id): Promise<boolean> {
  const reply = await request('json', 'GET', `${address(userId)}/workspace-shared/`)
  return (
    parseReply<{ workspaceShared: boolean }>(object({ workspaceShared: switchable }), reply).workspaceShared ?? false
  )
}
