import splash from '#/ui/art/splash.svg'

/** Looks as the one in index.html, which stands until this one is there. */
export const ResponsiveSplash = () => (
  <div className="splash">
    <img src={splash} alt="Quorvi" />
  </div>
)
