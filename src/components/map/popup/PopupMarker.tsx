import { useState } from 'react';

import { useWarna } from '@/shared/ui/tema';

import type { MapMarker } from '../jenis';
import { AksiMarker } from './AksiMarker';
import { FotoPopup } from './FotoPopup';
import { barisMarker, statusMarker, TANPA_NAMA } from './isi';
import { KartuPopup } from './KartuPopup';

interface Props {
  marker: MapMarker;
  photoAuthHeaders?: Readonly<Record<string, string>>;
  onMarkerPress?: (id: string) => void;
  onMarkerAction?: (id: string, kind: string) => void;
  onMarkerPhotoTap?: (id: string) => void;
  onTutup: () => void;
  onUkur: (tinggi: number) => void;
  /** How high the popup may be to be seen whole. */
  ruang: () => number;
}

export function PopupMarker({ marker, photoAuthHeaders, onTutup, onUkur, ruang, ...kabar }: Props) {
  const { gelap } = useWarna();
  const [lebih, setLebih] = useState(0);
  const { id, photoUrl } = marker;
  return (
    <KartuPopup
      status={statusMarker(marker, gelap)}
      foto={
        photoUrl && (
          <FotoPopup
            key={photoUrl}
            url={photoUrl}
            headers={photoAuthHeaders}
            badge={marker.photoBadge}
            kurangi={lebih}
            onTap={() => kabar.onMarkerPhotoTap?.(id)}
          />
        )
      }
      judul={marker.title || TANPA_NAMA}
      sub={marker.subtitle}
      info={barisMarker(marker, gelap)}
      onTutup={onTutup}
      onUkur={(tinggi) => {
        // On a small map the photo gives way to the buttons, which would lie behind the bar at the foot of the screen.
        const beda = tinggi - ruang();
        // The phone rounds heights to its pixels. Following that, the photo would change for ever.
        if (Math.abs(beda) >= 1) setLebih((lama) => Math.max(0, lama + beda));
        onUkur(tinggi);
      }}
    >
      <AksiMarker
        marker={marker}
        onDetail={() => kabar.onMarkerPress?.(id)}
        onAksi={(kind) => kabar.onMarkerAction?.(id, kind)}
      />
    </KartuPopup>
  );
}
