/*
 * Checks which desk a coworker's pin uses and how a missing first name affects the full name, by
 * collecting the events that `showCoworkerOnMap` emits at a fixed time.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { UserInfo } from './person'

const NOON = Date.parse('2026-12-21T12:00Z')
const desk = (id: string) => ({ id, x: 1, y: 2, floorId: 'f3' }) as never

test('pins a coworker at their currently booked desk, falling back to their own desk', () => {
  vi.useFakeTimers({ now: NOON })
  setActivePinia(createPinia())
  const at = (start: number, end: number) => [{ id: 'r1', start: NOON + start, end: NOON + end, desk: desk('booked') }]
  const pins: string[] = []
  const unsubscribe = on('auraloMap.addCoworkerPin', ({ initials, prioritizedDesk }) => {
    pins.push(`${initials} ${prioritizedDesk?.id}`)
  })
  // Both ends of a booking are exclusive, so one that starts or ends exactly now falls back to the
  // own desk.
  for (const bookedDesks of [at(-1, 1), at(0, 1), at(-1, 0), []])
    new UserInfo({ firstName: 'Ada', bookedDesks, myDesk: desk('own') }).showCoworkerOnMap()
  new UserInfo({ firstName: 'Bo', lastName: 'Reed' }).showCoworkerOnMap()
  unsubscribe()
  expect(pins).toEqual(['A booked', 'A own', 'A own', 'A own'])
  expect(new UserInfo({ lastName: 'Reed' }).fullName).toBe('Reed')
})
