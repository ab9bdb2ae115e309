/** "write" lets the app add photos without seeing any. */
export type LibraryAccess = 'full' | 'write';

export interface LibraryPermission {
  granted: boolean;
  /** Granted only for photos that the user has chosen. */
  limited: boolean;
  canAskAgain: boolean;
}

/** The phone's photos. Files are the app's own and are copied. What fails rejects, as does everything without a library. */
export interface PhotoLibrary {
  /** False in a browser, where no newer version of the app would bring a library. */
  isSupported: boolean;
  isAvailable(): boolean;
  getPermission(access: LibraryAccess): Promise<LibraryPermission>;
  requestPermission(access: LibraryAccess): Promise<LibraryPermission>;
  /** The album's id, or null when there is none of that name. */
  findAlbum(name: string): Promise<string | null>;
  /** An album can't be empty, so it starts with a photo. Returns its id. */
  createAlbum(name: string, file: string): Promise<string>;
  add(file: string, albumId?: string): Promise<void>;
}
