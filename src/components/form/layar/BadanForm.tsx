import type { ErrorBoundaryProps } from 'expo-router';
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import { useEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';

import { AlasanTolak } from '@/components/laporan/detail/KabarLaporan';
import type { EditShape } from '@/shared/form/edit-start';
import type { Form } from '@/shared/form/form';
import { allPhotos } from '@/shared/form/photos';
import { useFormState, useValue } from '@/shared/form/use-form';
import { useLeftoverEdit } from '@/shared/form/use-leftover';
import { tundaPembersihan } from '@/shared/foto-queue/queue/rawat';
import { watermarkWarning } from '@/shared/foto/stempel/peringatan';
import type { Laporan } from '@/shared/laporan/rekaman';
import { buatGaya } from '@/shared/ui/gaya';
import { useAtasIsiModal } from '@/shared/ui/header/tinggi';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BatasGalat } from '@/shared/ui/layar-stack';
import { LayarGalat } from '@/shared/ui/LayarGalat';
import { useWarna } from '@/shared/ui/tema';
import { useTepiBawah } from '@/shared/ui/tepi-bawah';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { BarisProses } from '../BarisProses';
import { FormErrorNotice } from '../FormErrorNotice';
import { GulirKeAtas } from '../gulir-form';
import { KabarEditUsang, KabarForm } from '../KabarForm';
import { bagianDisebut, DaftarBagian, type BagianTerpasang } from '../tuju-isian';
import { RAGAM_EDIT } from './ragam-edit';

/** The titles of the form's error and of the warning about stamps, for a module that has any. */
export interface JudulKabar {
  galat: string;
  stempel: string;
}

interface BadanFormProps<Isian> {
  form: Form<Isian>;
  /** For an edit whose values aren't all its record's. */
  ragamEdit?: EditShape<Isian>;
  /** The report that is edited. If it was sent back, the reason stands above the fields. */
  laporan?: Laporan;
  judulKabar?: JudulKabar;
  /** Stands above the fields while the record of an edit is read. */
  memuat?: string;
  /** Stands at the lower edge, under the form's error and the warning about stamps. */
  kaki: ReactNode;
  children: ReactNode;
}

/** What a form's screen and an edit dialog share: the sections scroll under a floating header, above a fixed footer. */
export function BadanForm<Isian>(props: BadanFormProps<Isian>) {
  const { form, ragamEdit, laporan, judulKabar, memuat = 'Memuat data laporan…', kaki, children } = props;
  const gaya = gayaBadan(useWarna());
  const atas = useAtasIsiModal();
  const bottom = useTepiBawah();
  const status = useFormState(form, (keadaan) => keadaan.status);
  const ragam = form.opening.kind === 'edit' ? RAGAM_EDIT[form.opening.mode] : undefined;
  const editUsang = useLeftoverEdit(form, ragamEdit);
  useEffect(() => (form.opening.kind === 'edit' ? tundaPembersihan(form.opening.id) : undefined), [form]);
  const gulir = useRef<ScrollView>(null);
  const isi = useRef<View>(null);
  const keAtas = useFungsiStabil((view: View) => {
    if (isi.current) view.measureLayout(isi.current, (_, y) => gulir.current?.scrollTo({ y: y - atas - spacing.md }));
  });
  const { bagian, kurang, ukurKurang } = useTujuBagian(form, { isi, keAtas });
  return (
    <BatasGalat Galat={GalatForm}>
      <KeyboardAvoidingView behavior="padding" style={gaya.badan}>
        <ScrollView ref={gulir} keyboardShouldPersistTaps="handled">
          <View
            ref={isi}
            // Otherwise Android adds this view only when the form is locked, and then moves all that it holds. Should the
            // screen close in that moment, the app ends.
            collapsable={false}
            onLayout={ukurKurang}
            style={[gaya.isi, { paddingTop: atas + spacing.md }, status !== 'filling' && gaya.terkunci]}
          >
            {status === 'loading' ? (
              <BarisProses teks={memuat} />
            ) : (
              ragam?.catatan && <KotakPesan nada={ragam.tombol.nada} pesan={ragam.catatan} />
            )}
            {laporan && <AlasanTolak laporan={laporan} />}
            {editUsang && <KabarEditUsang {...editUsang} />}
            <GulirKeAtas value={keAtas}>
              <DaftarBagian value={bagian}>{children}</DaftarBagian>
            </GulirKeAtas>
            {kurang && <View aria-hidden style={[gaya.kurang, kurang]} />}
          </View>
        </ScrollView>
        <View style={[gaya.kaki, { paddingBottom: Math.max(bottom, spacing.lg) }]}>
          <Pemberitahuan form={form} judul={judulKabar} />
          {kaki}
        </View>
      </KeyboardAvoidingView>
    </BatasGalat>
  );
}

