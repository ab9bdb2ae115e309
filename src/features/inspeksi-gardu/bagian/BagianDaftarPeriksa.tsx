import Lock from 'lucide-react-native/icons/lock';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import type { InfoAmbang } from '@/features/inspeksi-rutin/data/ambang';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { Text } from '@/shared/ui/Text';

import { laporanLama, type IsianInspeksi } from '../form/isian';
import { kunciDaftar, type KunciDaftar } from '../form/periksa';
import { KartuDaftarPeriksa } from './KartuDaftarPeriksa';

const TERKUNCI: Readonly<Record<KunciDaftar, string>> = {
  tertutup:
    'Isi laporan ini tertutup untuk akun Anda — daftar periksa, foto, dan catatan tidak bisa dikoreksi. Tanggal dan gardu tetap bisa dikoreksi.',
  temuan:
    'Laporan lama tanpa daftar periksa dan sudah punya temuan — daftar periksa tidak bisa ditambahkan. Tindak lanjuti temuannya di Temuan Gardu. Tanggal, gardu, dan catatan tetap bisa dikoreksi.',
  ukur: 'Laporan lama berpengukuran — daftar periksa tidak bisa ditambahkan. Angka & foto alat lamanya tetap. Tanggal, gardu, dan catatan tetap bisa dikoreksi.',
};

interface BagianDaftarPeriksaProps {
  form: Form<IsianInspeksi>;
  sumberAmbang: InfoAmbang['sumber'];
  /** The chosen substation stands in a building. */
  beton: boolean;
}

/** The checklist, or why that of a stored record can't be changed. Before a substation is chosen there is none. */
export function BagianDaftarPeriksa({ form, sumberAmbang, beton }: BagianDaftarPeriksaProps) {
  const { kodeGardu, kunci, lama } = useValue(form, (isian) => ({
    kodeGardu: isian.gardu?.kodeGardu,
    kunci: kunciDaftar(isian),
    lama: laporanLama(isian),
  }));
  if (kodeGardu === undefined) return null;
  if (kunci) {
    return (
      <FormSection Icon={Lock} title="Daftar periksa">
        <Text variant="isi" warna="sekunder">
          {TERKUNCI[kunci]}
        </Text>
      </FormSection>
    );
  }
  return (
    <>
      {lama && (
        <Keterangan>
          Laporan lama tanpa daftar periksa — centang komponen bila ingin mengisinya (opsional; sekali dicentang,
          komponen tanpa centang tercatat “Tidak ada”).
        </Keterangan>
      )}
      <KartuDaftarPeriksa
        form={form}
        catatanAmbang={sumberAmbang === 'server' ? null : 'ambang salinan HP — tingkat final dihitung server'}
        saran={
          beton
            ? `Gardu ${kodeGardu} berjenis beton — FCO disarankan tanpa centang (tidak ada); centang bila ternyata ada.`
            : null
        }
      />
    </>
  );
}
