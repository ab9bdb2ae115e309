import { useQueryClient } from '@tanstack/react-query';
import Images from 'lucide-react-native/icons/images';
import { useEffect, useMemo, useState } from 'react';
import { Keyboard, StyleSheet } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import { FotoMultiEditor } from '@/components/form/foto/FotoMultiEditor';
import { useBerkasFoto } from '@/components/form/foto/LapisanFoto';
import { KabarForm } from '@/components/form/KabarForm';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { photosAt } from '@/shared/form/photos';
import { useForm, useValue } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useMasterPekerjaanGardu, useMasterPekerjaanJtm } from '@/shared/master/data';
import { usePekerjaanGarduEntries, usePekerjaanJtmEntries } from '@/shared/master/opsi';
import { isiDaftar } from '@/shared/master/saring';
import { useOnline } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { usePernah } from '@/shared/util/use-pernah';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { todayWita } from '@/shared/util/wita';

import { drafWo, isiKirim } from '../buat/draf';
import { alasanBelumBuatWo, ISIAN_WO_KOSONG, type IsianWo } from '../buat/isian';
import { kabarBanyakWo, kabarSatuWo } from '../buat/kabar';
import { PERAN_BERSUB_ULP, susunSubUlpTemuan } from '../buat/sub-ulp';
import {
  modulAwal,
  sasaranDaftar,
  sasaranTemuan,
  susunPayloadBuatWoTemuan,
  type SasaranWo,
  type TemuanUntukWo,
} from '../buat/temuan';
import {
  FOTO_RUJUKAN,
  lengkapiWoTerputus,
  tundaYangTerputus,
  woTemuanSudahDibuat,
  type DenganKiriman,
} from '../buat/terputus';
import { MAKS_FOTO_RUJUKAN, peranTerpilihWo, woPakaiPekerjaan } from '../buat/tetapan';
import { useOpsiSubUlp } from '../data/sub-ulp';
import { buatWoDariTemuan, segarkanWorkOrder } from '../kirim';
import type { ItemTugas } from '../tugas/item';
import { JenisWo } from './isian/JenisWo';
import { KakiBuatWo } from './isian/KakiBuatWo';
import { PekerjaanDiminta, type KatalogWo } from './isian/PekerjaanDiminta';
import { PenerimaWo, type DenganSubUlp } from './isian/PenerimaWo';
import { CatatanWo, PrioritasWo, TenggatWo } from './isian/RincianWo';

export interface BuatWorkOrderSheetProps {
  visible: boolean;
  /** One finding, from its own screen. */
  temuan?: TemuanUntukWo;
  /** The notes that are offered for this finding, from `saranCatatanDariTemuan`. */
  saranCatatan?: readonly string[];
  /** Several open findings, from the task box. */
  daftar?: readonly ItemTugas[];
  /** The user has dismissed the sheet. */
  onClose: () => void;
  /**
   * At least one work order was made. `teks` is its code, or for several the title of the summary. With `sudahDiberiTahu`
   * the sheet has shown a warning itself, such as that nobody receives the work: then say nothing more. `idGagal` are the findings that
   * have got none.
   */
  onSelesai: (teks: string, hasil: { sudahDiberiTahu: boolean; idGagal: readonly string[] }) => void;
}

type Isian = IsianWo & DenganSubUlp & DenganKiriman;

const BARU: Opening = { kind: 'new' };
const BELUM_DIKIRIM = { kunci: '', untuk: [] as readonly string[] };

/**
 * Makes work orders for one finding or for several, at once and only with a network. What was filled in stays for the next
 * opening, until it was sent or other findings are chosen. Findings that a run has left over get the same once more.
 */
export function BuatWorkOrderSheet(props: BuatWorkOrderSheetProps) {
  const { visible, temuan, daftar, onSelesai } = props;
  const sasaran = useMemo(() => (temuan ? sasaranTemuan(temuan) : sasaranDaftar(daftar ?? [])), [temuan, daftar]);
  const [isian, setIsian] = useState({ visible, nomor: 0, terkirim: false, terputus: BELUM_DIKIRIM });
  if (isian.visible !== visible) {
    const baru = visible && isian.terkirim;
    setIsian(
      baru ? { visible, nomor: isian.nomor + 1, terkirim: false, terputus: BELUM_DIKIRIM } : { ...isian, visible },
    );
  }
  const idTemuan = sasaran.temuan.map(({ id }) => id);
  const { terputus } = isian;
  const kunci = idTemuan.every((id) => terputus.untuk.includes(id))
    ? terputus.kunci
    : [isian.nomor, ...idTemuan].join();
  const userId = useAuth(({ user }) => user?.id);
  useEffect(() => {
    if (userId) void lengkapiWoTerputus(userId);
  }, [userId]);
  // Leaving a form discards it, so one that nobody has seen must not take up what Android had ended.
  if (!usePernah(visible)) return null;
  return (
    <PembukaLembar
      key={kunci}
      {...props}
      sasaran={sasaran}
      onSelesai={(teks, hasil) => {
        const adaSisa = hasil.idGagal.length > 0;
        setIsian((lama) => (adaSisa ? { ...lama, terputus: { kunci, untuk: idTemuan } } : { ...lama, terkirim: true }));
        onSelesai(teks, hasil);
      }}
    />
  );
}

