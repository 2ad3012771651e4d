/** The markup of the splash in index.html. */
const splash = document.querySelector('.splash')?.innerHTML ?? ''

/** Shows the splash of index.html again. Its inline SVG renders faster than an `<img>`. */
export const ResponsiveSplash = () => <div className="splash" dangerouslySetInnerHTML={{ __html: splash }} />
