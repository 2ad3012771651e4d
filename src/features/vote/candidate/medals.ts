const METALS = ['from-[#e3b847]', 'from-[#a6a8af]', 'from-[#a17c1e]']

/** Gold, silver and bronze for the indexes 0 to 2, undefined for all others. */
export const medalRing = (index: number | undefined): string | undefined => {
  const metal = METALS[index ?? METALS.length]
  return metal && `rounded-full bg-linear-to-b to-white ${metal}`
}
