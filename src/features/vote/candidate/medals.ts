const METALS = ['from-[#e3b847]', 'from-[#a6a8af]', 'from-[#a17c1e]']

/** The ring of a medal: gold, silver and bronze for the places 0, 1 and 2, and none below. */
export const medalRing = (place: number | undefined): string | undefined => {
  const metal = METALS[place ?? METALS.length]
  return metal && `rounded-full bg-linear-to-b to-white ${metal}`
}
