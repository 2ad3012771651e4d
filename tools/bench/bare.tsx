import { useState } from 'react'
import { createRoot } from 'react-dom/client'

/** The least that a React application can be: what every other one is measured by. */
function Bare() {
  const [count, setCount] = useState(0)
  return (
    <button type="button" data-ready onClick={() => setCount(count + 1)}>
      {count}
    </button>
  )
}

createRoot(document.getElementById('root')!).render(<Bare />)
