export interface RouteTable {
  /** The files of src/routes/ as the router knows them, such as "./(app)/gardu/[id].tsx". None of them is loaded. */
  files: () => readonly string[];
}
