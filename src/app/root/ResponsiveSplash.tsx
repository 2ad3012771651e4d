import splash from '#/ui/art/splash.svg?raw'

/** Looks as the one in index.html, which stands until this one is there. As a picture it would take longer to draw. */
export const ResponsiveSplash = () => <div className="splash" dangerouslySetInnerHTML={{ __html: splash }} />