interface LembarProps extends BuatWorkOrderSheetProps {
  sasaran: SasaranWo;
}

function PembukaLembar(props: LembarProps) {
  const { temuan, sasaran } = props;
  // What was entered for several findings suits others of the same group too.
  const judulDraf = temuan ? `temuan ${temuan.id}` : `daftar ${sasaran.modul.join()}`;
  const opening = useLeftoverOpening(BARU, 'work-order', {
    fits: (judul) => judul === judulDraf,
    // The sheet stays mounted while it is closed, so after the way back from a question it would never open again.
    isMeant: () => true,
    hasArrived: (draf) => woTemuanSudahDibuat(draf as unknown as Isian),
  });
  return opening && <LembarBuat {...props} opening={opening} judulDraf={judulDraf} />;
}

function LembarBuat(props: LembarProps & { opening: Opening; judulDraf: string }) {
  const { visible, onClose, sasaran, temuan, opening, judulDraf } = props;
  const [proses, setProses] = useState<string | null>(null);
  const [awal] = useState<Isian>(() => ({
    ...ISIAN_WO_KOSONG,
    modul: modulAwal(sasaran),
    // A lead may never scroll down to the priority, and an urgent finding would get an ordinary work order.
    prioritas: temuan?.prioritas ?? ISIAN_WO_KOSONG.prioritas,
    pilihanSubUlp: null,
    photos: {},
    terkirim: null,
  }));
  const form = useForm(opening, () => awal);
  const [draf] = useState(() => drafWo(awal, judulDraf, woTemuanSudahDibuat));
  const jagaDraf = useLeftover(form, 'work-order', draf);
  useBerkasFoto(form);
  const tutup = () => {
    if (!proses) onClose();
  };
  const banyak = sasaran.temuan.length;
  const Isi = sasaran.gardu ? IsiGardu : IsiJaringan;
  return (
    <BottomSheet visible={visible} onClose={tutup} keyboardAvoidance backgroundColor={useWarna().kanvas}>
      <KepalaLembar
        judul="Buat Work Order"
        keterangan={temuan ? gabungTeks(' · ', [temuan.kode, temuan.lokasi]) : `${banyak} temuan · satu WO per temuan`}
        onTutup={tutup}
      />
      {sasaran.modul.length > 0 ? (
        <Isi {...props} form={form} jagaDraf={jagaDraf} proses={proses} setProses={setProses} />
      ) : (
        <KotakPesan
          nada="pending"
          judul="Temuan ini tidak bisa ditugaskan bersama"
          pesan="Pilih temuan dari satu kelompok: vegetasi, konstruksi jaringan, atau gardu."
          style={gaya.pesan}
        />
      )}
    </BottomSheet>
  );
}

interface IsiProps extends LembarProps {
  form: Form<Isian>;
  /** From `useLeftover`. */
  jagaDraf: () => Promise<void>;
  /** The step of a sending that is running. */
  proses: string | null;
  setProses: (proses: string | null) => void;
}

function IsiJaringan(props: IsiProps) {
  const { data, isLoading } = useMasterPekerjaanJtm();
  return (
    <IsiLembar
      {...props}
      katalog={{ master: isiDaftar(data?.pekerjaan), entries: usePekerjaanJtmEntries(), isLoading }}
    />
  );
}

function IsiGardu(props: IsiProps) {
  const { data, isLoading } = useMasterPekerjaanGardu();
  return (
    <IsiLembar
      {...props}
      katalog={{ master: isiDaftar(data?.pekerjaan), entries: usePekerjaanGarduEntries(), isLoading }}
    />
  );
}

