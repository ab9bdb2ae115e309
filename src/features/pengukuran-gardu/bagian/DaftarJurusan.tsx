import Activity from 'lucide-react-native/icons/activity';
import Plus from 'lucide-react-native/icons/plus';
import Trash2 from 'lucide-react-native/icons/trash-2';
import type { PropsWithChildren, ReactNode } from 'react';

import { FormSection } from '@/components/form/FormSection';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { MAX_JURUSAN, MIN_JURUSAN } from '@/shared/schemas/pengukuran-gardu';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { Tombol } from '@/shared/ui/Tombol';

import {
  hapusJurusan,
  jurusanTerisi,
  tambahJurusan,
  type DenganJurusan,
  type Jurusan,
  type ModelJurusan,
} from '../form/jurusan';

interface DaftarJurusanProps<J extends Jurusan> {
  form: Form<DenganJurusan<J>>;
  model: ModelJurusan<J>;
  description: string;
  /** What is lost with a direction, as the question before its removal names it. */
  isiJurusan?: string;
  /** The body of one card. It is drawn again only when the list changes, so it subscribes to its own values. */
  children: (id: string, nomor: number) => ReactNode;
}

/** A card for each outgoing direction, and the button that adds one. */
export function DaftarJurusan<J extends Jurusan>(props: DaftarJurusanProps<J>) {
  const { form, model, description, isiJurusan = 'Angka dan foto', children } = props;
  const daftarId = useValue(form, ({ jurusan }) => jurusan.map(({ id }) => id));

  function mintaHapus(id: string, nomor: number): void {
    const hapus = () => form.change((isian) => hapusJurusan(isian, id));
    if (!jurusanTerisi(form.read(), id, model)) return hapus();
    showDialog(
      `Hapus Jurusan ${nomor}?`,
      `${isiJurusan} jurusan ini ikut terhapus. Nomor jurusan sesudahnya dirapikan ulang.`,
      [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Hapus', kind: 'destructive', onPress: hapus },
      ],
    );
  }

  return (
    <>
      {daftarId.map((id, posisi) => (
        <KartuJurusan
          key={id}
          nomor={posisi + 1}
          description={description}
          bisaHapus={daftarId.length > MIN_JURUSAN}
          onHapus={() => mintaHapus(id, posisi + 1)}
        >
          {children(id, posisi + 1)}
        </KartuJurusan>
      ))}
      <Tombol
        label={`Tambah Jurusan ${daftarId.length + 1}`}
        Icon={Plus}
        rupa="garis"
        disabled={daftarId.length >= MAX_JURUSAN}
        onPress={() => form.change((isian) => tambahJurusan(isian, model))}
      />
    </>
  );
}

interface KartuJurusanProps extends PropsWithChildren {
  nomor: number;
  description: string;
  bisaHapus: boolean;
  onHapus: () => void;
}

function KartuJurusan({ nomor, description, bisaHapus, onHapus, children }: KartuJurusanProps) {
  const tombolHapus = (
    <Tombol
      label="Hapus"
      aria-label={`Hapus jurusan ${nomor}`}
      Icon={Trash2}
      rupa="lembut"
      nada="bahaya"
      ukuran="kecil"
      onPress={onHapus}
    />
  );
  return (
    <FormSection
      Icon={Activity}
      title={`Jurusan ${nomor}`}
      required
      description={description}
      aksi={bisaHapus && tombolHapus}
    >
      {children}
    </FormSection>
  );
}
