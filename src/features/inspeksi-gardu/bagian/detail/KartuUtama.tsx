import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { diLokasi } from '../../aturan/laporan';
import { FOTO_MASIH_DIKIRIM } from '../../form/use-koreksi';
import type { DetailLaporanGardu, LaporanLengkap } from '../../rekaman';
import { selRincian, type KeadaanDetail } from '../../rincian';
import { WARNA_STATUS, WARNA_SUSULAN } from '../../warna';

export function KartuDibatalkan({ laporan, keadaan }: { laporan: LaporanLengkap; keadaan: KeadaanDetail }) {
  // Officers seldom end their reason with a full stop.
  const diketik = laporan.alasanBatal?.trim().replace(/[^.!?]$/, '$&.');
  const alasan = diketik ?? (keadaan.menunggu === 'batal' ? 'Pembatalan menunggu terkirim.' : 'Tanpa keterangan.');
  return (
    <KartuDetail judul="Laporan dibatalkan">
      <Text variant="isi">{`${alasan} Laporan ini tidak dihitung di rekap.`}</Text>
    </KartuDetail>
  );
}

interface KartuUtamaProps {
  detail: DetailLaporanGardu;
  keadaan: KeadaanDetail;
  fotoDikirim: boolean;
  /** The record comes from the phone's copy. */
  dariSalinan: boolean;
}

/** The substation, what was recorded, and how far it is on its way. */
export function KartuUtama({ detail, keadaan, fotoDikirim, dariSalinan }: KartuUtamaProps) {
  const { laporan } = detail;
  const { merah } = useWarna();
  const { menunggu, ditolak, pending } = keadaan;
  return (
    <KartuDetail>
      <View style={gaya.kepala}>
        <Text variant="judul">
          {`Gardu ${laporan.kodeGardu}`}
          {laporan.namaGardu ? (
            <Text variant="isi" warna="sekunder" style={gaya.biasa}>
              {`  ${laporan.namaGardu}`}
            </Text>
          ) : null}
        </Text>
        <Text variant="isi" warna="sekunder">
          {gabungTeks(' · ', [laporan.penyulang, laporan.ulp]) || '—'}
        </Text>
        <LaporanIdLabel idLaporan={laporan.idLaporan} pending={pending} style={gaya.nomor} />
      </View>
      <GarisDetail />
      <KisiData>
        {selRincian(detail).map((sel) => (
          <SelData key={sel.label} {...sel} />
        ))}
      </KisiData>
      {laporan.buktiHadir &&
        (diLokasi(laporan.buktiHadir) ? (
          <BarisKabar warna={WARNA_STATUS.BAIK}>Bukti hadir: di lokasi gardu.</BarisKabar>
        ) : (
          <BarisKabar>Laporan susulan — tetap dihitung penuh, hanya diberi label.</BarisKabar>
        ))}
      {menunggu && (
        <BarisKabar>
          {menunggu === 'simpan'
            ? 'Menunggu terkirim — kode laporan & bukti hadir muncul sesudah sampai server.'
            : 'Perubahan menunggu terkirim.'}
        </BarisKabar>
      )}
      {ditolak && (
        <BarisKabar warna={merah[700]}>
          {`${ditolak.pesan || 'Ditolak server'} — lihat Status Sinkronisasi untuk mengulang atau menghapus kiriman ini.`}
        </BarisKabar>
      )}
      {keadaan.bisaKoreksi && fotoDikirim && <BarisKabar>{FOTO_MASIH_DIKIRIM}</BarisKabar>}
      {dariSalinan && <BarisKabar>Salinan tersimpan di HP — bisa belum memuat perubahan terbaru.</BarisKabar>}
    </KartuDetail>
  );
}

/** One line about the record's state. */
export function BarisKabar({ warna = WARNA_SUSULAN, children }: { warna?: string; children: string }) {
  const { gelap } = useWarna();
  return (
    <Text variant="label" aria-live="polite" style={{ color: teksBerwarnaTema(warna, gelap) }}>
      {children}
    </Text>
  );
}

const gaya = StyleSheet.create({
  kepala: { gap: 2 },
  biasa: { fontWeight: '400' },
  nomor: { fontSize: fontSize.base, lineHeight: 18 },
});
