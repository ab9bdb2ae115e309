import { useQueryClient } from '@tanstack/react-query';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import Zap from 'lucide-react-native/icons/zap';
import { useState } from 'react';
import { Keyboard, KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';

import { LayarKaca, useAtasKaca } from '@/components/daftar/LayarKaca';
import { FormSection } from '@/components/form/FormSection';
import { KabarForm } from '@/components/form/KabarForm';
import { PickerModal } from '@/components/form/PickerModal';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { useField, useForm, useFormState, useValue } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useMasterPekerjaanGardu } from '@/shared/master/data';
import { usePekerjaanGarduEntries } from '@/shared/master/opsi';
import { isiDaftar } from '@/shared/master/saring';
import { useOnline } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { useTepiBawah } from '@/shared/ui/tepi-bawah';
import { spacing } from '@/shared/ui/token';
import { useMasihDiSini } from '@/shared/ui/use-masih-di-sini';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { todayWita } from '@/shared/util/wita';

import { JenisWo } from '../bagian/isian/JenisWo';
import { KakiBuatWo } from '../bagian/isian/KakiBuatWo';
import { PekerjaanDiminta, type KatalogWo } from '../bagian/isian/PekerjaanDiminta';
import { PemilihGardu } from '../bagian/isian/PemilihGardu';
import { PenerimaWo, type DenganSubUlp } from '../bagian/isian/PenerimaWo';
import { PermintaanUkur } from '../bagian/isian/PermintaanUkur';
import { CatatanWo, PrioritasWo, TenggatWo } from '../bagian/isian/RincianWo';
import { LayarTanpaAkses } from '../bagian/LayarTanpaAkses';
import { drafWo, isiKirim, type Kiriman } from '../buat/draf';
import { ulpTunggal } from '../buat/gardu';
import {
  alasanBelumBuatWoGardu,
  ISIAN_WO_KOSONG,
  ringkasanWoDibuat,
  susunPayloadBuatWoGardu,
  type IsianBuatWoGardu,
  type PayloadBuatWoGardu,
} from '../buat/isian';
import { KABAR_BELUM_PASTI, kabarSudahDibuat } from '../buat/kabar';
import { PERAN_BERSUB_ULP, susunSubUlpBuat } from '../buat/sub-ulp';
import {
  ALASAN_WO,
  LABEL_ALASAN_WO,
  MAKS_GARDU_PER_BUAT,
  MODUL_WO_GARDU,
  modulPakaiPekerjaan,
  peranTerpilihWo,
} from '../buat/tetapan';
import { useOpsiSubUlp } from '../data/sub-ulp';
import { ROLE_PEMBUAT_PENUGASAN } from '../jenis';
import { buatWoGardu, HasilTidakDiketahuiError, segarkanWorkOrder, woGarduDibuat } from '../kirim';
import type { WoDibuat } from '../rekaman';
import type { AwalBuatWo } from '../usulan/aturan';
import { usulanYangHilang } from '../usulan/data';
import { ambilAwalBuatWo } from '../usulan/titipan';

interface Isian extends IsianBuatWoGardu, DenganSubUlp {
  /** An answer was lost, and the server may have made the work orders. */
  belumPasti: boolean;
  terkirim: Kiriman<PayloadBuatWoGardu> | null;
}

const ISIAN_KOSONG: Isian = { ...ISIAN_WO_KOSONG, gardu: [], pilihanSubUlp: null, belumPasti: false, terkirim: null };

/** The work orders that the server has just as the form was sent last, although its answer never came. */
async function yangSudahDibuat(isian: Isian): Promise<WoDibuat[] | null> {
  const { terkirim } = isian;
  return terkirim?.isi === isiKirim(isian) ? woGarduDibuat(terkirim.payload, terkirim.hari) : null;
}

async function sudahDibuat(isian: Isian): Promise<string | false> {
  const dibuat = await yangSudahDibuat(isian);
  return dibuat !== null && kabarSudahDibuat(dibuat);
}

