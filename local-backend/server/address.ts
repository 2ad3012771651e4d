/** Tells a world that shares its server with others where it lies. */
export const prefixHeader = 'x-forwarded-prefix'

/** The address under which this request reaches its world, without a slash at its end. */
export const baseUrl = (request: Request): string =>
  new URL(request.url).origin + (request.headers.get(prefixHeader) ?? '')
