import { RoundBackButton } from './RoundBackButton'

/** The bar of what fills the screen: the way back and a title. */
export const ScreenBar = ({ title, onBack }: { title: string; onBack: () => void }) => (
  <header className="shrink-0 pt-safe-0">
    <div className="relative grid h-56 place-items-center">
      <div className="absolute left-16">
        <RoundBackButton onClick={onBack} />
      </div>
      <h1 className="line-clamp-2 max-w-[65%] text-center text-16/22 font-bold">{title}</h1>
    </div>
  </header>
)
