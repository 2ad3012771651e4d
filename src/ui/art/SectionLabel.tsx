/** The title on the top border of a section. The section must be `relative`. */
export const SectionLabel = ({ children }: { children: string }) => (
  <h3 className="absolute top-0 left-32 max-w-[80%] -translate-y-1/2 truncate bg-white px-8 text-18/24 font-bold text-primary">
    {children}
  </h3>
)
