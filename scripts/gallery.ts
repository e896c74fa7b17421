import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { createServer } from 'vite'

const root = join(import.meta.dirname, '..')
const kit = join(root, 'src/kit')

/** The folders of the kit that show their parts. */
export const galleryParts = readdirSync(kit).filter(name => existsSync(join(kit, name, 'gallery.vue')))

/** The interface kit's gallery on a free port. It is no part of the built app. */
export async function openGallery() {
  const server = await createServer({
    root,
    // Apart from a running `npm run dev`, whose libraries would otherwise be prepared anew under its feet.
    cacheDir: join(root, '.cache/gallery'),
    optimizeDeps: { entries: ['gallery.html'] },
    server: { port: 0, hmr: false },
    logLevel: 'error',
  })
  await server.listen()
  return { url: `${server.resolvedUrls!.local[0]!}gallery.html`, close: () => server.close() }
}
