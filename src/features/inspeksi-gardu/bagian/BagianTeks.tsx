import CalendarDays from 'lucide-react-native/icons/calendar-days';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import Pencil from 'lucide-react-native/icons/pencil';

import { DatePicker } from '@/components/form/DatePicker';
import { FormSection } from '@/components/form/FormSection';
import { KolomTeks } from '@/components/form/KolomTeks';
import { useMulaiHariIni } from '@/components/laporan/form/use-mulai-hari-ini';
import type { Form } from '@/shared/form/form';
import { useField, useValue } from '@/shared/form/use-form';
import { potongTeks } from '@/shared/util/teks';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import type { IsianInspeksi } from '../form/isian';
import { hakKoreksi } from '../form/periksa';

const MAKS_HURUF_CATATAN = 2000;
const MAKS_HURUF_ALASAN = 1000;

type BagianProps = { form: Form<IsianInspeksi> };

export function BagianTanggalInspeksi({ form }: BagianProps) {
  const [tanggal, ubah] = useField(form, 'tanggalInspeksi');
  const hariIni = useMulaiHariIni(form, 'tanggalInspeksi');
  return (
    <FormSection
      Icon={CalendarDays}
      title="Tanggal inspeksi"
      required
      description={
        tanggal < hariIni
          ? 'Laporan susulan — tanpa bukti hadir.'
          : 'Bawaan hari ini (WITA). Petugas = akun yang menyimpan.'
      }
    >
      <DatePicker value={tanggal} onChange={ubah} maxDate="sekarang" />
    </FormSection>
  );
}

export function BagianCatatanInspeksi({ form }: BagianProps) {
  const [catatan, ubah] = useField(form, 'catatan');
  const tertutup = useValue(form, ({ koreksi }) => koreksi?.laporan.isiTertutup);
  if (tertutup) return null;
  return (
    <FormSection Icon={ClipboardList} title="Catatan" description="Opsional">
      <KolomTeks
        aria-label="Catatan"
        multiline
        numberOfLines={3}
        placeholder="Catatan tambahan untuk laporan ini"
        value={catatan}
        onChangeText={(teks) => ubah(potongTeks(teks, MAKS_HURUF_CATATAN))}
      />
    </FormSection>
  );
}

/** The reason of a correction. A new inspection needs none. */
export function BagianAlasan({ form }: BagianProps) {
  const [alasan, ubah] = useField(form, 'alasan');
  const hariIni = useHariIniWita();
  const wajib = useValue(form, ({ koreksi }) => koreksi && hakKoreksi(koreksi, hariIni).wajibAlasan);
  if (wajib === null) return null;
  return (
    <FormSection
      Icon={Pencil}
      title="Alasan koreksi"
      required={wajib}
      description={
        wajib
          ? 'Wajib — laporan petugas lain, atau sudah lewat hari simpannya.'
          : 'Opsional — tercatat di riwayat laporan.'
      }
    >
      <KolomTeks
        aria-label="Alasan koreksi"
        multiline
        numberOfLines={2}
        placeholder="Alasan koreksi"
        value={alasan}
        onChangeText={(teks) => ubah(potongTeks(teks, MAKS_HURUF_ALASAN))}
      />
    </FormSection>
  );
}
