import { TINGKAT } from '@/components/laporan/form/wilayah';
import { startOf } from '@/shared/form/edit-start';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import { putuskanBentrok } from '@/shared/versi/bentrok';

import { GRUP_FOTO, type IsianTemuan } from './isian';

const TITIK = ['latitude', 'longitude'];

/** The fields that make sense only together. A substation has its own units and its own point. */
const sehimpun = ({ objek }: IsianTemuan) => [
  ...(objek === 'GARDU' ? [['gardu', ...TINGKAT, ...TITIK]] : [TINGKAT, TITIK]),
  ['klasifikasi', 'items'],
  ['tier', 'ukur'],
];

/** Is the same while the finding is. */
const sidik = (isian: IsianTemuan) => startOf({ ...isian, dimuat: null }).text;

/**
 * A form of a waiting finding with only what its author has changed, over the finding as it is now. He may have saved another form
 * of it since this one was opened, and the save of this one replaces the whole finding with its photos.
 */
export function gabungTemuan(isian: IsianTemuan, kini: IsianTemuan): IsianTemuan {
  const { dimuat, photos: _, ...mine } = isian;
  // An edit that an earlier version of the app has kept doesn't say how the finding was.
  if (!dimuat?.awal || sidik(dimuat.awal) === sidik(kini)) return isian;
  const { awal } = dimuat;
  const seen = { ...awal, items: dimuat.items };
  const { changes } = putuskanBentrok({ seen, mine, theirs: { ...kini }, groups: sehimpun(isian) });
  const foto = GRUP_FOTO.map((tempat) => {
    const adaDi = (lain: IsianTemuan, key: string) => photosAt(lain, tempat).some((satu) => satu.key === key);
    const milik = photosAt(isian, tempat).filter((satu) => isNewPhoto(satu) || adaDi(kini, satu.key));
    return [tempat, [...milik, ...photosAt(kini, tempat).filter(({ key }) => !adaDi(awal, key))]] as const;
  });
  return { ...kini, ...changes, dimuat, photos: Object.fromEntries(foto) };
}
