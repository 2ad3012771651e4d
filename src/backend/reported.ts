import { errorReporter } from '#/platform/error-reporter'

/** A read whose failure the developers hear of: once, where it happens, however often screens show it. */
export async function reported<Data>(read: () => Promise<Data>): Promise<Data> {
  try {
    return await read()
  } catch (error) {
    void errorReporter.captureException(error)
    throw error
  }
}
