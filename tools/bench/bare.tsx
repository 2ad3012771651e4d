import { useState } from 'react'
import { createRoot } from 'react-dom/client'

/** A minimal React application, the reference for the time targets. */
function Bare() {
  const [count, setCount] = useState(0)
  return (
    <button type="button" data-ready onClick={() => setCount(count + 1)}>
      {count}
    </button>
  )
}

createRoot(document.getElementById('root')!).render(<Bare />)
