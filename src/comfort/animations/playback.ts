import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef } from 'vue'
import { timeAt, type Composition } from './composition'

/** Plays a composition while its stage is in the viewport. Returns the current time in the composition. */
export function usePlayback(composition: Composition, stage: Readonly<ShallowRef<Element | null>>) {
  const still = matchMedia('(prefers-reduced-motion: reduce)').matches
  const time = shallowRef(still ? composition.stillTime : 0)
  if (still) return time

  let elapsed = 0
  let last = performance.now()
  let nextFrame = 0
  function play(now: number) {
    // About 30 frames per second are enough, and keep slow phones responsive.
    if (now - last > 25) {
      // Caps the step, so that the animation resumes where it stopped after the page was hidden.
      elapsed += Math.min(now - last, 100)
      last = now
      time.value = timeAt(composition, elapsed)
    }
    if (elapsed < composition.end || composition.repeatsFrom !== undefined) nextFrame = requestAnimationFrame(play)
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
