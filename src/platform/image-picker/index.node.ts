import { createFaults } from '../test-faults';
import type { AskCameraPermission, PickedImage, PickImages, PickSquareImage } from './types';

/** The user's side: a test says what is chosen next. Nothing chosen is a cancelled pick. */
export const gallery = { chosen: [] as PickedImage[], cameraAllowed: true };

/** Matched against "pickImages". */
export const pickerFaults = createFaults();

export const pickImages: PickImages = async (limit) => {
  await pickerFaults.check('pickImages');
  return gallery.chosen.splice(0).slice(0, limit);
};

export const pickSquareImage: PickSquareImage = async () => (await pickImages(1))[0]?.uri ?? null;

export const askCameraPermission: AskCameraPermission = () => Promise.resolve(gallery.cameraAllowed);
