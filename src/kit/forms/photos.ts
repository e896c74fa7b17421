import { usePhone } from '../../base/phone'

export interface Photo {
  /** The file name. A photo from the camera has none. */
  name?: string
  /** A data URL. */
  data: string
}

const PREFIX = 'data:image/png;base64,'
/** An oversized photo is first fitted into BOX (in pixels), then scaled by STEP until it is small enough. */
const BOX = { width: 1200, height: 720 }
const STEP = 0.8

/** Converts bytes to MB as the server does: truncated to two decimals. */
const megabytes = (bytes: number) => Math.floor((bytes / 1_048_576) * 100) / 100
const sizeOf = (data: string) => megabytes(Math.round((3 * (data.length - PREFIX.length)) / 4))

const read = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(file)
  })

function draw(image: HTMLImageElement, shrink: number) {
  const scale = shrink * Math.min(BOX.width / image.width, BOX.height / image.height)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.floor(image.width * scale))
  canvas.height = Math.max(1, Math.floor(image.height * scale))
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL()
}

/** Reads the photo as a data URL, and scales it down if it exceeds `maxFileSize` (in MB). */
export async function preparePhoto(source: File | string, maxFileSize = Infinity): Promise<Photo> {
  const isFile = source instanceof File
  // A dropped file bypasses the picker's filter. Some browsers report no type for HEIC photos.
  if (isFile && source.type && !source.type.startsWith('image/')) throw new Error('The file is not an image')
  const data = isFile ? await read(source) : source
  const name = isFile ? { name: source.name } : {}
  if ((isFile ? megabytes(source.size) : sizeOf(data)) <= maxFileSize) return { ...name, data }

  const image = new Image()
  image.src = data
  await image.decode()
  let shrink = 1
  let drawn = draw(image, shrink)
  while (sizeOf(drawn) > maxFileSize) drawn = draw(image, (shrink *= STEP))
  return { ...name, data: drawn }
}

/** Takes a photo with the phone's camera and returns it as a data URL. */
export const fromCamera = async () => PREFIX + (await usePhone().takePhoto())
