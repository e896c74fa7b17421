import { usePhone } from '../../base/phone'

export interface Photo {
  /** A photo from the camera has none. */
  name?: string
  /** A data URL. */
  data: string
}

const PREFIX = 'data:image/png;base64,'
/** The first box into which a photo is drawn that is too large, and how much smaller each next one is. */
const BOX = { width: 1200, height: 720 }
const STEP = 0.8

/** As the server counts them: two decimals, the rest cut off. */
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

/** The photo as it is or, when it has more megabytes than allowed, drawn smaller until it fits. */
export async function preparePhoto(source: File | string, maxFileSize = Infinity): Promise<Photo> {
  const isFile = source instanceof File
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

/** A picture that is taken now, as a data URL. */
export const fromCamera = async () => PREFIX + (await usePhone().takePhoto())
