import type { AdSource } from '#/platform/adverts'
import { errorReporter } from '#/platform/error-reporter'

/** AdMob's own network; whatever else it names has sold the advert through it. */
const OWN_SOURCE = '5450213213286189855'

/** Whether somebody else's advert was shown; nothing when that is not known. */
function isMediated({ sourceId, adapter }: AdSource): boolean | undefined {
  if (sourceId) return sourceId !== OWN_SOURCE
  return adapter ? !adapter.toLowerCase().includes('mediation.admob') : undefined
}

/** Leaves marks on the way of an advert, which a later error report shows. */
export function admobBreadcrumbs(unitId: string) {
  return (message: string, data: Readonly<Record<string, unknown>> = {}): void => {
    const known = Object.entries({ slot: 'admob', ad_unit: unitId, ...data }).filter(([, value]) => value !== undefined)
    const texts = known.map(([name, value]) => [name, String(value)])
    errorReporter.addBreadcrumb('ad.admob', message, Object.fromEntries(texts) as Record<string, string>)
  }
}

export const sourceData = (source: AdSource) => ({
  ad_source_name: source.sourceName,
  ad_source_id: source.sourceId,
  adapter: source.adapter,
  mediated: isMediated(source),
  response_id: source.responseId,
})
