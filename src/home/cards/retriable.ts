type Load<T = unknown> = () => Promise<T>

const failedLoads = new WeakMap<object, Load>()

/** Lets the card's tile call `load` again if it fails. For the code of cards and of their parts. */
export const retriable =
  <T>(load: Load<T>): Load<T> =>
  () =>
    load().catch((error: object) => {
      failedLoads.set(error, load)
      throw error
    })

/** Undefined unless the error is that of a `retriable` load. */
export const findFailedLoad = (error: object) => failedLoads.get(error)
