/** The path of a world on a server with several worlds. */
export const prefixHeader = 'x-forwarded-prefix'

/** Returns the URL of the world that received the request, without a trailing slash. */
export const baseUrl = (request: Request): string =>
  new URL(request.url).origin + (request.headers.get(prefixHeader) ?? '')
