import Pointer from 'lucide-react-native/icons/pointer';
import { useState } from 'react';

import { TapToOcrModal } from '@/components/camera/TapToOcrModal';
import { pakaiBacaan } from '@/components/form/titik/aturan';
import { fotoSebelum } from '@/components/laporan/form/isian-vegetasi';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { useLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { logOcrTelemetry } from '@/shared/ocr/telemetry';
import type { OcrCoordinateResult } from '@/shared/ocr/types';
import { Tombol } from '@/shared/ui/Tombol';

import { type IsianEksekusi } from '../form/isian';
import { MODUL_TELEMETRI } from '../form/telemetri';

/** Lets the officer point at the coordinates on the before photo, where the reader doesn't find them by itself. */
export function KetukStempel({ form, lokasi }: { form: Form<IsianEksekusi>; lokasi: PenampungLokasi }) {
  const foto = useValue(form, fotoSebelum);
  const [terbuka, setTerbuka] = useState(false);
  const posisi = useLokasi(lokasi, terbuka);
  if (!foto || foto.stage === 'waiting') return null;

  const gambar = foto.utuh ?? foto;
  function pakai(bacaan: OcrCoordinateResult): void {
    const { score, confidence } = bacaan;
    form.change(pakaiBacaan(bacaan, `Koordinat via tap-to-OCR (skor ${score}) — verifikasi sebelum submit`));
    logOcrTelemetry({
      event: 'ocr_failed_tap_success',
      finalSource: 'OCR',
      ocrScore: score,
      ocrConfidence: confidence,
      module: MODUL_TELEMETRI,
    });
  }

  return (
    <>
      <Tombol
        label="Tunjuk koordinat di foto"
        Icon={Pointer}
        rupa="polos"
        ukuran="kecil"
        onPress={() => setTerbuka(true)}
      />
      <TapToOcrModal
        visible={terbuka}
        imageUri={gambar.uri}
        imageWidth={gambar.width}
        imageHeight={gambar.height}
        deviceGps={posisi ?? undefined}
        onFound={pakai}
        onClose={() => setTerbuka(false)}
      />
    </>
  );
}
