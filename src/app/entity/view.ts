/** A view of the view table. */
export interface RouteEntry {
  key: string;
  hideMap?: boolean;
  layout: LayoutNode;
}

/** With `children` a nested row, without them a cell that holds the named widget. */
export interface LayoutNode {
  /** Columns of twelve. */
  width: number | string;
  cssClass?: string;
  children?: LayoutNode[];
  widget?: string;
}

/** The view that an address asks for. */
export interface ViewState {
  data: unknown;
  layout: LayoutNode | null;
  hideMap?: boolean;
}

/** Opens one tab or one entry of another screen. It may come from outside: check `data`. */
export interface StateHandOver<T = unknown> {
  key: string;
  data: T;
}
