import ChevronRight from 'lucide-react-native/icons/chevron-right';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil } from '@/components/daftar/Baris';
import { KartuBaris } from '@/components/dasbor/KartuBaris';
import { useWarna } from '@/shared/ui/tema';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { diPenyulang } from '../../aturan/rincian';
import type { RingkasanSesi } from '../../rekaman-server';
import { Kosong } from './Kosong';

interface TabPatroliProps {
  sesi: readonly RingkasanSesi[];
  /** The patrols couldn't be read. */
  gagal: boolean;
  onBuka: (id: string) => void;
}

/** The patrols that walked a feeder. */
export function TabPatroli({ sesi, gagal, onBuka }: TabPatroliProps) {
  const { pudar } = useWarna();
  if (sesi.length === 0) {
    return gagal ? (
      <Kosong judul="Riwayat gagal dimuat" keterangan="Tarik ke bawah untuk mencoba lagi." />
    ) : (
      <Kosong
        judul="Belum ada patroli"
        keterangan="Tidak ada patroli yang menyusuri penyulang ini di periode terpilih."
      />
    );
  }
  return (
    <KartuBaris rows={sesi} kunci={({ id }) => id}>
      {(satu) => {
        const { hasil, temuan } = diPenyulang(satu);
        return (
          <KerangkaBaris onPress={() => onBuka(satu.id)}>
            <LajurBaris kanan={<ChevronRight size={16} color={pudar} />}>
              <JudulBaris>{formatTanggalLengkap(satu.tanggalInspeksi)}</JudulBaris>
              <TeksBaris>
                {gabungTeks(' · ', [namaRapi(satu.createdByName), `${hasil} titik`, temuan > 0 && `${temuan} temuan`])}
              </TeksBaris>
              <TeksKecil>{`${satu.idLaporan ?? ''}${satu.tier === 2 ? ' · Tier 2' : ''}`}</TeksKecil>
            </LajurBaris>
          </KerangkaBaris>
        );
      }}
    </KartuBaris>
  );
}
