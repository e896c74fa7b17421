/*
 * Exercises the preferences form against a fake server, with a fresh store for each test. `open`
 * creates the form and waits for its first load; tests then edit through `change`, call `save` and
 * compare the stored values with the shown ones. Several tests start a save without awaiting it
 * and edit meanwhile, because edits made during a save must survive it. Weekdays are merged day by
 * day, whereas the other fields are kept or dropped whole.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { effectScope } from 'vue'
import { fakeServer } from '../../base/fake-server'
import { usePreferences } from '../../data/user/preferences-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { usePreferencesForm } from './use-preferences-form'

const READ = 'GET /users/u1/preferences/'
const WRITE = 'POST /users/u1/preferences/'
/**
 * Unsorted days and a null flag, so that tests can see the form sort the days to [0, 2] and treat
 * null as false.
 */
const onServer = { weeklyPreference: [2, 0], workspaceShared: true, ehsResponder: false, firstAidAssistant: null }

beforeEach(() => {
  setActivePinia(createPinia())
  // The form loads as soon as it is created, but only if a user id is present, so the id must be
  // set first.
  useUserInfo().$patch({ encryptedUserId: 'u1' })
})
async function open(replies: Record<string, unknown>) {
  const server = fakeServer(replies)
  const form = effectScope().run(usePreferencesForm)!
  await flushPromises()
  return { server, form }
}

test('does not offer older values when the load fails, and loads the preferences on retry', async () => {
  // The store already holds a value, so only `loaded` tells the user interface not to offer it
  // after the failed load.
  usePreferences().replace({ workspaceShared: true })
  const { server, form } = await open({ [READ]: 503 })
  expect([form.loaded.value, form.hasFailed.value]).toEqual([false, true])
  server.replies[READ] = onServer
  await form.load()
  expect([form.loaded.value, form.hasFailed.value]).toEqual([true, false])
  expect(form.shown.value.weeklyPreference).toEqual([0, 2])
})

test('keeps the edits after a failed save and allows a retry', async () => {
  const { server, form } = await open({ [READ]: onServer, [WRITE]: 500 })
  form.change({ ehsResponder: true, weeklyPreference: [4] })
  await form.save()
  expect(usePreferences().data).toMatchObject(onServer)
  expect(form.shown.value).toMatchObject({ ehsResponder: true, weeklyPreference: [4] })
  expect(form.hasBeenEdited.value).toBe(true)
  server.replies[WRITE] = {}
  const saved = form.save()
  // Runs while the save is pending. False still equals the stored value here, but the edit is kept
  // because the save is about to store true.
  form.change({ ehsResponder: false })
  await saved
  expect(usePreferences().data).toMatchObject({ ehsResponder: true, weeklyPreference: [4] })
  expect(form.shown.value.ehsResponder, 'edited again while saving').toBe(false)
  expect(form.hasBeenEdited.value).toBe(true)
})

test('keeps the days that another device has changed meanwhile', async () => {
  const { server, form } = await open({ [READ]: onServer, [WRITE]: 500 })
  // Against the stored [0, 2], this edit removes 2 and adds 4. The other device removes 0 and adds
  // 1, so applying the edit to [1, 2] gives [1, 4].
  form.change({ weeklyPreference: [0, 4] })
  server.replies[READ] = { ...onServer, weeklyPreference: [1, 2] }
  await form.save()
  expect(form.shown.value.weeklyPreference).toEqual([1, 4])
  server.replies[WRITE] = {}
  server.replies[READ] = { ...onServer, weeklyPreference: [1, 2, 3] }
  const saved = form.save()
  // Removes 4 from the submitted [1, 4]. The save stores [1, 3, 4], including the other device's
  // 3, so [1, 3] remains as the new edit.
  form.change({ weeklyPreference: [1] })
  await saved
  expect(usePreferences().data.weeklyPreference).toEqual([1, 3, 4])
  expect(form.shown.value.weeklyPreference, 'edited again while saving').toEqual([1, 3])
  await form.save()
  expect(form.hasBeenEdited.value).toBe(false)
})

test('keeps edited fields when the server data changes, and updates the others', async () => {
  const { form } = await open({ [READ]: onServer })
  form.change({ workspaceShared: false, firstAidAssistant: true })
  // Back to the stored value, since null counts as false. The field is no longer an edit and
  // follows the server to true below, while `workspaceShared` keeps its edited value.
  form.change({ firstAidAssistant: false })
  usePreferences().replace({ workspaceShared: true, firstAidAssistant: true, weeklyPreference: [] })
  expect(form.shown.value).toEqual({
    workspaceShared: false,
    ehsResponder: false,
    firstAidAssistant: true,
    weeklyPreference: [],
  })
  // The server value is true as well, so the last remaining edit disappears.
  form.change({ workspaceShared: true })
  expect(form.hasBeenEdited.value).toBe(false)
})
