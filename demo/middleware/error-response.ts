class Refusal extends Error {
  constructor(
    readonly statusCode: number,
    reason: string,
  ) {
    super(reason)
  }
}

/** Ends a request with a status and `{"error": reason}`. */
export function refuse(status: number, reason: string): never {
  throw new Refusal(status, reason)
}
