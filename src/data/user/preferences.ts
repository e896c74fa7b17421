import { array, fallback, nullish, number, object, record, string } from 'valibot'
import { flag, id, listOf, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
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

/** Counts the accepted saves. A fetch that began before the last one is stale: its response would revert the change. */
let saveCount = 0

/** Fetches the preferences into the store. Fields that are null or missing keep their current value. */
export async function getPreferences(): Promise<void> {
  const savesBefore = saveCount
  const reply = parseReply(preferences, await request('json', 'GET', myPreferences()))
  if (saveCount !== savesBefore) return
  const known = Object.entries(reply).filter(([, value]) => value !== null)
  usePreferences().replace({ workspaceShared: useUserInfo().oldWorkspaceShared, ...Object.fromEntries(known) })
}

let lastSave: Promise<unknown> = Promise.resolve()

/** Saves run in sequence: each one posts all preferences, so it must include the previous save's changes. */
function enqueue(save: () => Promise<void>): Promise<void> {
  const thisSave = lastSave.catch(() => {}).then(save)
  lastSave = thisSave
  return thisSave
}

/** The store is updated only after the server accepts the change. */
async function post(changes: Partial<Preferences>, part = '') {
  const store = usePreferences()
  const sentChoices = store.unsavedChoices.length
  await request('json', 'POST', myPreferences() + part, { body: { ...store.data, ...changes } })
  saveCount++
  store.unsavedChoices = store.unsavedChoices.slice(sentChoices)
  store.change(changes)
}

/** Applies the user's edits to the days that are stored now, so that a day chosen on another device stays. */
export const mergeWeekdays = (edited: readonly number[], before: readonly number[], now: readonly number[]): number[] =>
  [0, 1, 2, 3, 4, 5, 6].filter(day => (edited.includes(day) === before.includes(day) ? now : edited).includes(day))

/**
 * Saves the edited preferences. Fetches the others first, so that changes from another device are not overwritten; if
 * that fetch fails, it rejects without posting.
 */
export function savePreferences(edits: Partial<Preferences>): Promise<void> {
  const before = usePreferences().data.weeklyPreference
  return enqueue(async () => {
    await getPreferences()
    const { weeklyPreference: days } = edits
    const now = usePreferences().data.weeklyPreference
    const changes = days ? { ...edits, weeklyPreference: mergeWeekdays(days, before, now) } : edits
    // Coworkers must be able to find a helper, even if another device has just stopped the sharing.
    const isHelper = changes.ehsResponder || changes.firstAidAssistant
    await post(isHelper ? { ...changes, workspaceShared: true } : changes)
  })
}

/** Saves the choices made with `setSelectedNeighborhood`, in the same way. */
export const saveNeighborhoodPreference = () =>
  enqueue(async () => {
    await getPreferences()
    await post({}, 'selectedNeighborhood')
  })

/** Whether the given user lets others see where they sit. */
export async function getWorkspaceShared(userId: Id): Promise<boolean> {
  const reply = await request('json', 'GET', `${address(userId)}/workspace-shared/`)
  return parseReply(object({ workspaceShared: switchable }), reply).workspaceShared ?? false
}
