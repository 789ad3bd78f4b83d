/** The frame's measurements in pixels. */
export interface WindowDimensions {
  height: number;
  width: number;
  devicesHeight: number;
  footerHeight: number;
  /** What toolbar, footer and breadcrumb leave over; negative in a very low window. */
  mapHeight: number;
  toolbarHeight: number;
  breadCrumbHeight: number;
}
