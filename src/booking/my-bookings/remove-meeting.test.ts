/*
 * Opens the removal prompt through `openDialog` and checks what its promise gives when a second
 * prompt replaces the first, and when the user declines.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { openDialog } from '../../kit/modals/open-dialog'
import { mountDialogs } from '../../kit/modals/test-dialogs'
import { dialogs } from '../dialogs'
import { texts } from './texts'

test('resolves true only for the newest prompt, and only when its remove button is pressed', async () => {
  setActivePinia(createPinia())
  const { layer, press } = mountDialogs(dialogs)
  const confirm = async (roomName: string) => Boolean(await openDialog('removeMeetingModal', { roomName }))
  // Both prompts open before anything is awaited, so the first is still unanswered when the second
  // replaces it, and it must resolve to false without a press.
  const [stale, newest] = [confirm('Oak 3'), confirm('Elm 3')]
  await vi.waitFor(() => expect(layer.text()).toContain('Elm 3'), { timeout: 10_000 })
  await press(texts.remove)
  expect([await stale, await newest]).toEqual([false, true])
  const declined = confirm('Oak 3')
  await press(texts.keep)
  expect(await declined).toBe(false)
})
