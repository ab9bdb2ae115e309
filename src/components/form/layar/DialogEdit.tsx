import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useHoldPage } from '@/platform/page-leave';
import type { Form } from '@/shared/form/form';
import { waitsForStamp } from '@/shared/form/photos';
import { useFormState } from '@/shared/form/use-form';
import type { Submit } from '@/shared/form/use-submit';
import type { Laporan } from '@/shared/laporan/rekaman';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KacaHeader } from '@/shared/ui/kaca';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { useWarna } from '@/shared/ui/tema';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { useTanyaKeluar } from '../use-unsaved-guard';
import { BadanForm, BarisAlasan } from './BadanForm';
import { RAGAM_EDIT, type RagamEdit } from './ragam-edit';
import { tekanKirim } from './tombol-kaki';

interface DialogEditProps<Isian> {
  /** From `useEditForm`. */
  form: Form<Isian>;
  kirim: Submit<Isian>;
  /** The title of an edit that only saves. */
  judul: string;
  /** The report as it was opened. */
  laporan: Laporan;
  onClose: () => void;
  /** Invisible parts of the form, such as `LapisanFoto`. */
  lapisan?: ReactNode;
  children: ReactNode;
}

/** An edit that covers the report's detail. It is open while it is drawn, so each opening starts from the record. */
export function DialogEdit<Isian>(props: DialogEditProps<Isian>) {
  const { form, kirim, judul, laporan, onClose, lapisan, children } = props;
  const { kanvas } = useWarna();
  const ragam = RAGAM_EDIT[form.opening.kind === 'edit' ? form.opening.mode : 'edit'];

  const tanyaKeluar = useTanyaKeluar();
  function tutup(): void {
    const { status, changes } = form.getState();
    if (status === 'saving') return;
    if (status === 'filling' && changes > 0) tanyaKeluar(onClose);
    else onClose();
  }
  const diubah = useFormState(form, ({ changes }) => changes > 0);
  useHoldPage(diubah, tutup);

  return (
    <Modal animationType="slide" onRequestClose={tutup}>
      <View style={[gaya.penuh, { backgroundColor: kanvas }]}>
        <KolomAplikasi>
          <KepalaEdit judul={ragam.judul ?? judul} subjudul={laporan.idLaporan ?? undefined} onTutup={tutup} />
          <BadanForm form={form} laporan={laporan} kaki={<KakiEdit form={form} kirim={kirim} tombol={ragam.tombol} />}>
            {children}
          </BadanForm>
        </KolomAplikasi>
      </View>
      {lapisan}
    </Modal>
  );
}

function KepalaEdit({ onTutup, ...judul }: { judul: string; subjudul?: string; onTutup: () => void }) {
  const { teks } = useWarna();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[gaya.kepala, { paddingTop: top }]}>
      <KacaHeader />
      <LayarHeader
        {...judul}
        kiri={
          <TombolIkon label="Tutup form" Icon={X} ukuranIkon={22} warna={teks} onPress={onTutup} style={gaya.tutup} />
        }
      />
    </View>
  );
}

type KakiEditProps<Isian> = Pick<DialogEditProps<Isian>, 'form' | 'kirim'> & Pick<RagamEdit, 'tombol'>;

function KakiEdit<Isian>({ form, kirim, tombol }: KakiEditProps<Isian>) {
  const { kesibukan, alasan } = useFormState(form, ({ status, progress, values }) => ({
    kesibukan: waitsForStamp(values) ? 'Menstempel foto…' : status === 'filling' ? null : (progress ?? 'Memproses…'),
    alasan: kirim.check(values),
  }));
  return (
    <>
      {alasan && <BarisAlasan teks={alasan} />}
      <Tombol
        {...tombol}
        label={kesibukan ?? tombol.label}
        sibuk={kesibukan !== null}
        disabled={alasan !== null}
        onPress={() => tekanKirim(form, kirim.submit)}
      />
    </>
  );
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  kepala: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1 },
  // The touch area reaches beyond the icon, but only the icon takes room in the row.
  tutup: { margin: -13 },
});
