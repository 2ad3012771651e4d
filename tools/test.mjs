// Everything that must hold, the quickest first; stops at the first step that fails.
import { spawn } from 'node:child_process'
import { stripVTControlCharacters } from 'node:util'

const steps = ['check', 'unit', 'journeys']
let passed = 0
let failed = 0

/** Runs one npm command, shows what it says and adds up its tests. */
const run = (step) =>
  new Promise((done) => {
    const child = spawn('npm', ['run', step, '--silent'], { stdio: ['ignore', 'pipe', 'inherit'] })
    let said = ''
    child.stdout.on('data', (text) => {
      said += text
      process.stdout.write(text)
    })
    child.on('close', (code) => {
      const plain = stripVTControlCharacters(said)
      // vitest: "Tests  1 failed | 12 passed (13)"; playwright: "25 passed (4.0s)"
      const summary =
        plain.match(/^\s*Tests .*$/m)?.[0] ?? plain.match(/^\s*\d+ (?:passed|failed|flaky)\b[^]*$/m)?.[0] ?? ''
      const count = (result) => Number(summary.match(new RegExp(`(\\d+) ${result}`))?.[1] ?? 0)
      passed += count('passed') + count('flaky')
      failed += count('failed')
      done(code)
    })
  })

for (const step of steps) {
  console.log(`\n— ${step}`)
  const code = await run(step)
  if (code !== 0) {
    console.log(`\n${step} failed`)
    console.log(`${passed} passed, ${Math.max(failed, 1)} failed`)
    process.exit(1)
  }
}
console.log(`\n${passed} passed, ${failed} failed`)
