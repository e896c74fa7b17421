import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { createServer } from 'vite'

const root = join(import.meta.dirname, '..')
const kit = join(root, 'src/kit')

/** The kit folders that have a gallery page. */
export const galleryParts = readdirSync(kit).filter(name => existsSync(join(kit, name, 'gallery.vue')))

/** Serves the UI kit gallery on a free port. The gallery is not part of the built app. */
export async function openGallery() {
  const server = await createServer({
    root,
    // A separate cache, so that Vite does not re-bundle the dependencies of a running `npm run dev`.
    cacheDir: join(root, '.cache/gallery'),
    optimizeDeps: { entries: ['gallery.html'] },
    server: { port: 0, hmr: false },
    logLevel: 'error',
  })
  await server.listen()
  return { url: `${server.resolvedUrls!.local[0]!}gallery.html`, close: () => server.close() }
}
