import { runnerImport } from 'vite'

/** Starts the local backend. If that fails, prints the reason without a stack and ends the process. */
export async function startLocalBackend(options) {
  const { module } = await runnerImport('./local-backend/server/serve.ts', { configFile: false, logLevel: 'error' })
  try {
    return await module.serve(options)
  } catch (error) {
    console.error(error.message)
    process.exit(1)
  }
}
