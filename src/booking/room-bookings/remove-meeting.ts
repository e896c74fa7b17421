import { shallowRef } from 'vue'
import { modalizer } from '../../kit/modals/modalizer'

/** What the dialog asks about, and who waits for the answer. */
export const removal = shallowRef<{ roomName: string; answer: (isWanted: boolean) => void }>()

/** Asks before a room is given back; whoever leaves the dialog in another way keeps it. */
export function confirmMeetingRemoval(roomName: string): Promise<boolean> {
  settleRemoval(false)
  modalizer('removeMeetingModal').open()
  return new Promise(answer => (removal.value = { roomName, answer }))
}

/** The first answer counts. */
export function settleRemoval(isWanted: boolean) {
  removal.value?.answer(isWanted)
  removal.value = undefined
}
