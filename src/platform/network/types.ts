export interface NetworkState {
  isConnected: boolean;
  /** Null while the platform doesn't know. */
  isInternetReachable: boolean | null;
  /** The platform's own word, such as "wifi", "cellular", "none" or "unknown". */
  type: string;
}

export interface Network {
  /** Tells the present state first, then every change. Returns the function that ends it. */
  subscribe(listener: (state: NetworkState) => void): () => void;
}
