// The rooms of the house: an import may only lead downwards, and phone plug-ins stay in platform/.
import { dirname, relative, resolve, sep } from 'node:path'

const src = resolve(import.meta.dirname, '../src')
/**
 * From the top to the lowest: the check compares positions in this list, so the order is the rule.
 */
const rooms = [
  'app',
  'features',
  'ui',
  'navigation',
  'analytics',
  'l10n',
  'settings',
  'models',
  'backend',
  'platform',
  'core',
]
const sharedFeatures = ['account', 'wallet']

/** Who fetches by `import()` what lies above: the page table, and the browser where it plays a phone. */
const mayFetch = (file, target) =>
  file === 'navigation/page-table.ts' ||
  (/^platform\/.+\/browser\.ts$/.test(file) && target.startsWith('app/simulators/'))

const create = (context) => {
  const file = relative(src, context.filename).replaceAll(sep, '/')
  const [room, feature] = file.split('/')

  const check = (node) => {
    const name = node.source?.value
    // An export without `from` has no source, and the path of an `import()` may be computed.
    if (typeof name !== 'string') return
    const refuse = (message) => context.report({ node, message })
    if (/^@(capacitor|capawesome|capgo|aparajita|sentry)|^capacitor-/.test(name) && room !== 'platform')
      refuse('Only src/platform may import phone plug-ins.')
    if (!/^(#\/|\.)/.test(name)) return
    // `#/models/vote` becomes src/models/vote, while a relative path starts at the folder of the
    // importing file.
    const path = resolve(name.startsWith('#') ? src : dirname(context.filename), name.replace('#/', ''))
    const target = relative(src, path).replaceAll(sep, '/')
    // Static imports and re-exports of the same target are still checked.
    if (node.type === 'ImportExpression' && mayFetch(file, target)) return
    const [toRoom, toFeature, inside] = target.split('/')
    // For example, models/ (7) may not import from ui/ (2). A target outside the rooms is ignored,
    // and a file outside them has position -1, which no room is above.
    if (rooms.includes(toRoom) && rooms.indexOf(toRoom) < rooms.indexOf(room)) refuse(`${toRoom}/ is above ${room}/.`)
    // Another feature may be imported as `#/features/name` or `#/features/name/index`, but not by
    // a path further inside.
    if (
      room === 'features' &&
      toRoom === room &&
      ![feature, ...sharedFeatures].includes(toFeature) &&
      inside &&
      inside !== 'index'
    ) {
      refuse(`Import from #/features/${toFeature}.`)
    }
  }

  return {
    ImportDeclaration: check,
    ExportNamedDeclaration: check,
    ExportAllDeclaration: check,
    ImportExpression: check,
  }
}

export default { meta: { name: 'house' }, rules: { rooms: { create } } }
