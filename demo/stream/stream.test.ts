// @vitest-environment node
import { afterAll, beforeEach, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { createDemoServer } from '../server'
import { as } from '../test-client'

const { url, control, close } = await createDemoServer()
afterAll(close)
beforeEach(() => control.reset())

/** A socket that notes what happens to it. */
async function connect(headers: Record<string, string> = as(control.session('ada'))) {
  const socket = new WebSocket(url.replace('http', 'ws') + '/wsapi/', { headers })
  const heard: string[] = []
  socket.on('message', (data: Buffer) => heard.push(data.toString()))
  socket.on('close', code => heard.push(`closed ${code}`))
  await new Promise((resolve, reject) => {
    socket.on('open', resolve)
    socket.on('error', reject)
  })
  return { heard, send: (frame: unknown) => socket.send(typeof frame === 'string' ? frame : JSON.stringify(frame)) }
}
const ping = { messages: [{ actionStr: 'ping', transMap: { apiVersion: 1 } }] }

test('answers every frame, and refuses loudly what it does not know', async () => {
  const { heard, send } = await connect()
  send(ping)
  send('{broken')
  send({ messages: [{ actionStr: 'retrieve', dataType: 'tea', transMap: { transId: 't-1', apiVersion: 1 } }] })
  await expect.poll(() => heard.length).toBe(3)
  expect(heard.slice(0, 2)).toEqual(['{"replies":[]}', '{"replies":[]}'])
  expect(JSON.parse(heard[2]!)).toMatchObject({
    replies: [{ dataType: 'tea', actionStr: 'RETRIEVE_FAIL', transMap: { transId: 't-1' } }],
  })
  expect(control.unexpected()).toEqual([expect.stringContaining('{broken'), 'stream tea retrieve'])
})

test('opens only with a session and closes with it', async () => {
  await expect(connect({})).rejects.toThrow('403')
  const { heard } = await connect()
  control.expireSession('ada')
  await expect.poll(() => heard).toEqual(['closed 1008'])
})

test('falls silent, speaks again and breaks on demand', async () => {
  const ada = await connect()
  const bo = await connect(as(control.session('bo')))
  control.silence(true, 'ada')
  control.push('lost')
  ada.send(ping)
  await expect.poll(() => bo.heard).toEqual(['lost'])
  control.silence(false, 'ada')
  control.push('heard', 'ada')
  control.dropSockets('ada')
  await expect.poll(() => ada.heard).toEqual(['heard', 'closed 1006'])
  control.dropSockets('bo', 1012)
  await expect.poll(() => bo.heard).toEqual(['lost', 'closed 1012'])
})
