/** What somebody works on, and would lose with the app. */
export interface Work {
  /** Tells of each change. An urgent one is written at once, any other within three seconds. */
  subscribe: (listener: (isUrgent: boolean) => void) => () => void;
  /** `isLeft`: its user has closed the screen himself. Then at most a running save can still be lost. */
  isUnsaved: (isLeft: boolean) => boolean;
}

export interface Copy {
  /** Stores the work as it is now, and offers it unless it `isOpen`. */
  write: (isOpen: boolean) => Promise<unknown>;
  /** Makes the drafts what they should be without the copy. */
  end: () => Promise<unknown>;
}

/**
 * Keeps a copy of unsaved work that is at most three seconds old: a phone may go off at once, or end the browser behind another
 * app. The copy ends when the work is saved or left. When the screen was taken away without a question, it stays and is offered.
 * `begin` returns null when nothing can be kept. `work` must keep its identity.
 */
export type UseBackgroundCopy = (work: Work, begin: () => Copy | null) => void;
