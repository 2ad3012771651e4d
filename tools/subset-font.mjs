// Cuts the slice that `src/ui/fonts/accents.css` describes out of the whole typeface: run it when either has changed.
// It needs Debian's fonttools and python3-brotli.
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

const [, range] = readFileSync('src/ui/fonts/accents.css', 'utf8').match(/unicode-range: (.*);/)
execFileSync('pyftsubset', [
  'node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2',
  `--unicodes=${range}`,
  '--flavor=woff2',
  '--output-file=src/ui/fonts/accents.woff2',
])
