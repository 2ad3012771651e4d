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

/** The entry, the home page and the default language. */
const isOnFirstScreen = (chunk: Pick<Rolldown.OutputChunk, 'moduleIds'>) =>
  chunk.moduleIds.some((name) => /\/src\/(main\.tsx|features\/vote\/home\/HomePage\.tsx|l10n\/ko\.ts)$/.test(name))

/** Preloads all chunks of the first screen, so that they load in parallel. */
function preloadFirstScreen(): Plugin {
  return {
    name: 'preload-first-screen',
    enforce: 'post',
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const needed = new Set(
          chunks.filter(isOnFirstScreen).flatMap(({ fileName, imports }) => [fileName, ...imports]),
        )
        // A single top-level await splits them all, which delays the home page by a third.
        if (needed.size > 10) throw new Error(`The first screen needs ${needed.size} files: look for a top-level await`)
        return [...needed]
          .filter((fileName) => !html.includes(fileName))
          .map((fileName) => ({
            tag: 'link',
            attrs: { rel: 'modulepreload', crossorigin: true, href: `./${fileName}` },
            // After the entry, which has priority.
            injectTo: 'head' as const,
          }))
      },
    },
  }
}

/**
 * Tells V8 to compile each chunk while it loads, on a background thread, and not function by function at the first call.
 * The home page and prefetched pages open a tenth faster.
 */
const compileAhead = (): Plugin => ({
  name: 'compile-ahead',
  generateBundle: {
    // V8 reads the comment only on the first line, so it must be added after Vite's own code.
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
})

/** The font consists of 92 slices. Nearly every text needs those from this one on. */
const FIRST_COMMON_SLICE = 81

/** Accented letters are scattered over the slices; `src/ui/fonts` has all of them in one file. */
const ACCENTED_LETTERS = /U\+(?!d7)(?:[c-f]|1[0-7])[\da-f]\b(?:-[\da-f]+)?, /g

/**
 * Splits the font's style sheet, because the first screen needs little of it. The rare slices become a fallback font: in one
 * family the browser would search all slices for each text size.
 */
function splitFont(): Plugin {
  return {
    name: 'split-font',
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

/** Chunks that contain only styles: Vite deletes their scripts. */
const droppedScripts = new Set<string>()

/** Fetches the files of each `import()` before the browser imports them, which never retries a failed import. */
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

/** The oldest web views that the phone projects support. */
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
    splitFont(),
    fetchBeforeImport(),
    preloadFirstScreen(),
    compileAhead(),
  ],
  define: {
    __APP_VERSION__: JSON.stringify(version),
    'import.meta.env.VITE_ENVIRONMENT': JSON.stringify(environmentOf(mode)),
  },
  build: {
    target: webViews,
    chunkSizeWarningLimit: 450,
    // The page table imports every page dynamically, but the home page is part of the entry.
    rolldownOptions: {
      checks: { ineffectiveDynamicImport: false },
      // The entry lists all other files: long names would add 3 kB to the first screen's script.
      output: {
        hashCharacters: 'base36',
        chunkFileNames: (chunk) => `assets/${isOnFirstScreen(chunk) ? '[name]-[hash]' : '[hash:7]'}.js`,
      },
      // These only re-export, so unused exports can be removed.
      treeshake: {
        moduleSideEffects: [
          { test: /\/src\/(ui\/icons\.tsx|(backend|l10n|features\/(account|wallet))\/index\.ts)$/, sideEffects: false },
        ],
      },
    },
    // Vite lists a file among its own dependencies, but omits it if it has none.
    modulePreload: {
      polyfill: false,
      resolveDependencies: (file, needed) => (needed.length > 0 || droppedScripts.has(file) ? needed : [file]),
    },
  },
  server: { host: '127.0.0.1' },
}))
