import type { AdSource } from '#/platform/adverts'
import { errorReporter } from '#/platform/error-reporter'

/** The `sourceId` of AdMob's own network. Any other id is a network that sells its ads through AdMob (mediation). */
const OWN_SOURCE = '5450213213286189855'

/** Whether the ad is from another network. Undefined if AdMob does not report its source. */
function isMediated({ sourceId, adapter }: AdSource): boolean | undefined {
  if (sourceId) return sourceId !== OWN_SOURCE
  return adapter ? !adapter.toLowerCase().includes('mediation.admob') : undefined
}

/** Returns a function that adds a breadcrumb for a step of an ad. Later error reports contain the breadcrumbs. */
export function admobBreadcrumbs(unitId: string) {
  return (message: string, data: Readonly<Record<string, unknown>> = {}): void => {
    const defined = Object.entries({ slot: 'admob', ad_unit: unitId, ...data }).filter(
      ([, value]) => value !== undefined,
    )
    const texts = defined.map(([name, value]) => [name, String(value)])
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
