// Creates the font file for `src/ui/fonts/accents.css`, a subset of the full font. Run it after a change to either.
// Needs the Debian packages fonttools and python3-brotli.
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

const [, range] = readFileSync('src/ui/fonts/accents.css', 'utf8').match(/unicode-range: (.*);/)
execFileSync('pyftsubset', [
  'node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2',
  `--unicodes=${range}`,
  '--flavor=woff2',
  '--output-file=src/ui/fonts/accents.woff2',
])
