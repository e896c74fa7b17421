import { fileURLToPath } from 'node:url'
import { announce } from './announce'
import { createDemoServer } from './server'

const { PORT = '4300', DEMO_SEED = '0', DEMO_NOW } = process.env
const built = (name: string) => fileURLToPath(new URL(`../dist/${name}`, import.meta.url))

try {
  const { url } = await createDemoServer({
    port: Number(PORT),
    seed: Number(DEMO_SEED),
    ...(DEMO_NOW ? { now: DEMO_NOW } : {}),
    pages: { web: built('web'), phone: built('phone') },
  })
  announce(url)
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${PORT} is taken: end what runs there, or choose another with PORT=4301 npm start.`)
  process.exit(1)
}
