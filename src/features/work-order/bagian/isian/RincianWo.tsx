import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import Flag from 'lucide-react-native/icons/flag';
import MessageSquareText from 'lucide-react-native/icons/message-square-text';
import type { ReactNode } from 'react';
import { Keyboard } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { ChipSaran } from '@/components/form/ChipSaran';
import { ChipSelect } from '@/components/form/ChipSelect';
import { DatePicker } from '@/components/form/DatePicker';
import { FormSection } from '@/components/form/FormSection';
import { KolomTeks } from '@/components/form/KolomTeks';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import type { Form } from '@/shared/form/form';
import { useField, useFormState } from '@/shared/form/use-form';
import { tambahHari } from '@/shared/util/hari-teks';
import { potongTeks } from '@/shared/util/teks';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import { alihSaranCatatan, saranAdaDiCatatan } from '../../buat/catatan';
import type { IsianWo } from '../../buat/isian';
import { PRIORITAS_WO } from '../../buat/tetapan';
import { useSaranCatatan } from '../../buat/use-saran-catatan';
import { LABEL_PRIORITAS_WO } from '../../status';

const PANJANG_CATATAN = 4000;

const useTerkunci = (form: Form<IsianWo>) => useFormState(form, ({ status }) => status !== 'filling');

const TANPA_SARAN: readonly string[] = [];

/** What the officers are told. Suggestions go into the text and out of it again with a tap. */
export function CatatanWo({ form, saran = TANPA_SARAN }: { form: Form<IsianWo>; saran?: readonly string[] }) {
  const pilihan = useSaranCatatan(saran);
  const [catatan, setCatatan] = useField(form, 'catatan');
  const terkunci = useTerkunci(form);
  return (
    <FormSection
      Icon={MessageSquareText}
      title="Catatan untuk Pelaksana"
      required
      description="Apa yang perlu dilihat atau dikerjakan."
    >
      {!terkunci && (
        <ChipSaran
          judul="Saran — ketuk untuk memasukkan"
          pilihan={pilihan.map((satu) => ({ key: satu, label: satu }))}
          terpilih={(satu) => saranAdaDiCatatan(catatan, satu)}
          onPilih={(satu) => setCatatan(potongTeks(alihSaranCatatan(form.read().catatan, satu), PANJANG_CATATAN))}
        />
      )}
      <KolomTeks
        aria-label="Catatan untuk Pelaksana"
        value={catatan}
        onChangeText={setCatatan}
        editable={!terkunci}
        numberOfLines={3}
        maxLength={PANJANG_CATATAN}
        placeholder="Mis. trafo berdengung, cek sambungan PHB-TR jurusan B…"
      />
    </FormSection>
  );
}

const PILIHAN_TENGGAT = { Tanpa: null, Besok: 1, '3 hari': 3, '7 hari': 7 } as const;
type PilihanTenggat = keyof typeof PILIHAN_TENGGAT;
const SEMUA_TENGGAT = Object.keys(PILIHAN_TENGGAT) as PilihanTenggat[];

/** By when the work should be done. */
export function TenggatWo({ form }: { form: Form<IsianWo> }) {
  const [tenggat, setTenggat] = useField(form, 'tenggat');
  const terkunci = useTerkunci(form);
  const hariIni = useHariIniWita();
  const hariDari = (pilihan: PilihanTenggat) => {
    const lagi = PILIHAN_TENGGAT[pilihan];
    return lagi === null ? '' : tambahHari(hariIni, lagi);
  };
  return (
    <FormSection Icon={CalendarClock} title="Tenggat" description="Opsional. Lewat tenggat = tampil Terlambat.">
      <ChipSelect
        options={SEMUA_TENGGAT}
        fullWidth
        disabled={terkunci}
        value={SEMUA_TENGGAT.find((satu) => hariDari(satu) === tenggat) ?? null}
        onChange={(pilihan) => {
          Keyboard.dismiss();
          setTenggat(hariDari(pilihan));
        }}
      />
      <DatePicker
        label="Tenggat"
        value={tenggat}
        onChange={setTenggat}
        placeholder="Atau pilih tanggal"
        minDate="sekarang"
        disabled={terkunci}
      />
    </FormSection>
  );
}

interface PrioritasWoProps {
  form: Form<IsianWo>;
  judul?: string;
  /** A further row, such as the reason. */
  children?: ReactNode;
}

export function PrioritasWo({ form, judul = 'Prioritas', children }: PrioritasWoProps) {
  const [prioritas, setPrioritas] = useField(form, 'prioritas');
  const terkunci = useTerkunci(form);
  return (
    <FormSection Icon={Flag} title={judul}>
      <WilayahPickerGroup>
        <BarisPilihan
          label="Prioritas"
          options={PRIORITAS_WO}
          renderLabel={(satu) => LABEL_PRIORITAS_WO[satu]}
          value={prioritas}
          disabled={terkunci}
          onChange={(satu) => {
            Keyboard.dismiss();
            setPrioritas(satu);
          }}
        />
        {children}
      </WilayahPickerGroup>
    </FormSection>
  );
}
