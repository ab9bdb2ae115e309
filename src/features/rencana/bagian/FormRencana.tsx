import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { ChipSaran } from '@/components/form/ChipSaran';
import { DatePicker } from '@/components/form/DatePicker';
import { FormField } from '@/components/form/FormSection';
import { KabarForm } from '@/components/form/KabarForm';
import { Kolom } from '@/components/form/Kolom';
import { KolomTeks } from '@/components/form/KolomTeks';
import { PickerModal } from '@/components/form/PickerModal';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { useTanyaKeluar } from '@/components/form/use-unsaved-guard';
import { useHoldPage } from '@/platform/page-leave';
import { wholeDraft } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';
import { beginSave, type Form } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { useFilledForm, useFormState, useValue } from '@/shared/form/use-form';
import { useLeftover, useLeftoverEdit, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { useWilayahCascade } from '@/shared/master/wilayah';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KakiLembar } from '@/shared/ui/sheet/KakiLembar';
import { KepalaIsian } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { barisUnit } from '@/shared/wilayah/segmen';

import { adalahRow, denganMulai, labelPadam, rapikanNama, STATUS_PADAM } from '../aturan';
import { periksaIsian, rapikanIsian, tanpaTersembunyi, type IsiRencana } from '../isian';
import { sudahSampai, type FormulirRencana, type simpanRencana } from '../kirim';
import type { JendelaRencana } from '../rekaman';

const LAINNYA = 'Lainnya…';

/** The form's values, and what has become of its saves so far. */
type IsianRencana = IsiRencana & { formulir: FormulirRencana };

const sudahAda = async ({ formulir, ...isi }: IsianRencana) =>
  (await sudahSampai(formulir, isi)) && 'Rencana terakhir Anda sudah tersimpan.';

/** What has become of its saves is no part of the plan. */
const EDIT_RENCANA: EditShape<IsianRencana> = { compared: ({ formulir: _, ...isi }) => isi, isJoined: true };

interface FormRencanaProps extends Pick<JendelaRencana, 'wilayah' | 'pilihan'> {
  formulir: FormulirRencana;
  onClose: () => void;
  /** Answers whether it has succeeded, or else the form as the next save needs it. */
  onSimpan: (...isian: Parameters<typeof simpanRencana>) => Promise<FormulirRencana | true | undefined>;
}

/** Makes or changes a plan, in a sheet. It doesn't close while it saves, and asks first when input would be lost. */
export function FormRencana(props: FormRencanaProps) {
  const [{ id }] = useState(props.formulir);
  const asal: Opening = id === null ? { kind: 'new' } : { kind: 'edit', id, mode: 'edit' };
  const opening = useLeftoverOpening(asal, 'rencana', {
    hasArrived: (draf) => sudahAda(draf as unknown as IsianRencana),
    onBack: props.onClose,
    inSeries: true,
  });
  return opening && <FormTerbuka {...props} opening={opening} />;
}

