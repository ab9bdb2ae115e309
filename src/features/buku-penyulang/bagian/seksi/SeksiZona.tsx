/*
 * Lists the zones of a feeder, one row each, with their network, work, findings and outages, and
 * closes with a note on where the figures come from. barisZona builds a row and makes it tappable
 * only if the caller passed a way to narrow the book.
 */
import { formatDurasi } from '@/features/gangguan/aturan/dasar';
import { Text } from '@/shared/ui/Text';
import { fmtAngka } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import { fmtKm, labelPeriodeData, namaZona } from '../../format';
import type { BukuPenyulang } from '../../rekaman';
import { DaftarPadat, type IsiBarisPadat } from '../Padat';

const n = fmtAngka;

interface SeksiZonaProps {
  buku: BukuPenyulang;
  /** Narrows the book to a zone. Is left out while it is about one. */
  onPilihZona?: (zona: string) => void;
}

/**
 * A null figure is unknown and its part is left out, while a 0 is shown: no ROW reports still
 * reads "ROW 0 lap". The duration is dropped for both null and 0. A blank zone can't be tapped, as
 * there is no name to narrow by. The name is handed on trimmed and in capitals, so " zona 2"
 * becomes "ZONA 2", but the key is the raw one.
 */
function barisZona(satu: BukuPenyulang['perZona'][number], onPilihZona: SeksiZonaProps['onPilihZona']): IsiBarisPadat {
  const { zona, segmenTerpetakan, laporanRow, segmenDiinspeksi, gangguan, menitPadam } = satu;
  return {
    key: zona,
    judul: namaZona(zona),
    keterangan: gabungTeks(' · ', [
      `${n(satu.segmen)} segmen`,
      segmenTerpetakan > 0 && `${n(segmenTerpetakan)} bergaris · ${fmtKm(satu.panjangMeter)}`,
      laporanRow !== null && `ROW ${n(laporanRow)} lap · ${n(satu.pohonRow ?? 0)} pohon`,
      `temuan ${n(satu.temuanTerbuka)}`,
      segmenDiinspeksi !== null && `diinspeksi ${n(segmenDiinspeksi)} seg`,
    ]),
    kanan: gangguan === null ? undefined : `${n(gangguan)} ggn`,
    kananBawah: menitPadam ? formatDurasi(menitPadam) : undefined,
    onPress: onPilihZona && zona.trim() ? () => onPilihZona(zona.trim().toUpperCase()) : undefined,
  };
}

/**
 * The rows keep the order of the book; nothing is ranked here.
 */
export function SeksiZona({ buku, onPilihZona }: SeksiZonaProps) {
  return (
    <>
      <DaftarPadat
        judul="Per zona"
        keterangan="periode; temuan = yang masih terbuka"
        baris={buku.perZona.map((satu) => barisZona(satu, onPilihZona))}
        kosong="Master penyulang ini belum punya zona."
      />
      <Text variant="keterangan">
        {`Sumber: data DORIRUR, Penyulang ${namaRapi(buku.penyulang.nama)}, ${labelPeriodeData(buku)}. Gangguan dianalisa per zona — kejadian dari sheet UP3 umumnya tanpa segmen dan koordinat. Angka lain dari modulnya masing-masing, dalam batas wilayah dan peran akun Anda.`}
      </Text>
    </>
  );
}
