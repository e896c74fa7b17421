class HttpError extends Error {
  constructor(
    readonly statusCode: number,
    reason: string,
  ) {
    super(reason)
  }
}

/** Ends a request with a status and `{"error": reason}`. */
export function throwHttpError(status: number, reason: string): never {
  throw new HttpError(status, reason)
}
