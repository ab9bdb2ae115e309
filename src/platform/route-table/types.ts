export interface RouteTable {
  /** The files of src/routes/ as the router knows them, such as "./(app)/gardu/[id].tsx". None of them is loaded. */
  files: () => readonly string[];
  /** Fetches the script of one of them ahead, and never fails. Only a browser has anything to fetch. */
  preload: (file: string) => Promise<void>;
}
