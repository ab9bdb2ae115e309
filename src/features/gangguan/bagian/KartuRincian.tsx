import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { Text } from '@/shared/ui/Text';
import { formatDateTime } from '@/shared/util/wita';

import { FASA_ARUS_GANGGUAN, formatArus, formatDurasi, menitPadam, namaLokasi } from '../aturan/dasar';
import { pencatatanDitolak } from '../aturan/hak';
import type { BarisGangguan } from '../rekaman';
import { ChipKategori, LencanaKirim } from './KartuGangguan';

const SUMBER = { HP: 'Aplikasi HP', WEB: 'Web', SPREADSHEET: 'Spreadsheet' } as const;

interface KartuKejadianProps {
  baris: BarisGangguan;
  /** It comes from the phone's copy. */
  dariSalinan: boolean;
}

/** What happened, where, and how far the record is on its way. */
export function KartuKejadian({ baris, dariSalinan }: KartuKejadianProps) {
  const padam = menitPadam(baris);
  const ditolak = pencatatanDitolak(baris);
  return (
    <KartuDetail>
      <Text variant="subjudul">{namaLokasi(baris) || '—'}</Text>
      <ChipKategori kode={baris.kategoriKode} nama={baris.kategoriNama} />
      {baris.lokal && !ditolak && <LaporanIdLabel pending />}
      <LencanaKirim kirim={baris.kirim} />
      {baris.kirim?.pesan && !ditolak ? (
        <Text variant="keterangan" warna="bahaya">
          {baris.kirim.pesan}
        </Text>
      ) : null}
      <GarisDetail />
      <KisiData>
        <SelData label="Waktu kejadian (WITA)" nilai={formatDateTime(baris.waktuKejadian)} />
        <SelData label="Menyala lagi (WITA)" nilai={formatDateTime(baris.waktuNyala)} />
        <SelData label="Lama padam" nilai={padam === null ? null : formatDurasi(padam)} />
        <SelData label="Cuaca" nilai={baris.cuaca} />
        <SelData label="UP3" nilai={baris.up3} />
        <SelData label="ULP" nilai={baris.ulp} />
        <SelData label="Sumber data" nilai={SUMBER[baris.sumber]} />
        <SelData label="Dicatat oleh" nilai={baris.createdByName} />
        <SelData label="Rincian sebab" nilai={baris.rincianSebab} penuh />
        <SelData label="Deskripsi" nilai={baris.deskripsi} penuh />
      </KisiData>
      {baris.sheetHilangAt && <Text variant="keterangan">Kejadian ini sudah tidak ada di spreadsheet.</Text>}
      {dariSalinan && <Text variant="keterangan">Salinan tersimpan di HP — bisa belum memuat perubahan terbaru.</Text>}
    </KartuDetail>
  );
}

/** What the relays have measured. */
export function KartuTeknis({ baris }: { baris: BarisGangguan }) {
  return (
    <KartuDetail judul="Indikasi & arus gangguan">
      <Text variant="isi">{baris.indikasi.join(' · ') || 'Indikasi relay belum diisi.'}</Text>
      <KisiData>
        {FASA_ARUS_GANGGUAN.map((fasa) => (
          <SelData key={fasa} label={`Fasa ${fasa}`} nilai={formatArus(baris[`arus${fasa}`])} />
        ))}
      </KisiData>
    </KartuDetail>
  );
}
