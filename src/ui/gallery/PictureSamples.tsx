/*
 * Displays the picture components with different sources, followed by every shared icon and every
 * SVG in the art folder. The icons come from the exports of the icons module and the art from a
 * glob, so neither list is kept by hand. Enumerating the whole namespace keeps all icons in the
 * bundle that contains this module.
 */
import * as icons from '../icons'
import { DefaultAvatar, ProfileImageContainer } from '../pictures/ProfileImageContainer'
import { QuorviCachedNetworkImage } from '../pictures/QuorviCachedNetworkImage'
import { ShareSection } from '../pictures/share/ShareSection'
import { ShimmerLoading } from '../pictures/ShimmerLoading'
import { ImageThumbnail } from '../pictures/thumbnails'
import { Row, Section } from './Section'

/**
 * Vite resolves the glob at build time into an object from file path to URL. With eager the URLs
 * are there at once, without a promise per file, and a new SVG appears without a change here.
 */
const art = import.meta.glob<string>('../art/*.svg', { eager: true, import: 'default', query: '?url' })
/**
 * bottomIcons is an object of icons, not a component, so it is taken out and spread into the list
 * below. Any other export that is not a component would break the rendering of the icons.
 */
const { bottomIcons, ...otherIcons } = icons

/**
 * The radius is half of the side, 64 / 2 = 32, which makes a circle.
 */
const round = { width: 64, height: 64, borderRadius: 32 }

function Pictures() {
  return (
    <Section title="Pictures">
      <Row>
        <QuorviCachedNetworkImage url="artist/1.svg" width={64} height={64} borderRadius={16} />
        <ShimmerLoading className="size-64 rounded-16" />
        <QuorviCachedNetworkImage url="nothing/here.svg" width={64} height={64} borderRadius={16} />
        <ImageThumbnail source="nothing" alt="" className="size-64 rounded-8" />
      </Row>
      <Row>
        <ProfileImageContainer {...round} avatarUrl="avatar/1.svg" border />
        <ProfileImageContainer {...round} avatarUrl="nothing/here.svg" />
        <ProfileImageContainer {...round} avatarUrl={null} />
        <DefaultAvatar />
      </Row>
      <div className="w-full">
        <ShareSection onSave={() => {}} onShare={() => {}} />
      </div>
    </Section>
  )
}

export const PictureSamples = () => (
  <>
    <Pictures />
    <Section title="Icons">
      <Row>
        {Object.entries({ ...otherIcons, ...bottomIcons }).map(([name, Icon]) => (
          <span key={name} title={name}>
            <Icon className="size-24" />
          </span>
        ))}
      </Row>
    </Section>
    <Section title="Art">
      <Row>
        {Object.entries(art).map(([file, url]) => (
          <img key={file} src={url} alt="" title={file} className="h-48 rounded-4 bg-[#b9a7fa]" />
        ))}
      </Row>
    </Section>
  </>
)
