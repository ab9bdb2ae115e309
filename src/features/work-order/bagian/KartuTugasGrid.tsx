import { router } from 'expo-router';
import { memo } from 'react';

import { TeksStatus } from '@/components/daftar/Baris';
import { KartuGrid } from '@/components/daftar/KartuGrid';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { gabungTeks } from '@/shared/util/teks';

import { formatTenggat } from '../teks';
import type { ItemTugas } from '../tugas/item';
import { ruteDetailTugas, urlFotoMini } from '../tugas/rute';
import { labelStatusTampil } from '../tugas/status';
import { jenisPendekTugas, judulKartuTugas, labelPrioritasTugas } from '../tugas/teks';
import { WARNA_TERLAMBAT, warnaStatusTampil } from '../warna';

/** A task as a tile with a large photo. */
export const KartuTugasGrid = memo(function KartuTugasGrid({ tugas }: { tugas: ItemTugas }) {
  const { statusTampil, terlambat, tenggat } = tugas;
  return (
    <KartuGrid
      uri={urlFotoMini(tugas, PHOTO_WIDTH.TILE)}
      judul={judulKartuTugas(tugas)}
      keterangan={gabungTeks(' · ', [labelPrioritasTugas(tugas), jenisPendekTugas(tugas)])}
      jam={terlambat ? '' : (formatTenggat(tenggat) ?? '')}
      status={
        <>
          <TeksStatus label={labelStatusTampil(statusTampil)} warna={warnaStatusTampil(statusTampil).fg} />
          {terlambat && <TeksStatus label="Terlambat" warna={WARNA_TERLAMBAT} />}
        </>
      }
      onPress={() => router.push(ruteDetailTugas(tugas))}
    />
  );
});
