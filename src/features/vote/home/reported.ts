import { errorReporter } from '#/platform/error-reporter'

/** How long the home's data outlives the page: who comes back soon finds it as it was. */
export const KEPT_FOR = 120_000

/** A read whose failure is reported where it happens: once, however often the screen shows it. */
export async function reported<Data>(read: () => Promise<Data>): Promise<Data> {
  try {
    return await read()
  } catch (error) {
    void errorReporter.captureException(error)
    throw error
  }
}
