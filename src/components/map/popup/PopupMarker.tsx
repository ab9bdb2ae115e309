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
}

export function PopupMarker({ marker, photoAuthHeaders, onTutup, onUkur, ...kabar }: Props) {
  const { gelap } = useWarna();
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
            onTap={() => kabar.onMarkerPhotoTap?.(id)}
          />
        )
      }
      judul={marker.title || TANPA_NAMA}
      sub={marker.subtitle}
      info={barisMarker(marker, gelap)}
      onTutup={onTutup}
      onUkur={onUkur}
    >
      <AksiMarker
        marker={marker}
        onDetail={() => kabar.onMarkerPress?.(id)}
        onAksi={(kind) => kabar.onMarkerAction?.(id, kind)}
      />
    </KartuPopup>
  );
}
