import { spawn } from 'node:child_process'
import { rmSync } from 'node:fs'
import { resolve } from 'node:path'

/**
 * Starts a browser with a minimal DevTools client that subscribes to no events. Playwright subscribes to those of every
 * script, which makes a first visit a fifth longer.
 */
export function startQuietBrowser(executable, args) {
  // Not in the temporary folder, where an interrupted run would leave it.
  const profile = resolve('node_modules/.cache/bench/browser')
  rmSync(profile, { recursive: true, force: true })
  const flags = ['--headless', '--no-first-run', '--disable-background-networking', '--remote-debugging-pipe']
  // As root Chromium does not start with its sandbox.
  if (process.getuid?.() === 0) flags.push('--no-sandbox')
  const browser = spawn(executable, [...flags, `--user-data-dir=${profile}`, ...args], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  })
  const [, , , input, output] = browser.stdio
  const pending = new Map()
  let lastId = 0
  let received = ''

  output.setEncoding('utf8').on('data', (text) => {
    const messages = (received + text).split('\0')
    received = messages.pop()
    for (const { id, result, error } of messages.map(JSON.parse)) {
      const { resolve, reject } = pending.get(id) ?? {}
      pending.delete(id)
      if (error) reject?.(new Error(error.message))
      else resolve?.(result)
    }
  })

  const send = (method, params = {}, sessionId) =>
    new Promise((resolve, reject) => {
      pending.set(++lastId, { resolve, reject })
      input.write(`${JSON.stringify({ id: lastId, method, params, sessionId })}\0`)
    })

  return {
    /** Opens a page with empty storage. Its `send` calls a DevTools method. */
    async newPage() {
      const { browserContextId } = await send('Target.createBrowserContext')
      const { targetId } = await send('Target.createTarget', { url: 'about:blank', browserContextId })
      const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
      return {
        send: (method, params) => send(method, params, sessionId),
        async evaluate(expression) {
          const params = { expression, awaitPromise: true, returnByValue: true }
          const { result, exceptionDetails } = await send('Runtime.evaluate', params, sessionId)
          if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
          return result.value
        },
        close: () => send('Target.disposeBrowserContext', { browserContextId }),
      }
    },
    async close() {
      const closed = new Promise((resolve) => browser.once('close', resolve))
      await send('Browser.close')
      await closed
      rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
    },
  }
}
