// The rooms of the house: an import may only lead downwards, and phone plug-ins stay in platform/.
import { dirname, relative, resolve, sep } from 'node:path'

const src = resolve(import.meta.dirname, '../src')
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

const create = (context) => {
  const [room, feature] = relative(src, context.filename).split(sep)

  const check = (node) => {
    const name = node.source?.value
    if (typeof name !== 'string') return
    const refuse = (message) => context.report({ node, message })
    if (/^@(capacitor|capgo|aparajita|sentry)/.test(name) && room !== 'platform')
      refuse('Only src/platform may import phone plug-ins.')
    if (node.type === 'ImportExpression' || !/^(#\/|\.)/.test(name)) return
    const target = resolve(name.startsWith('#') ? src : dirname(context.filename), name.replace('#/', ''))
    const [toRoom, toFeature, inside] = relative(src, target).split(sep)
    if (rooms.includes(toRoom) && rooms.indexOf(toRoom) < rooms.indexOf(room)) refuse(`${toRoom}/ is above ${room}/.`)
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
