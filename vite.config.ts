import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, loadEnv, type Plugin } from 'vite'

const environmentOf = (mode: string) =>
  loadEnv(mode, import.meta.dirname).VITE_ENVIRONMENT ?? process.env.VITE_ENVIRONMENT ?? 'prod'

/** Lays the configuration of the environment into the page, so that the start does not wait for a file. */
function configuration(): Plugin {
  return {
    name: 'configuration',
    transformIndexHtml: {
      order: 'pre',
      handler(html, context) {
        const environment = environmentOf(context.server?.config.mode ?? 'production')
        const file = fileURLToPath(new URL(`config/${environment}.json`, import.meta.url))
        if (!existsSync(file)) throw new Error(`config/${environment}.json is missing: README.md names its keys`)
        const json = JSON.stringify(JSON.parse(readFileSync(file, 'utf8'))).replaceAll('<', String.raw`\u003c`)
        return html.replace(
          '<!--configuration-->',
          `<script type="application/json" id="configuration">${json}</script>`,
        )
      },
    },
  }
}

const { version } = JSON.parse(readFileSync(new URL('package.json', import.meta.url), 'utf8'))

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [react(), tailwind(), configuration()],
  define: {
    __APP_VERSION__: JSON.stringify(version),
    'import.meta.env.VITE_ENVIRONMENT': JSON.stringify(environmentOf(mode)),
  },
  build: { target: 'es2022', chunkSizeWarningLimit: 400 },
  server: { host: '127.0.0.1' },
}))
