export interface TextBlock {
  text: string;
  /** In the picture's pixels; absent when the recogniser doesn't say. */
  frame?: { x: number; y: number; width: number; height: number };
}

export interface RecognizedText {
  /** All lines, from top to bottom, with line breaks between them. */
  text: string;
  blocks: TextBlock[];
}

/** Small print on a photo, or a few large digits that fill the picture. A browser looks at each in another size. */
export type Subject = 'print' | 'display';

/** Reads the text in one of the app's own picture files, on the device. Rejects when there is no recogniser. */
export type Recognize = (uri: string, subject: Subject) => Promise<RecognizedText>;

/** Whether it starts without a download. A browser fetches 30 MB at its first reading, and keeps them. */
export type IsAtHand = () => Promise<boolean>;
