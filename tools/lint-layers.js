// Lint rule for the layers of src/: a layer imports only from layers below it, and only platform/ imports plug-ins.
import { dirname, relative, resolve, sep } from 'node:path'

const src = resolve(import.meta.dirname, '../src')
/** From the top layer to the lowest. */
const layers = [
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

/** The page table loads pages by `import()`, and the browser adapters of `platform/` the simulators of a phone's services. */
const mayLoadFromAbove = (file, target) =>
  file === 'navigation/page-table.ts' ||
  (/^platform\/.+\/browser\.ts$/.test(file) && target.startsWith('app/simulators/'))

const create = (context) => {
  const file = relative(src, context.filename).replaceAll(sep, '/')
  const [layer, feature] = file.split('/')

  const check = (node) => {
    const name = node.source?.value
    if (typeof name !== 'string') return
    const report = (message) => context.report({ node, message })
    if (/^@(capacitor|capawesome|capgo|aparajita|sentry)|^capacitor-/.test(name) && layer !== 'platform')
      report('Only src/platform may import phone plug-ins.')
    if (!/^(#\/|\.)/.test(name)) return
    const path = resolve(name.startsWith('#') ? src : dirname(context.filename), name.replace('#/', ''))
    const target = relative(src, path).replaceAll(sep, '/')
    if (node.type === 'ImportExpression' && mayLoadFromAbove(file, target)) return
    const [toLayer, toFeature, inside] = target.split('/')
    if (layers.includes(toLayer) && layers.indexOf(toLayer) < layers.indexOf(layer))
      report(`${toLayer}/ is above ${layer}/.`)
    if (
      layer === 'features' &&
      toLayer === layer &&
      ![feature, ...sharedFeatures].includes(toFeature) &&
      inside &&
      inside !== 'index'
    ) {
      report(`Import from #/features/${toFeature}.`)
    }
  }

  return {
    ImportDeclaration: check,
    ExportNamedDeclaration: check,
    ExportAllDeclaration: check,
    ImportExpression: check,
  }
}

export default { meta: { name: 'layers' }, rules: { imports: { create } } }