const TANPA_ALASAN = 'Tanpa alasan';
const KE_KOTAK_TUGAS = '/work-order';

/** Makes a work order for each of several substations. `awal` is the key of what the proposals have handed over. */
export function BuatWorkOrderGarduScreen({ awal }: { awal: string }) {
  const role = useAuth(({ user }) => user?.role);
  if (role && ROLE_PEMBUAT_PENUGASAN.includes(role)) return <FormBuat awal={awal} />;
  return (
    <LayarTanpaAkses
      layar="Buat Work Order"
      kembaliKe={KE_KOTAK_TUGAS}
      Icon={ClipboardList}
      pesan="Work Order hanya bisa dibuat oleh TL ULP, TL UP3, Koordinator, dan Admin."
    />
  );
}

const BARU: Opening = { kind: 'new' };
const GARDU = 'gardu';

function FormBuat({ awal }: { awal: string }) {
  const [titipan] = useState(() => ambilAwalBuatWo(awal));
  const judulDraf = [GARDU, ...(titipan?.gardu ?? []).map(({ id }) => id)].join(' ');
  // The menu's form goes on with the last one, whatever that had begun with. Proposals go on only with their own.
  const opening = useLeftoverOpening(BARU, 'work-order', {
    fits: (judul) => (titipan ? judul === judulDraf : judul.startsWith(GARDU)),
    hasArrived: (draf) => sudahDibuat(draf as unknown as Isian),
  });
  return (
    <LayarKaca
      header={
        <LayarHeader
          judul="Buat Work Order"
          subjudul={titipan ? 'Dari usulan pengukuran · satu WO per gardu' : 'Gardu · satu Work Order per gardu'}
          kembaliKe={KE_KOTAK_TUGAS}
        />
      }
    >
      <StatusBarTema />
      {opening ? <FormTerbuka opening={opening} titipan={titipan} judulDraf={judulDraf} /> : <KeadaanMemuat />}
    </LayarKaca>
  );
}

interface FormTerbukaProps {
  opening: Opening;
  titipan: AwalBuatWo | null;
  judulDraf: string;
}

function FormTerbuka({ opening, titipan, judulDraf }: FormTerbukaProps) {
  const form = useForm<Isian>(opening, () => ({ ...ISIAN_KOSONG, ...titipan }));
  const [draf] = useState(() => drafWo(ISIAN_KOSONG, judulDraf, sudahDibuat));
  const jagaDraf = useLeftover(form, 'work-order', draf);
  const { data, isLoading } = useMasterPekerjaanGardu();
  const katalog = { master: isiDaftar(data?.pekerjaan), entries: usePekerjaanGarduEntries(), isLoading };
  return <IsiForm form={form} katalog={katalog} titipan={titipan} jagaDraf={jagaDraf} />;
}

interface IsiFormProps {
  form: Form<Isian>;
  katalog: KatalogWo;
  /** The proposals that the form has begun with. */
  titipan: AwalBuatWo | null;
  /** From `useLeftover`. */
  jagaDraf: () => Promise<void>;
}

function IsiForm(props: IsiFormProps) {
  const { form, katalog } = props;
  const { kanvas, permukaan } = useWarna();
  const { atas, gulir } = useAtasKaca();
  const bottom = useTepiBawah();
  const online = useOnline();
  const modul = useValue(form, (isian) => isian.modul);
  const { alasan, jumlah, mulai } = useKirim(props);
  const mengirim = useFormState(form, ({ status }) => status === 'saving');
  return (
    <KeyboardAvoidingView behavior="padding" style={[gaya.layar, { backgroundColor: kanvas }]}>
      <ScrollView
        {...gulir}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={[gaya.isi, { paddingTop: atas + spacing.md }]}
      >
        {!online && (
          <KotakPesan
            nada="pending"
            Icon={WifiOff}
            pesan="Tidak ada koneksi. Isian boleh disiapkan, tetapi Work Order baru bisa dibuat saat online."
          />
        )}
        <KabarForm form={form} />
        <JenisWo form={form} pilihan={MODUL_WO_GARDU} />
        {modul && (
          <>
            <PenerimaGardu form={form} />
            <BagianGardu form={form} />
            <PermintaanUkur form={form} />
            {modulPakaiPekerjaan(modul) && <PekerjaanDiminta form={form} katalog={katalog} />}
            <CatatanWo form={form} />
            <TenggatWo form={form} />
            <PrioritasWo form={form} judul="Prioritas & Alasan">
              <PilihAlasan form={form} />
            </PrioritasWo>
          </>
        )}
      </ScrollView>
      <View style={{ backgroundColor: permukaan, paddingBottom: Math.max(bottom, spacing.lg) }}>
        <KakiBuatWo
          alasan={alasan}
          online={online}
          jumlah={jumlah}
          proses={mengirim ? 'Membuat Work Order…' : null}
          onBuat={() => void mulai()}
        />
      </View>
    </KeyboardAvoidingView>
  );
}

