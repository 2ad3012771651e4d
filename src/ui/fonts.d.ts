// `vite.config.ts` splits the font's style sheet into these two.
declare module '*.css?common'
declare module '*.css?rare'
