/*
 * Submits the same form twice through the real store and API function, first with a refused and
 * then with an accepted reply. Only `fetch` is replaced, and it records each body for comparison.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useWorkRequest } from './work-request-store'

test("keeps the form's input after a failed submit, and clears it after a successful one", async () => {
  setActivePinia(createPinia())
  const bodies: string[] = []
  // The stub reads this variable at each call, so assigning it later changes the next response.
  // The empty object lacks `success: true` and therefore counts as a failure.
  let reply = {}
  vi.stubGlobal('fetch', (_: string, { body }: RequestInit) => {
    bodies.push(body as string)
    return Promise.resolve(new Response(JSON.stringify(reply)))
  })
  const form = useWorkRequest()
  const tags = ['leak', 'noise'].map(value => ({ value, text: value, selected: false }))
  form.updateFormConfig({ allowAnonymous: false, requireComment: false, tags })
  form.updateTag({ value: 'noise', selected: true })
  // `isAnonymous` is set although the configuration forbids it; the expected body below has false.
  Object.assign(form.formData, { comment: 'It hums.', isAnonymous: true, deskId: 'd-1' })

  await expect(form.submitForm()).rejects.toThrow('Work Request submission failed')
  expect(form).toMatchObject({ submitPending: false, formSubmitted: false, selectedTags: ['noise'] })
  reply = { success: true }
  await form.submitForm()
  const sent = { tags: ['noise'], comment: 'It hums.', isAnonymous: false, deskId: 'd-1' }
  // Equal bodies show that the failed attempt left the input untouched.
  expect(bodies.map(body => JSON.parse(body) as unknown)).toEqual([sent, sent])
  expect(form).toMatchObject({ submitPending: false, formSubmitted: true, selectedTags: [] })
  expect(form.formData).toMatchObject({ comment: '', deskId: 'd-1' })
})
