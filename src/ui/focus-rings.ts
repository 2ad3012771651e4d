/** Rings round what has the focus begin with the first key that moves it, and end with the next touch. */
export function showFocusRingsForKeyboard(): void {
  const { documentElement: root } = document
  window.addEventListener('keydown', ({ key }) => {
    if (key === 'Tab' || key.startsWith('Arrow')) root.dataset.keys = ''
  })
  window.addEventListener('pointerdown', () => delete root.dataset.keys)
}
