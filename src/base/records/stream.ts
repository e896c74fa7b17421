/** One frame from the app on the data stream. */
export interface ClientFrame {
  messages: {
    actionStr: string
    dataType?: string
    requestMap?: Record<string, unknown>
    transMap: { transId?: string; apiVersion: 1 }
  }[]
}

/** One frame from the server: answers that echo the request's `transId`, and pushes without one. */
export interface ServerFrame {
  replies: {
    dataType: string
    actionStr: string
    transMap?: { transId?: string }
    responseMap: Record<string, unknown>
  }[]
}
