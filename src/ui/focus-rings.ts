/** Shows focus rings from the first Tab or arrow key until the next touch or click. `theme.css` has their style. */
export function showFocusRingsForKeyboard(): void {
  const { documentElement: root } = document
  window.addEventListener('keydown', ({ key }) => {
    if (key === 'Tab' || key.startsWith('Arrow')) root.dataset.keys = ''
  })
  window.addEventListener('pointerdown', () => delete root.dataset.keys)
}