function FormTerbuka({
  opening,
  formulir,
  onClose,
  wilayah,
  pilihan,
  onSimpan,
}: FormRencanaProps & { opening: Opening }) {
  const [awal] = useState<IsianRencana>(() => ({ ...formulir.awal, formulir }));
  const form = useFilledForm(opening, () => awal);
  const [draf] = useState(() => wholeDraft(awal, { title: () => '', lasting: (isian) => isian, hasArrived: sudahAda }));
  const jagaDraf = useLeftover(form, 'rencana', draf);
  useLeftoverEdit(form, EDIT_RENCANA);
  const pesan = useValue(form, periksaIsian);
  const baru = useValue(form, (isi) => isi.formulir.id === null);
  const [ditekan, setDitekan] = useState(false);
  const menyimpan = useFormState(form, ({ status }) => status === 'saving');
  const tanyaKeluar = useTanyaKeluar();
  function tutup(): void {
    const { status, changes } = form.getState();
    if (status === 'saving') return;
    if (changes > 0) tanyaKeluar(onClose);
    else onClose();
  }
  useHoldPage(
    useFormState(form, ({ changes }) => changes > 0),
    tutup,
  );
  async function simpan(): Promise<void> {
    setDitekan(true);
    const { formulir: terakhir, ...isi } = form.read();
    if (periksaIsian(isi) || !beginSave(form)) return;
    const hasil = await onSimpan(terakhir, rapikanIsian(tanpaTersembunyi(isi, terakhir.awal)), (formulir) => {
      form.fill({ formulir });
      return jagaDraf();
    });
    if (hasil === true) {
      form.setState({ status: 'done' });
      return onClose();
    }
    if (hasil) form.fill({ formulir: hasil });
    form.setState({ status: 'filling' });
  }
  return (
    <BottomSheet visible onClose={tutup} maxHeightPct="92%" keyboardAvoidance>
      <KepalaIsian judul={baru ? 'Rencana Baru' : 'Ubah Rencana'} sibuk={menyimpan} onBatal={onClose} />
      <SheetScrollView contentContainerStyle={gaya.isi} keyboardShouldPersistTaps="handled">
        <KabarForm form={form} />
        <Pekerjaan form={form} jenis={pilihan.pekerjaan} />
        <FormField label="Tim" required>
          <Kolom form={form} nama="tim">
            {(tim, ganti) => (
              <>
                <KolomTeks value={tim} onChangeText={ganti} placeholder="Nama tim" aria-label="Tim" />
                <ChipSaran
                  judul="Tim yang terdaftar"
                  pilihan={pilihan.tim
                    .filter((satu) => satu !== tim)
                    .map((satu) => ({ key: satu, label: rapikanNama(satu) }))}
                  onPilih={ganti}
                />
              </>
            )}
          </Kolom>
        </FormField>
        <FormField label="Tanggal mulai" required>
          <Kolom form={form} nama="tanggalMulai">
            {(hari) => (
              <DatePicker
                label="Tanggal mulai"
                value={hari}
                onChange={(mulai) => form.change((isian) => denganMulai(isian, mulai))}
              />
            )}
          </Kolom>
        </FormField>
        <FormField label="Tanggal selesai" required>
          <Kolom form={form} nama="tanggalSelesai">
            {(hari, ganti) => <DatePicker label="Tanggal selesai" value={hari} onChange={ganti} />}
          </Kolom>
        </FormField>
        <Tempat form={form} wilayah={wilayah} />
        <FormField label="Status padam">
          <Kolom form={form} nama="statusPadam">
            {(status, ganti) => (
              <PilihanSegmen
                lebar="100%"
                options={STATUS_PADAM}
                value={status}
                onChange={ganti}
                renderLabel={labelPadam}
                aria-label="Status padam"
              />
            )}
          </Kolom>
        </FormField>
        <FormField label="Keterangan">
          <Kolom form={form} nama="keterangan">
            {(teks, ganti) => <KolomTeks value={teks} onChangeText={ganti} numberOfLines={3} aria-label="Keterangan" />}
          </Kolom>
        </FormField>
      </SheetScrollView>
      <KakiLembar pesan={ditekan ? pesan : null}>
        <Tombol label={menyimpan ? 'Menyimpan...' : 'Simpan'} sibuk={menyimpan} onPress={() => void simpan()} />
      </KakiLembar>
    </BottomSheet>
  );
}

interface BagianProps {
  form: Form<IsianRencana>;
}