/** Stands in the place of the form's body. The form itself goes on, so its input can still be saved as a draft or thrown away. */
const GalatForm = (galat: ErrorBoundaryProps) => (
  <LayarGalat
    {...galat}
    pesan="Isian di form ini masih ada. Kalau ini terjadi lagi, tutup aplikasi lalu buka kembali. Kalau tetap begitu, tutup form ini lalu buang isiannya."
  />
);

interface Gulungan {
  /** Holds all parts. */
  isi: RefObject<View | null>;
  keAtas: (view: View) => void;
}

/**
 * Leads a refused press to the part that its message names, and unfolds that. `kurang` is where this part lies in the form, until
 * something is changed. Parts move, such as under the hits of a search, so `ukurKurang` measures again.
 */
function useTujuBagian<Isian>(form: Form<Isian>, { isi, keAtas }: Gulungan) {
  const [bagian] = useState(() => new Set<BagianTerpasang>());
  const [kurang, setKurang] = useState<{ top: number; height: number } | null>(null);
  const ukurKurang = useFungsiStabil(() => {
    const { refusal } = form.getState();
    // What was unfolded may hold a part that fits the message better.
    const view = refusal && bagianDisebut(refusal.message, bagian)?.view;
    if (!view || !isi.current) return setKurang(null);
    view.measureLayout(isi.current, (_, y, __, height) =>
      setKurang({ top: y - TEPI_KURANG, height: height + 2 * TEPI_KURANG }),
    );
  });
  useEffect(
    () =>
      form.subscribe(({ refusal }, sebelum) => {
        if (refusal === sebelum.refusal) return;
        const tujuan = refusal && bagianDisebut(refusal.message, bagian);
        tujuan?.buka();
        if (tujuan?.view) keAtas(tujuan.view);
        ukurKurang();
      }),
    [form, bagian, keAtas, ukurKurang],
  );
  return { bagian, kurang, ukurKurang };
}

function Pemberitahuan<Isian>({ form, judul }: { form: Form<Isian>; judul?: JudulKabar }) {
  const error = useFormState(form, (keadaan) => keadaan.error);
  const tanpaStempel = useValue(form, (isian) =>
    watermarkWarning(allPhotos(isian).flatMap((foto) => (foto.stage === 'unstamped' ? [foto.label ?? ''] : []))),
  );
  return (
    <>
      <KabarForm form={form} />
      <FormErrorNotice title={judul?.galat} message={error} onDismiss={() => form.setState({ error: null })} />
      {tanpaStempel && <KotakPesan nada="pending" Icon={ShieldAlert} judul={judul?.stempel} pesan={tanpaStempel} />}
    </>
  );
}

/** Why the form can't be sent yet. */
export function BarisAlasan({ teks }: { teks: string }) {
  return (
    <Text variant="keterangan" warna="pendingTeks" aria-live="polite" style={gayaBadan(useWarna()).alasan}>
      {teks}
    </Text>
  );
}

/** How far the frame around a missing part stands off it. Some parts are only a line's label. */
const TEPI_KURANG = 4;

const gayaBadan = buatGaya((palet) =>
  StyleSheet.create({
    badan: { flex: 1, backgroundColor: palet.kanvas },
    isi: { gap: 10, paddingHorizontal: spacing.lg, paddingBottom: spacing.xl },
    terkunci: { pointerEvents: 'none' },
    // Around what is missing, for whoever doesn't read the message about it.
    kurang: {
      position: 'absolute',
      left: spacing.lg - TEPI_KURANG,
      right: spacing.lg - TEPI_KURANG,
      pointerEvents: 'none',
      borderWidth: 2,
      borderColor: palet.bahaya,
      borderRadius: radius.lg,
    },
    kaki: {
      gap: spacing.md,
      paddingTop: 10,
      paddingHorizontal: spacing.lg,
      borderTopWidth: 1,
      borderTopColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    alasan: { textAlign: 'center', fontWeight: '600' },
  }),
);
