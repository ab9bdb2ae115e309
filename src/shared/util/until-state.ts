interface Store<State> {
  getState: () => State;
  subscribe: (listener: (state: State) => void) => () => void;
}

/** Resolves as soon as a store's state is as wanted, or at once. */
export function untilState<State>(store: Store<State>, isWanted: (state: State) => boolean): Promise<void> {
  if (isWanted(store.getState())) return Promise.resolve();
  return new Promise((resolve) => {
    const stop = store.subscribe((state) => {
      if (!isWanted(state)) return;
      stop();
      resolve();
    });
  });
}