function Pekerjaan({ form, jenis }: BagianProps & { jenis: readonly string[] }) {
  const pekerjaan = useValue(form, (isi) => isi.pekerjaan);
  const [menulis, setMenulis] = useState(false);
  // A plan whose kind isn't offered starts with its own text.
  const bebas = menulis || (pekerjaan !== '' && !jenis.includes(pekerjaan));
  const label = (kunci: string) => (kunci === LAINNYA ? LAINNYA : rapikanNama(kunci));
  function pilih(dipilih: string): void {
    const kunci = [...jenis, LAINNYA].find((satu) => label(satu) === dipilih) ?? dipilih;
    setMenulis(kunci === LAINNYA);
    form.change({ pekerjaan: kunci === LAINNYA ? '' : kunci });
  }
  return (
    <FormField label="Jenis pekerjaan" required>
      <PickerModal
        variant="field"
        label="Jenis pekerjaan"
        placeholder="Pilih jenis pekerjaan"
        value={bebas ? LAINNYA : pekerjaan && label(pekerjaan)}
        options={[...jenis, LAINNYA].map(label)}
        onChange={pilih}
      />
      {bebas && (
        <KolomTeks
          value={pekerjaan}
          onChangeText={(teks) => {
            setMenulis(true);
            form.change({ pekerjaan: teks });
          }}
          placeholder="Tulis jenis pekerjaan"
          aria-label="Jenis pekerjaan lain"
        />
      )}
    </FormField>
  );
}

/** Units, and under them the line for ROW work, or else the task. */
function Tempat({ form, wilayah }: BagianProps & Pick<JendelaRencana, 'wilayah'>) {
  const isi = useValue(form, (values) => values);
  const { pekerjaan, up3, ulp, penyulang, zona, segmen, task } = isi;
  const unit = barisUnit(isiDaftar(useMasterPenyulang().data?.penyulang), isi) ?? isi;
  const jaringan = useWilayahCascade({ up3: unit.up3, ulp: ulp && unit.ulp, penyulang, zona });
  const kunciUp3 = wilayah.up3.find(({ label }) => label === up3)?.key;
  const opsiUlp = wilayah.ulp.filter(({ up3Key }) => !kunciUp3 || !up3Key || up3Key === kunciUp3);
  const tanpaJalur = { penyulang: '', zona: '', segmen: '' };
  return (
    <>
      <Pilihan
        label="UP3"
        required
        value={up3}
        options={wilayah.up3.map(({ label }) => label)}
        onChange={(dipilih) => dipilih !== up3 && form.change({ up3: dipilih, ulp: '', ...tanpaJalur })}
      />
      <Pilihan
        label="ULP"
        required
        value={ulp}
        options={opsiUlp.map(({ label }) => label)}
        onChange={(dipilih) => dipilih !== ulp && form.change({ ulp: dipilih, ...tanpaJalur })}
      />
      {adalahRow(pekerjaan) ? (
        <>
          <Pilihan
            label="Penyulang"
            required
            value={penyulang}
            options={jaringan.penyulangOptions}
            onChange={(dipilih) => dipilih !== penyulang && form.change({ ...tanpaJalur, penyulang: dipilih })}
          />
          <Pilihan
            label="Zona"
            value={zona}
            options={jaringan.zonaOptions}
            onChange={(dipilih) => dipilih !== zona && form.change({ zona: dipilih, segmen: '' })}
          />
          <Pilihan
            label="Segmen"
            value={segmen}
            options={jaringan.segmenOptions}
            onChange={(dipilih) => form.change({ segmen: dipilih })}
          />
        </>
      ) : (
        <FormField label="Task" required>
          <KolomTeks
            value={task}
            onChangeText={(teks) => form.change({ task: teks })}
            placeholder="Yang akan dikerjakan"
            aria-label="Task"
          />
        </FormField>
      )}
    </>
  );
}

interface PilihanProps {
  label: string;
  required?: boolean;
  value: string;
  options: readonly string[];
  onChange: (dipilih: string) => unknown;
}

const Pilihan = ({ label, required, value, ...pilihan }: PilihanProps) => (
  <FormField label={label} required={required}>
    <PickerModal variant="field" label={label} placeholder={`Pilih ${label}`} value={value || null} {...pilihan} />
  </FormField>
);

const gaya = StyleSheet.create({
  isi: { gap: spacing.xl, paddingHorizontal: spacing.xl, paddingVertical: spacing.lg },
});
