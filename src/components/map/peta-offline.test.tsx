import { files } from '@/platform/files';
import { testMap } from '@/platform/map/index.node';
import { setLocalMeta } from '@/shared/map/offline/bundel';
import { OFFLINE_TILES_DIR } from '@/shared/map/offline/tile-lokal';
import { untilDrawn } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { OSMMap } from './OSMMap';
import { PetaNative } from './PetaNative';

test('every map shows the offline map, also one that nobody has told of it', async () => {
  await files.writeText(`${OFFLINE_TILES_DIR}5/1/1.png`, 'x');
  const meta = { url: '', sizeBytes: 1, contentHash: 'a', label: 'Kota', up3: '', ulp: 'Kota', zoomMin: 5, zoomMax: 5 };
  await setLocalMeta({ ...meta, localDir: OFFLINE_TILES_DIR, downloadedAt: 0 });

  const tergambar = () => 'osm-offline' in testMap.drawn().mapStyle.sources;
  renderPiece(<OSMMap markers={[]} />);
  await untilDrawn(tergambar);
  renderPiece(<PetaNative mapType="standard" batasAwal={[115, -9, 116, -8]} />);
  await untilDrawn(tergambar);
});
