import { MapAnnotation } from '@/platform/map';
import type { LngLat } from '@/platform/map/types';

import { DenyutTerpilih } from './denyut';
import type { MapLine, MapMarker } from './jenis';
import { PopupGaris } from './popup/PopupGaris';
import { PopupMarker } from './popup/PopupMarker';
import { SetelahDiam } from './popup/SentuhPopup';
import type { OSMMapProps } from './props';
import type { Pilihan } from './use-pilihan';
import { WARNA_MARKER, warnaAman } from './warna';

const OFFSET_POPUP_GARIS = -4;

const letakMarker = ({ longitude, latitude }: MapMarker): LngLat => [longitude, latitude];

export interface PopupTerukur {
  at: LngLat;
  offsetY: number;
  tinggi: number;
}

type KabarPopup = Pick<
  OSMMapProps,
  'photoAuthHeaders' | 'onMarkerPress' | 'onMarkerAction' | 'onMarkerPhotoTap' | 'onLinePress'
>;

interface AnotasiProps extends KabarPopup {
  pilihan: Pilihan;
  garis: ReadonlyMap<string, MapLine>;
  /** Is called each time the open popup has been laid out. */
  onPopupTerukur: (popup: PopupTerukur) => void;
  /** How high a popup may be to be seen whole. */
  ruangPopup: () => number;
  petaDiam: (ms: number) => Promise<void>;
}

/** The views that stand on the map: the pulse of the selected marker, and the popup. */
export function Anotasi({ pilihan, garis, onPopupTerukur, ruangPopup, petaDiam, ...kabar }: AnotasiProps) {
  const { markerTerpilih, popupMarker, popupGaris, nomor, tutupPopup } = pilihan;
  const lineTerbuka = popupGaris && garis.get(popupGaris.id);
  return (
    <>
      {markerTerpilih && (
        <MapAnnotation at={letakMarker(markerTerpilih)} anchor="center" passThrough>
          <DenyutTerpilih warna={warnaAman(markerTerpilih.color) ?? WARNA_MARKER} />
        </MapAnnotation>
      )}
      {markerTerpilih && popupMarker && (
        <MapAnnotation key={`p${nomor}`} at={letakMarker(markerTerpilih)} anchor="bottom" offsetY={popupMarker.offsetY}>
          <SetelahDiam petaDiam={petaDiam}>
            <PopupMarker
              {...kabar}
              marker={markerTerpilih}
              ruang={ruangPopup}
              onTutup={tutupPopup}
              onUkur={(tinggi) =>
                onPopupTerukur({ at: letakMarker(markerTerpilih), offsetY: popupMarker.offsetY, tinggi })
              }
            />
          </SetelahDiam>
        </MapAnnotation>
      )}
      {lineTerbuka && (
        <MapAnnotation key={`g${nomor}`} at={popupGaris.lngLat} anchor="bottom" offsetY={OFFSET_POPUP_GARIS}>
          <SetelahDiam petaDiam={petaDiam}>
            <PopupGaris
              garis={lineTerbuka}
              onLinePress={kabar.onLinePress}
              onTutup={tutupPopup}
              onUkur={(tinggi) => onPopupTerukur({ at: popupGaris.lngLat, offsetY: OFFSET_POPUP_GARIS, tinggi })}
            />
          </SetelahDiam>
        </MapAnnotation>
      )}
    </>
  );
}
