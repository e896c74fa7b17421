import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef } from 'vue'
import { timeAt, type Composition } from './composition'

/** The time of a composition that plays while its stage is in view. */
export function usePlayback(composition: Composition, stage: Readonly<ShallowRef<Element | null>>) {
  const still = matchMedia('(prefers-reduced-motion: reduce)').matches
  const time = shallowRef(still ? composition.telling : 0)
  if (still) return time

  let played = 0
  let last = performance.now()
  let nextFrame = 0
  function play(now: number) {
    // Thirty pictures a second are enough, and leave a slow phone time for its user.
    if (now - last > 25) {
      // A page that was hidden goes on where it stopped.
      played += Math.min(now - last, 100)
      last = now
      time.value = timeAt(composition, played)
    }
    if (played < composition.end || composition.repeatsFrom !== undefined) nextFrame = requestAnimationFrame(play)
  }
  const view = new IntersectionObserver(entries => {
    cancelAnimationFrame(nextFrame)
    if (entries.at(-1)!.isIntersecting) nextFrame = requestAnimationFrame(play)
  })
  onMounted(() => view.observe(stage.value!))
  onBeforeUnmount(() => {
    view.disconnect()
    cancelAnimationFrame(nextFrame)
  })
  return time
}
