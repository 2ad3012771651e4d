import { existsSync, readFileSync } from 'node:fs'

import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, loadEnv, runnerImport, type Plugin, type Rolldown } from 'vite'

const read = (file: string) => readFileSync(new URL(file, import.meta.url), 'utf8')

const environmentOf = (mode: string) => loadEnv(mode, import.meta.dirname).VITE_ENVIRONMENT ?? 'prod'

/** Inlines the configuration and the splash into the page, so that the start waits for no file. A build validates them. */
function inlineConfiguration(mode: string): Plugin {
  const environment = environmentOf(mode)
  const file = `config/${environment}.json`

  const define = { 'import.meta.env.VITE_ENVIRONMENT': JSON.stringify(environment) }

  async function findFault(configuration: string): Promise<string | undefined> {
    const { module } = await runnerImport<typeof import('./src/platform/environment/required-settings')>(
      './src/platform/environment/required-settings.ts',
      { configFile: false, logLevel: 'error', mode, define },
    )
    return module.findConfigurationFault(configuration)
  }

  return {
    name: 'inline-configuration',
    transformIndexHtml: {
      order: 'pre',
      async handler(html, { server }) {
        if (!existsSync(new URL(file, import.meta.url))) {
          throw new Error(
            `${file} is missing. config/local.json shows its keys; VITE_ENVIRONMENT=local builds with that file.`,
          )
        }
        const text = read(file)
        const fault = server ? undefined : await findFault(text)
        if (fault) throw new Error(`${file}: ${fault}`)
        const configuration = JSON.parse(text)
        if (!configuration.videos?.film_host) this.warn(`${file} has no "videos.film_host"`)
        if (!configuration.app?.support_email) this.warn(`${file} has no "app.support_email"`)
        const json = JSON.stringify(configuration).replaceAll('<', String.raw`\u003c`)
        const splash = read('src/ui/art/splash.svg')
        // As functions, because "$$" in a replacement text means "$".
        return html
          .replace('<!--configuration-->', () => `<script type="application/json" id="configuration">${json}</script>`)
          .replace('<!--splash-->', () => splash)
      },
    },
  }
}

/** What the first visit shows: the entry, the home and the language that everybody starts with. */
const isOnFirstScreen = (chunk: Pick<Rolldown.OutputChunk, 'moduleIds'>) =>
  chunk.moduleIds.some((name) => /\/src\/(main\.tsx|features\/vote\/home\/HomePage\.tsx|l10n\/ko\.ts)$/.test(name))

/** The page names everything that the first screen needs, so that it comes at once and not one after the other. */
function firstScreen(): Plugin {
  return {
    name: 'first-screen',
    enforce: 'post',
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const needed = new Set(
          chunks.filter(isOnFirstScreen).flatMap(({ fileName, imports }) => [fileName, ...imports]),
        )
        // One module that waits at its top level is enough to split them all, and the home comes a third later.
        if (needed.size > 10) throw new Error(`The first screen needs ${needed.size} files: look for a top-level await`)
        return [...needed]
          .filter((fileName) => !html.includes(fileName))
          .map((fileName) => ({
            tag: 'link',
            attrs: { rel: 'modulepreload', crossorigin: true, href: `./${fileName}` },
            // After the entry, which everything waits for.
            injectTo: 'head' as const,
          }))
      },
    },
  }
}

/**
 * Has every file compiled while it arrives, beside the page's thread, and not function by function at the first call: that
 * brings the home a tenth sooner, and a page that was fetched ahead too.
 */
const compileAhead = (): Plugin => ({
  name: 'compile-ahead',
  generateBundle: {
    // The mark counts only on the very first line, above what Vite adds.
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
})

/** The first of the 92 slices of the typeface that nearly every text needs. */
const FIRST_COMMON_SLICE = 81

/** Letters with accents, which lie strewn over the slices; `src/ui/fonts` has them all in one. */
const ACCENTED_LETTERS = /U\+(?!d7)(?:[c-f]|1[0-7])[\da-f]\b(?:-[\da-f]+)?, /g

/**
 * Parts the typeface's sheet: the first screen needs little of it. The rare slices are a family of their own, which the
 * browser opens where the first one lacks a letter; otherwise it would go through all of them for each size of text.
 */
function typefaceInTwo(): Plugin {
  return {
    name: 'typeface-in-two',
    enforce: 'pre',
    transform: {
      filter: { id: /dynamic-subset\.css\?(common|rare)/ },
      handler(code, id) {
        const wantsCommon = id.includes('?common')
        const slices = code.replace(/@font-face \{.*?subset\.(\d+)\..*?\}/gs, (rule, slice) =>
          Number(slice) >= FIRST_COMMON_SLICE === wantsCommon ? rule.replace(ACCENTED_LETTERS, '') : '',
        )
        return wantsCommon ? slices : slices.replaceAll('Pretendard Variable', 'Pretendard Rare')
      },
    },
  }
}

/** Files of which nothing but styles is left: Vite drops the script. */
const droppedScripts = new Set<string>()

/** Fetches the files of each `import()` before Vite touches them: a lost network would otherwise spoil them for good. */
function fetchBeforeImport(): Plugin {
  return {
    name: 'fetch-before-import',
    apply: 'build',
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler: (code) => `import { prefetchChunks } from '/src/platform/runtime/prefetch-chunks.ts'
${code.replace('export const __vitePreload', 'const preload')}
export const __vitePreload = (load, names, importer) =>
  prefetchChunks(names, importer).then(() => preload(load, names, importer))`,
    },
    generateBundle: {
      order: 'pre',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk' && file.moduleIds.every((id) => id.includes('.css')))
            droppedScripts.add(file.fileName)
        }
      },
    },
  }
}

const { version } = JSON.parse(read('package.json'))

/** The oldest web views that the phone projects let in. */
const webViews = [
  `chrome${JSON.parse(read('capacitor.config.json')).android.minWebViewVersion}`,
  `ios${/platform :ios, '([\d.]+)'/.exec(read('ios/App/Podfile'))![1]}`,
]

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [
    react(),
    tailwind(),
    inlineConfiguration(mode),
    typefaceInTwo(),
    fetchBeforeImport(),
    firstScreen(),
    compileAhead(),
  ],
  define: {
    __APP_VERSION__: JSON.stringify(version),
    'import.meta.env.VITE_ENVIRONMENT': JSON.stringify(environmentOf(mode)),
  },
  build: {
    target: webViews,
    chunkSizeWarningLimit: 450,
    // The page table fetches every page on demand; the home is already there, as part of the entry.
    rolldownOptions: {
      checks: { ineffectiveDynamicImport: false },
      // The entry names every other file: long names would be three kilobytes of the first screen's script.
      output: {
        hashCharacters: 'base36',
        chunkFileNames: (chunk) => `assets/${isOnFirstScreen(chunk) ? '[name]-[hash]' : '[hash:7]'}.js`,
      },
      // These only pass on what others use: whoever takes one thing from them does not carry the rest.
      treeshake: {
        moduleSideEffects: [
          { test: /\/src\/(ui\/icons\.tsx|(backend|l10n|features\/(account|wallet))\/index\.ts)$/, sideEffects: false },
        ],
      },
    },
    // Vite names a file that needs others among them, and one that needs none not at all.
    modulePreload: {
      polyfill: false,
      resolveDependencies: (file, needed) => (needed.length > 0 || droppedScripts.has(file) ? needed : [file]),
    },
  },
  server: { host: '127.0.0.1' },
}))