function PenerimaGardu({ form }: { form: Form<Isian> }) {
  const gardu = useValue(form, (isian) => isian.gardu);
  return (
    <PenerimaWo
      form={form}
      ulpKey={ulpTunggal(gardu.map(({ ulpKey }) => ulpKey))}
      tanpaUlp={gardu.length > 0 ? 'Gardu terpilih lintas ULP — tiap WO ikut sub ULP gardunya.' : 'Pilih gardu dulu.'}
      susunSubUlp={(masukan) => susunSubUlpBuat({ ...masukan, gardu })}
    />
  );
}

function BagianGardu({ form }: { form: Form<Isian> }) {
  const [gardu, setGardu] = useField(form, 'gardu');
  const terkunci = useFormState(form, ({ status }) => status !== 'filling');
  return (
    <FormSection
      Icon={Zap}
      title="Gardu"
      required
      description={`Cari dan centang gardu — maksimal ${MAKS_GARDU_PER_BUAT} sekaligus.`}
    >
      <PemilihGardu terpilih={gardu} onUbah={setGardu} disabled={terkunci} />
    </FormSection>
  );
}

function PilihAlasan({ form }: { form: Form<Isian> }) {
  const [alasan, setAlasan] = useField(form, 'alasan');
  const terkunci = useFormState(form, ({ status }) => status !== 'filling');
  return (
    <PickerModal
      variant="row"
      label="Alasan"
      searchable={false}
      placeholder={TANPA_ALASAN}
      value={alasan && LABEL_ALASAN_WO[alasan]}
      options={[TANPA_ALASAN, ...ALASAN_WO.map((satu) => LABEL_ALASAN_WO[satu])]}
      disabled={terkunci}
      onChange={(label) => setAlasan(ALASAN_WO.find((satu) => LABEL_ALASAN_WO[satu] === label) ?? null)}
    />
  );
}

/** A second tap comes sooner than this, also on a slow phone. A lead who sends the proposals as they are has looked at them by then. */
const KETUKAN_KEDUA_MS = 1000;

