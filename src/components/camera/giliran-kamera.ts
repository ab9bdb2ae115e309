import { dalamBatas } from '@/shared/util/batas-waktu';
import { tunggu } from '@/shared/util/tunggu';

const TUNGGU_BINGKAI_MS = 1000;
const TENANG_MS = 500;

export type GiliranKamera = ReturnType<typeof buatGiliranKamera>;

/** Decides who may use the camera: the meter's frames one at a time, and none once a photo is being taken. */
export function buatGiliranKamera() {
  let bingkai: Promise<void> | null = null;
  let diklaim = false;
  let terusik = -Infinity;

  return {
    /** Reads a meter frame, unless the camera is in use. A failure is ignored, because the next frame comes soon. */
    untukBingkai(kerjakan: () => Promise<void>): void {
      if (bingkai || diklaim) return;
      const selesai = () => void (bingkai = null);
      bingkai = kerjakan().then(selesai, selesai);
    },

    diklaim: () => diklaim,

    /** Claims the camera at once, and resolves when it is free and its picture has settled. */
    async klaim(): Promise<void> {
      diklaim = true;
      if (bingkai) await dalamBatas(bingkai, TUNGGU_BINGKAI_MS);
      const sisa = Math.min(TENANG_MS, terusik + TENANG_MS - Date.now());
      if (sisa > 0) await tunggu(sisa);
    },

    lepas(): void {
      diklaim = false;
    },

    /** Notes a change of focus, zoom or lens. The picture is blurred for a moment, so a shot waits. */
    usik(): void {
      terusik = Date.now();
    },
  };
}
