/** Whether the map has its place beside a view. On narrower windows it shows when it is asked for. */
export const isWide = () => window.innerWidth >= 768;
