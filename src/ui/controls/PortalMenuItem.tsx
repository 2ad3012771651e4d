import { closeOverlays, setPortal, type PortalType } from '#/navigation'

interface PortalMenuItemProps {
  readonly portalType: PortalType
  readonly isSelected?: boolean
}

/** Switches to a portal. The bar around it sets `--on-portal`, the text colour. */
export function PortalMenuItem({ portalType, isSelected = false }: PortalMenuItemProps) {
  // Overlays are closed before the portal changes. This also runs for the portal that is already
  // selected, as `isSelected` affects only the look and the pressed state.
  function switchPortal() {
    closeOverlays()
    setPortal(portalType)
  }
  return (
    <button
      type="button"
      aria-pressed={isSelected}
      onClick={switchPortal}
      className={`press tap-44 min-h-32 shrink-0 rounded-full border border-black px-12 ${isSelected ? 'bg-white font-bold text-black' : 'text-(--on-portal)'}`}
    >
      {portalType === 'goongHap' ? 'Goong-Hap' : portalType.toUpperCase()}
    </button>
  )
}
