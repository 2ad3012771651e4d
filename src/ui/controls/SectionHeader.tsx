/** The heading over a part of a page. */
export const QuorviSectionHeader = ({ title }: { title: string }) => <h2 className="text-18 font-semibold">{title}</h2>
