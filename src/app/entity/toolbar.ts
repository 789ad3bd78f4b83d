/** A button that a screen adds to the toolbar. */
export interface ToolbarLinkDTO {
  label: string;
  /** Icon class without its family, such as "fa-plus-circle". */
  icon: string;
  /** The address it belongs to; from the first "*" on anything matches. */
  for?: string;
  /** "flap" opens the left flap with the widget named by `link`; else it is a link below /app. */
  type?: string;
  link?: string;
}
