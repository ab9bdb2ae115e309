import { createHash } from 'node:crypto';
import { setImmediate } from 'node:timers/promises';

import { zipSync } from 'fflate';

import { ulpMilik } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { originOf } from '../../core/incoming';
import { Reply } from '../../core/reply';
import { route } from '../../core/router';
import { records } from '../../core/state';
import { DAFTAR_ULP, type Ulp } from '../../demo/wilayah';
import { gambarTile } from './gambar';
import { tempatDari } from './medan';

declare module '../../core/state' {
  interface State {
    /** The map that an administrator has prepared for each ULP for offline use. A new version has new content. */
    petaOffline: { versi: number } | null;
  }
}

const ZOOM_MIN = 11;
const ZOOM_MAX = 15;
/** From the middle of a ULP to the north and to the east, in degrees. */
const JANGKAUAN = [0.025, 0.035] as const;

const dibuat = new Map<string, Promise<Buffer>>();

/** The ZIP file of a ULP's tiles, which is drawn when somebody first asks for it. */
function bundelDari(ulp: Ulp, versi: number): Promise<Buffer> {
  const kunci = `${ulp.kode} ${versi}`;
  const bundel = dibuat.get(kunci) ?? buatBundel(ulp, versi);
  dibuat.set(kunci, bundel);
  return bundel;
}

async function buatBundel({ ulp, pusat: [utara, timur] }: Ulp, versi: number): Promise<Buffer> {
  const isi: Record<string, Uint8Array> = { 'meta.json': Buffer.from(JSON.stringify({ ulp, versi })) };
  const [barat, atas] = tempatDari([utara + JANGKAUAN[0], timur - JANGKAUAN[1]]);
  const [kanan, bawah] = tempatDari([utara - JANGKAUAN[0], timur + JANGKAUAN[1]]);
  for (let z = ZOOM_MIN; z <= ZOOM_MAX; z++) {
    for (let x = Math.floor(barat * 2 ** z); x <= kanan * 2 ** z; x++) {
      for (let y = Math.floor(atas * 2 ** z); y <= bawah * 2 ** z; y++) {
        isi[`${z}/${x}/${y}.png`] = await gambarTile([z, x, y], 'jalan');
        await setImmediate(); // Lets other requests be answered between two tiles.
      }
    }
  }
  return Buffer.from(zipSync(isi, { level: 0 }));
}

export const bundelPeta: Feature = [
  records('petaOffline', ({ demo }) => (demo ? { versi: 1 } : null)),

  route('GET /api/offline-map/active', {}, async ({ state, user, incoming }) => {
    const ulp = ulpMilik(user)[0];
    if (!state.petaOffline || !ulp) return { active: null };
    const { versi } = state.petaOffline;
    const isi = await bundelDari(ulp, versi);
    return {
      active: {
        url: `${originOf(incoming)}/api/offline-map/${ulp.kode}/${versi}`,
        sizeBytes: isi.length,
        contentHash: createHash('sha256').update(isi).digest('hex'),
        label: `Peta ${ulp.ulp}`,
        up3: ulp.up3,
        ulp: ulp.ulp,
        zoomMin: ZOOM_MIN,
        zoomMax: ZOOM_MAX,
      },
    };
  }),

  // A download straight into a file sends only the token.
  route('GET /api/offline-map/:kode/:versi', { headers: [] }, async ({ params }) => {
    const ulp = found(
      DAFTAR_ULP.find(({ kode }) => kode === params.kode),
      'Bundle peta',
    );
    return new Reply(200, { 'content-type': 'application/zip' }, await bundelDari(ulp, Number(params.versi)));
  }),
];
