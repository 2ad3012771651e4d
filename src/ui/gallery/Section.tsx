/*
 * Provides the layout of the gallery: Section stacks content below a heading, and Row places
 * samples side by side, wrapping when the width runs out.
 */
import type { ReactNode } from 'react'

import { QuorviSectionHeader } from '../controls/SectionHeader'

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="flex flex-col items-start gap-12 px-16">
    <QuorviSectionHeader title={title} />
    {children}
  </section>
)

export const Row = ({ children }: { children: ReactNode }) => (
  <div className="flex w-full flex-wrap items-center gap-12">{children}</div>
)
