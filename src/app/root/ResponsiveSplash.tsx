/** As it stands in index.html until something else is drawn. */
const splash = document.querySelector('.splash')?.innerHTML ?? ''

/** The same once more, for whatever has to be waited for later. As a picture it would take longer to draw. */
export const ResponsiveSplash = () => <div className="splash" dangerouslySetInnerHTML={{ __html: splash }} />
