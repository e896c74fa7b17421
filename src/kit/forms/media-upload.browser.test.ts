/*
 * Runs the upload field in a real browser, with files dropped on it and a fake phone as its
 * camera. `open` mounts the field and returns the means to drop files and to wait until they have
 * been prepared; the tests then inspect the resulting photos.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { installPhone, type Phone } from '../../base/phone'
import MediaUpload from './media-upload.vue'
import type { Photo } from './photos'

/** Creates an image of random noise, which PNG cannot compress. */
async function picture(name: string, width: number, height: number) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d')!
  const pixels = context.createImageData(width, height)
  // Every fourth byte is the alpha value, kept at 255 so that the noise is opaque.
  pixels.data.forEach((_, index) => (pixels.data[index] = index % 4 === 3 ? 255 : Math.random() * 256))
  context.putImageData(pixels, 0, 0)
  return new File([await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!)))], name)
}

async function open(held: string[], maxLength = 3) {
  installPhone({ device: { platform: 'Android' }, takePhoto: () => Promise.resolve('AAAA') } as unknown as Phone)
  // No update listener is passed to the field, so the tests see its changes only if it edits this
  // very array.
  const photos = ref<Photo[]>(held.map(data => ({ data })))
  const busy: boolean[] = []
  const field = mount(MediaUpload, {
    attachTo: document.body,
    props: {
      modelValue: photos.value,
      name: 'media-gallery',
      label: { addPhotoLabel: 'Add', takePhotoLabel: 'Take' },
      maxLength,
      maxFileSize: 0.5,
      onBusy: (on: boolean) => void busy.push(on),
    },
  })
  await nextTick()
  const drop = (...files: File[]) => {
    const dataTransfer = new DataTransfer()
    for (const file of files) dataTransfer.items.add(file)
    const drop = new DragEvent('drop', { dataTransfer, cancelable: true })
    ;(field.element as HTMLElement).dispatchEvent(drop)
  }
  // Waits for the last reported busy state to be false, with up to ten seconds for scaling.
  return { field, photos, busy, drop, done: () => vi.waitFor(() => expect(busy.at(-1)).toBe(false), 10000) }
}

test('scales oversized photos down to the limit, and refuses broken ones and files that are known not to be images', async () => {
  const { field, photos, drop, done } = await open([], 5)
  // Only `notes.txt` is refused for its type, as the others have none. The tiny `no-type.heic` is
  // below the limit and is never decoded, whereas `broken.png`, at about 0.95 MB, must be scaled
  // and fails to decode.
  drop(
    await picture('large.png', 600, 800),
    new File(['small'], 'no-type.heic'),
    new File(['small'], 'notes.txt', { type: 'text/plain' }),
    new File([new Uint8Array(1_000_000)], 'broken.png'),
  )
  await done()
  expect(photos.value.map(({ name }) => name).sort()).toEqual(['large.png', 'no-type.heic'])
  const { data } = photos.value.find(({ name }) => name === 'large.png')!
  // Four base64 characters hold three bytes, hence 0.75. Sizes are truncated to two decimals, so
  // anything below 0.51 MB still passes the limit of 0.5.
  expect(data.length * 0.75).toBeLessThan(0.51 * 1024 * 1024)
  const image = new Image()
  image.src = data
  await image.decode()
  // 600 by 800 is 0.75; rounding down to whole pixels shifts the ratio slightly.
  expect(image.width / image.height).toBeCloseTo(0.75, 1)
  field.unmount()
})

test('there are never more photos than allowed, also while some are still being prepared', async () => {
  const { field, photos, drop, done } = await open(['data:,1'])
  drop(new File(['a'], 'a'))
  // Dropped before "a" is ready. One photo is held and "a" is pending, so of these two only "b"
  // fits into the limit of three.
  drop(new File(['b'], 'b'), new File(['c'], 'c'))
  await done()
  expect(photos.value.map(({ name }) => name)).toEqual([undefined, 'a', 'b'])
  await nextTick()
  expect(field.find('#addPhoto').exists()).toBe(false)

  // This click frees a place, so the add button returns and receives the focus.
  await field.get('#media-gallery-2').trigger('click')
  await vi.waitFor(() => expect(document.activeElement?.id).toBe('addPhoto'))
  await field.findAll('button').at(-1)!.trigger('click')
  // The fake camera's "AAAA" arrives with the data URL prefix and without a name.
  await vi.waitFor(() => expect(photos.value.at(-1)).toEqual({ data: 'data:image/png;base64,AAAA' }))
  field.unmount()
})
