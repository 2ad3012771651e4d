const second = 1_000_000
const minute = 60 * second
const hour = 60 * minute
const day = 24 * hour

const atLeastTwoDigits = (value: number) => String(Math.trunc(value)).padStart(2, '0')

/** The background of the digits. */
function backgroundOf(micros: number): string {
  if (micros >= 25 * hour) return 'bg-secondary'
  if (micros >= 2 * hour) return 'bg-sub'
  if (micros >= minute) return 'bg-point'
  return 'bg-grey-300'
}

/** Splits the time left, in microseconds, into digits. A negative time counts as 0. */
export function countDown(left: number) {
  const micros = Math.max(0, left)
  return {
    days: atLeastTwoDigits(micros / day),
    hours: atLeastTwoDigits((micros % day) / hour),
    minutes: atLeastTwoDigits((micros % hour) / minute),
    seconds: atLeastTwoDigits((micros % minute) / second),
    color: backgroundOf(micros),
  }
}
