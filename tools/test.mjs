// Runs the static checks and all tests, the fastest first, and stops at the first step that fails.
import { spawn } from 'node:child_process'
import { stripVTControlCharacters } from 'node:util'

const steps = ['check', 'unit', 'journeys']
let passed = 0
let failed = 0

/** Runs an npm script, shows its output and adds its tests to the totals. */
const run = (step) =>
  new Promise((resolve) => {
    const child = spawn('npm', ['run', step, '--silent'], { stdio: ['ignore', 'pipe', 'inherit'] })
    let output = ''
    child.stdout.on('data', (text) => {
      output += text
      process.stdout.write(text)
    })
    child.on('close', (code) => {
      const plain = stripVTControlCharacters(output)
      // vitest: "Tests  1 failed | 12 passed (13)"; playwright: "25 passed (4.0s)"
      const summary =
        plain.match(/^\s*Tests .*$/m)?.[0] ?? plain.match(/^\s*\d+ (?:passed|failed|flaky)\b[^]*$/m)?.[0] ?? ''
      const count = (result) => Number(summary.match(new RegExp(`(\\d+) ${result}`))?.[1] ?? 0)
      passed += count('passed') + count('flaky')
      failed += count('failed')
      resolve(code)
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