/** Sends the form. What the server has already isn't sent again, and where that is uncertain the user decides. */
function useKirim({ form, katalog: { master }, titipan, jagaDraf }: IsiFormProps) {
  const queryClient = useQueryClient();
  const online = useOnline();
  const alasan = useValue(form, (isian) => alasanBelumBuatWoGardu(isian, master));
  const { jumlah, peran, ulp } = useValue(form, ({ gardu, modul, peranPilihan }) => ({
    jumlah: gardu.length,
    peran: peranTerpilihWo(modul, peranPilihan),
    ulp: ulpTunggal(gardu.map(({ ulpKey }) => ulpKey)),
  }));
  const { data } = useOpsiSubUlp(ulp, peran === PERAN_BERSUB_ULP);
  const masihDiSini = useMasihDiSini();
  const [dibuka] = useState(() => performance.now());

  function selesai(dibuat: readonly WoDibuat[], { peranPenerima }: PayloadBuatWoGardu): void {
    void segarkanWorkOrder(queryClient);
    const { judul, pesan } = ringkasanWoDibuat(dibuat, peranPenerima);
    if (masihDiSini()) {
      form.setState({ status: 'done' });
      goBack(KE_KOTAK_TUGAS);
    } else {
      // Another screen covers this one. Whoever comes back to it finds nothing that would be sent again.
      form.fill({ gardu: [], belumPasti: false, terkirim: null });
      form.setState({ status: 'filling', changes: 0 });
    }
    showDialog(judul, pesan);
  }

  /** Why these work orders may be there already. Null when nothing speaks for that. */
  async function sebabBertanya(payload: PayloadBuatWoGardu): Promise<string | null> {
    if (form.read().belumPasti) return 'Kiriman sebelumnya mungkin sudah sampai.';
    const hilang = await usulanYangHilang(titipan, payload);
    if (hilang.length === 0) return null;
    void segarkanWorkOrder(queryClient);
    return `Usulan untuk ${hilang.join(', ')} sudah tidak ada. Mungkin rekan sudah membuat Work Order-nya.`;
  }

  const { mulai: kirim } = useSatuPerSatu(async (payload: PayloadBuatWoGardu, { yakin = false } = {}) => {
    form.setState({ status: 'saving' });
    if (!yakin) {
      // The proposals have filled in all of it, and the button lies where theirs lay: a second tap there lands on it.
      const baruDibuka = performance.now() - dibuka < KETUKAN_KEDUA_MS;
      const utuh = titipan !== null && baruDibuka && form.getState().changes === 0;
      const dibuat = await yangSudahDibuat(form.read()).catch(() => null);
      if (dibuat) return selesai(dibuat, payload);
      const sebab = await sebabBertanya(payload);
      if (sebab || utuh) {
        form.setState({ status: 'filling' });
        return sebab ? tanyaLagi(sebab, payload) : tanyaUtuh(payload);
      }
    }
    const { belumPasti } = form.read();
    // Before the answer: the app may end while it is waited for.
    form.fill((isian) => ({ belumPasti: true, terkirim: { payload, isi: isiKirim(isian), hari: todayWita() } }));
    await jagaDraf();
    try {
      selesai(await buatWoGardu(payload), payload);
    } catch (galat) {
      const takPasti = galat instanceof HasilTidakDiketahuiError;
      if (!takPasti) form.fill({ belumPasti, terkirim: null });
      form.setState({ status: 'filling' });
      if (takPasti) {
        void segarkanWorkOrder(queryClient);
        return showDialog(KABAR_BELUM_PASTI.judul, KABAR_BELUM_PASTI.pesan);
      }
      const pesan = galat instanceof Error ? galat.message : '';
      showDialog('Gagal membuat Work Order', pesan || 'Periksa koneksi lalu coba lagi.');
    }
  });

  function mulai(): void {
    Keyboard.dismiss();
    if (!online) return showDialog('Tidak ada koneksi', 'Membuat Work Order hanya bisa saat online.');
    const isian = form.read();
    const subUlpKirim = ulp
      ? susunSubUlpBuat({ gardu: isian.gardu, pilihan: isian.pilihanSubUlp, data }).kirim
      : undefined;
    const payload = susunPayloadBuatWoGardu({ ...isian, subUlpKirim }, master);
    if (payload) void kirim(payload);
  }

  function tanyaLagi(sebab: string, payload: PayloadBuatWoGardu): void {
    showDialog('Buat lagi?', `${sebab} Periksa daftar Work Order dulu supaya tidak dobel.`, [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Buat lagi', kind: 'destructive', onPress: () => void kirim(payload, { yakin: true }) },
    ]);
  }

  function tanyaUtuh(payload: PayloadBuatWoGardu): void {
    showDialog(`Buat ${jumlah} Work Order?`, 'Isian dari usulan belum diubah. Tim penerima langsung diberi tahu.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Buat', onPress: () => void kirim(payload, { yakin: true }) },
    ]);
  }
  return { alasan, jumlah, mulai };
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  isi: { gap: 10, paddingHorizontal: spacing.lg, paddingBottom: spacing.xl },
});
