import { router } from 'expo-router';
import { useState } from 'react';

import { useGarduDetail } from '@/features/gardu/data/kueri';
import { useGarduDetailPS } from '@/features/gardu/data/replika';
import { resolveAsetGarduFotoUrl } from '@/features/gardu/foto';
import type { LocalGardu } from '@/features/gardu/rekaman';
import { useTanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { goBack } from '@/shared/ui/header/go-back';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';

import { asetToForm, fotoStateFromLocalGardu } from '../aturan/model';
import { TANPA_KODE } from '../aturan/rekap';
import { AsetGarduRequestForm } from '../bagian/form/AsetGarduRequestForm';
import { RAGAM_PENGAJUAN } from '../ragam';
import { tutupForm } from './FormPengajuanScreen';

/**
 * The substation with its photos, of which the phone may know none. On a weak signal the server isn't waited for long: photos that
 * the form doesn't know stay in the register all the same.
 */
function useGarduUntukForm(id: string): { gardu: LocalGardu | null; memuat: boolean } {
  const replika = useGarduDetailPS(id);
  const lokal = useGarduDetail(id);
  const lamaDitunggu = useTanpaJawaban(lokal, [id]);
  const { data } = replika;
  const cukup = data ? data.eviden.length > 0 || lamaDitunggu : lokal.isPaused;
  const memuat = replika.isLoading || (lokal.isLoading && !cukup);
  if (!data) return { gardu: lokal.data ?? null, memuat };
  return { gardu: data.eviden.length > 0 || !lokal.data ? data : { ...data, eviden: lokal.data.eviden }, memuat };
}

/** The form for a change, filled with what the register has of the substation. */
export function UpdateFormFromPicker({ garduId }: { garduId: string }) {
  const terbaca = useGarduUntukForm(garduId);
  // Once the form is open it stays, also when the register is fetched anew behind it.
  const [dibuka, setDibuka] = useState<LocalGardu | null>(null);
  if (!dibuka && !terbaca.memuat && terbaca.gardu) setDibuka(terbaca.gardu);
  const { gardu, memuat } = dibuka ? { gardu: dibuka, memuat: false } : terbaca;
  const { daftar } = RAGAM_PENGAJUAN.update;
  if (memuat || !gardu) {
    return (
      <>
        <JudulLayar judul="Update" />
        {memuat ? (
          <KeadaanMemuat pesan="Memuat data aset..." />
        ) : (
          <KeadaanGagal pesan="Gardu ini belum ada di HP. Sambungkan internet, lalu pilih lagi dari daftar." />
        )}
      </>
    );
  }
  const kode = gardu.kodeGardu || TANPA_KODE;
  return (
    <>
      <JudulLayar judul={`Update ${kode}`} />
      <AsetGarduRequestForm
        mode="update"
        targetAsetGarduId={gardu.id}
        initialForm={asetToForm(gardu)}
        initialFoto={fotoStateFromLocalGardu(gardu)}
        resolveExistingUrl={(url, jenis, index) =>
          resolveAsetGarduFotoUrl({ asetGarduId: gardu.id, jenis, url, index, version: String(gardu.lastSyncAt || '') })
        }
        onCancel={() => goBack(daftar)}
        // Past the picker, which lies in between.
        onDone={tutupForm(
          `Pengajuan update gardu ${kode} sudah dibuat.`,
          () => router.dismissTo(daftar),
          'Pengajuan tersimpan',
        )}
      />
    </>
  );
}
