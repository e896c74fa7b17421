import { WebSocket } from 'ws'
import type { DataType, ServerFrame } from '../../src/base/records/stream'
import { as } from '../test-client'

type Reply = ServerFrame['replies'][number]

/** Opens a data stream socket for a test and records everything it receives. */
export async function openSocket(url: string, session: Parameters<typeof as>[0] | null) {
  const socket = new WebSocket(url.replace('http', 'ws') + '/wsapi/', { headers: session ? as(session) : {} })
  /** The raw frames, followed by "closed <code>" once the socket closes. */
  const received: string[] = []
  /** Messages that are not a response to a request. */
  const pushes: Reply[] = []
  const waiting = new Map<string, (reply: Reply) => void>()
  let count = 0

  socket.on('message', (data: Buffer) => {
    received.push(data.toString())
    if (!received.at(-1)!.startsWith('{')) return
    for (const reply of (JSON.parse(data.toString()) as ServerFrame).replies) {
      const transId = reply.transMap?.transId
      if (transId) waiting.get(transId)?.(reply)
      else pushes.push(reply)
    }
  })
  socket.on('close', code => received.push(`closed ${code}`))
  await new Promise((resolve, reject) => {
    socket.on('open', resolve)
    socket.on('error', reject)
  })

  const send = (frame: object | string) => socket.send(typeof frame === 'string' ? frame : JSON.stringify(frame))
  const request = (dataType: DataType, actionStr: string, requestMap: object = {}) =>
    new Promise<Reply>(resolve => {
      const transId = `t-${++count}`
      waiting.set(transId, resolve)
      send({ messages: [{ dataType, actionStr, requestMap, transMap: { transId, apiVersion: 1 } }] })
    })
  return { received, pushes, send, request }
}
