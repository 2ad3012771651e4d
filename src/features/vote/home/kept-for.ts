/** How long the home's data outlives the page: who comes back soon finds it as it was. */
export const KEPT_FOR = 120_000
