/**
 * Gives section titles one look, as second-level headings.
 */
export const QuorviSectionHeader = ({ title }: { title: string }) => <h2 className="text-18 font-semibold">{title}</h2>
