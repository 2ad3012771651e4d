/*
 * Shows the theme's colours as swatches and its text styles applied to a text from the caller.
 */
import { Section } from './Section'

/**
 * Tailwind finds classes by scanning the source for complete names. Names assembled from parts at
 * run time would get no CSS, so each one is written out.
 */
const colors = [
  'bg-primary',
  'bg-secondary',
  'bg-sub',
  'bg-point',
  'bg-point-900',
  'bg-grey-900',
  'bg-grey-700',
  'bg-grey-600',
  'bg-grey-500',
  'bg-grey-400',
  'bg-grey-300',
  'bg-grey-200',
  'bg-grey-100',
  'bg-error',
]

/**
 * The label under each style is cut from its name. The pattern has no g flag and removes only the
 * first run of non-digits, so 'typo-title18SB' becomes '18SB' and keeps its weight.
 */
const styles = [
  'typo-title18B',
  'typo-title18SB',
  'typo-title18M',
  'typo-body16B',
  'typo-body16M',
  'typo-body16R',
  'typo-body14B',
  'typo-body14M',
  'typo-body14R',
  'typo-caption12B',
  'typo-caption12M',
  'typo-caption12R',
  'typo-caption10SB',
  'typo-caption10R',
]

export const ThemeSamples = ({ text }: { text: string }) => (
  <>
    <Section title="AppColors">
      <div className="grid w-full grid-cols-7 gap-8">
        {colors.map((color) => (
          <span
            key={color}
            title={color}
            className={`aspect-square rounded-12 inset-ring-1 inset-ring-black/5 ${color}`}
          />
        ))}
      </div>
      <div className="w-full rounded-full bg-common-gradient px-16 py-4 text-right text-white text-glow">9,999,999</div>
    </Section>
    <Section title="AppTypo">
      <div className="grid w-full grid-cols-2 items-baseline gap-8">
        {styles.map((style) => (
          <span key={style} className={style}>
            {text} {style.replace(/\D+/, '')}
          </span>
        ))}
      </div>
    </Section>
  </>
)