function IsiLembar(props: IsiProps & { katalog: KatalogWo }) {
  const { sasaran, form, proses, saranCatatan, katalog } = props;
  const { gardu, ulp } = sasaran;
  const online = useOnline();
  const { mulai, alasan } = useKirim(props);
  const modul = useValue(form, (isian) => isian.modul);
  return (
    <>
      <SheetScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
        <KabarForm form={form} />
        <JenisWo form={form} pilihan={sasaran.modul} />
        {modul && (
          <>
            <PenerimaWo
              form={form}
              ulpKey={ulp}
              tanpaUlp="Temuan terpilih lintas ULP — tiap WO untuk semua sub ULP di ULP-nya."
              susunSubUlp={(masukan) => susunSubUlpTemuan({ ...masukan, gardu, ulp })}
            />
            {/* Before the note, which frees the button: nobody looks for what comes after it. */}
            <TenggatWo form={form} />
            <PrioritasWo form={form} />
            <CatatanWo form={form} saran={saranCatatan} />
            {woPakaiPekerjaan(modul) && <PekerjaanDiminta form={form} katalog={katalog} />}
            <FormSection Icon={Images} title="Foto Rujukan" description="Opsional. Dilihat pelaksana di rincian WO.">
              <FotoMultiEditor
                form={form}
                tempat={FOTO_RUJUKAN}
                label="Foto rujukan"
                maks={MAKS_FOTO_RUJUKAN}
                tanpaStempel
                compact
                hanyaBaca={proses !== null}
              />
            </FormSection>
          </>
        )}
      </SheetScrollView>
      <KakiBuatWo
        alasan={alasan}
        online={online}
        proses={proses}
        jumlah={sasaran.temuan.length}
        onBuat={() => void mulai()}
      />
    </>
  );
}

/** Sends the form. A double tap sends it once. */
function useKirim(props: IsiProps & { katalog: KatalogWo }) {
  const { sasaran, form, jagaDraf, katalog, temuan, setProses, onSelesai } = props;
  const queryClient = useQueryClient();
  const online = useOnline();
  const { gardu, ulp } = sasaran;
  const alasan = useValue(form, (isian) => alasanBelumBuatWo(isian, katalog.master));
  const peran = useValue(form, ({ modul, peranPilihan }) => peranTerpilihWo(modul, peranPilihan));
  const { data } = useOpsiSubUlp(ulp, peran === PERAN_BERSUB_ULP);

  async function kirim(): Promise<void> {
    Keyboard.dismiss();
    if (!online) return showDialog('Tidak ada koneksi', 'Membuat Work Order hanya bisa saat online.');
    const isian = form.read();
    const subUlpKirim = susunSubUlpTemuan({ gardu, ulp, pilihan: isian.pilihanSubUlp, data }).kirim;
    const payload = susunPayloadBuatWoTemuan({ ...isian, subUlpKirim }, katalog.master);
    if (!payload) return;

    form.setState({ status: 'saving' });
    // Before the answer: the app may end while it is waited for.
    const temuanIds = sasaran.temuan.map(({ id }) => id);
    const hari = isian.terkirim?.hari ?? todayWita();
    form.fill({ terkirim: { payload: { ...payload, temuanIds }, isi: isiKirim(isian), hari } });
    setProses('Membuat Work Order…');
    await jagaDraf();
    await tundaYangTerputus(form.userId ?? '');
    const total = sasaran.temuan.length;
    const hasil = await buatWoDariTemuan(
      sasaran.temuan,
      { payload, foto: photosAt(isian, FOTO_RUJUKAN), sebelumnya: isian.terkirim },
      {
        padaKemajuan: (selesai) => total > 1 && setProses(`Membuat ${selesai}/${total}…`),
        padaFoto: () => setProses('Mengunggah foto rujukan…'),
      },
    ).finally(jagaLayar('buat-wo'));
    // Also when nothing was made: a colleague may have been faster.
    void segarkanWorkOrder(queryClient);
    const { dialog, selesai } = (temuan ? kabarSatuWo : kabarBanyakWo)(hasil, payload.peranPenerima);
    if (!hasil.adaYangTidakPasti) form.fill({ terkirim: null });
    const idGagal = hasil.hasil.flatMap(({ ok, item }) => (ok ? [] : item.id));
    form.setState({ status: idGagal.length > 0 ? 'filling' : 'done' });
    setProses(null);
    if (dialog) showDialog(dialog.judul, dialog.pesan);
    if (selesai !== null) onSelesai(selesai, { sudahDiberiTahu: dialog !== null, idGagal });
  }
  return { alasan, mulai: useSatuPerSatu(kirim).mulai };
}

const gaya = StyleSheet.create({
  gulir: { flexShrink: 1 },
  isi: { gap: spacing.lg, paddingHorizontal: spacing.xl, paddingBottom: spacing.xl },
  pesan: { marginHorizontal: spacing.xl },
});
