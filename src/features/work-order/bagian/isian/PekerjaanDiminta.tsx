import ListChecks from 'lucide-react-native/icons/list-checks';
import { memo } from 'react';

import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { TombolTambahDaftar } from '@/components/form/DaftarBaris';
import { FormSection } from '@/components/form/FormSection';
import { hapusDariForm } from '@/components/form/hapus-beruntun';
import { BarisJumlah } from '@/components/form/KmsStepper';
import { PickerModal } from '@/components/form/PickerModal';
import { QuickSearchField } from '@/components/form/QuickSearchField';
import { BingkaiBaris } from '@/components/laporan/form/rincian/BingkaiBaris';
import type { Form } from '@/shared/form/form';
import { useFormState, useValue } from '@/shared/form/use-form';
import type { PekerjaanEntry } from '@/shared/master/aturan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { gabungTeks } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { IsianWo } from '../../buat/isian';
import {
  barisPekerjaanKosong,
  isiBarisDariCari,
  opsiBarisPekerjaan,
  ubahItemBaris,
  ubahJenisBaris,
  ubahKategoriBaris,
  type BarisPekerjaanWo,
  type Katalog,
} from '../../buat/pekerjaan';

export interface KatalogWo {
  master: Katalog;
  entries: readonly PekerjaanEntry[];
  isLoading: boolean;
}

/** The jobs that the team lead asks for. The officer is free to do others. */
export function PekerjaanDiminta({ form, katalog }: { form: Form<IsianWo>; katalog: KatalogWo }) {
  const daftar = useValue(form, ({ baris }) => baris);
  const terkunci = useFormState(form, ({ status }) => status !== 'filling');
  const ganti = useFungsiStabil((key: string, cara: (lama: BarisPekerjaanWo) => BarisPekerjaanWo) =>
    form.change(({ baris }) => ({ baris: baris.map((satu) => (satu.key === key ? cara(satu) : satu)) })),
  );
  const hapus = useFungsiStabil(({ key, item, jenisPkr }: BarisPekerjaanWo) =>
    hapusDariForm(form, item || jenisPkr || 'pekerjaan ini', ({ baris }) => ({
      baris: baris.filter((satu) => satu.key !== key),
    })),
  );
  return (
    <FormSection
      Icon={ListChecks}
      title="Pekerjaan yang Diminta"
      description="Opsional. Dibandingkan dengan item laporan yang dikerjakan — hanya informasi, tidak menahan laporan."
    >
      {daftar.length === 0 && (
        <KotakPesan
          nada="netral"
          Icon={null}
          pesan="Tidak ada pekerjaan khusus — pelaksana memilih sendiri di form laporan."
        />
      )}
      {daftar.map((baris, ke) => (
        <Baris
          key={baris.key}
          nomor={ke + 1}
          baris={baris}
          katalog={katalog}
          terkunci={terkunci}
          ganti={ganti}
          hapus={hapus}
        />
      ))}
      <TombolTambahDaftar
        label="Tambah pekerjaan"
        disabled={terkunci}
        onPress={() => form.change(({ baris }) => ({ baris: [...baris, barisPekerjaanKosong()] }))}
      />
    </FormSection>
  );
}

interface BarisProps {
  baris: BarisPekerjaanWo;
  nomor: number;
  katalog: KatalogWo;
  terkunci: boolean;
  ganti: (key: string, cara: (lama: BarisPekerjaanWo) => BarisPekerjaanWo) => void;
  hapus: (baris: BarisPekerjaanWo) => void;
}

const kunciEntri = ({ kategori, jenis, item }: PekerjaanEntry) => `${kategori}|${jenis}|${item}`;

const Baris = memo(function Baris({ baris, nomor, katalog, terkunci, ganti, hapus }: BarisProps) {
  const { master, entries, isLoading } = katalog;
  const { key, kategoriPkr, jenisPkr, item, tindakan, jumlah, satuan } = baris;
  const opsi = opsiBarisPekerjaan(master, baris);
  const ubah = (cara: (lama: BarisPekerjaanWo) => BarisPekerjaanWo) => ganti(key, cara);
  const tanpaTindakan = opsi.tindakan.length === 0;
  return (
    <BingkaiBaris
      judul={`PEKERJAAN #${nomor}`}
      labelHapus={`Hapus pekerjaan #${nomor}`}
      disabled={terkunci}
      onHapus={() => hapus(baris)}
    >
      <QuickSearchField
        entries={entries}
        getKey={kunciEntri}
        getTitle={(entri) => entri.item}
        getSubtitle={(entri) => gabungTeks(' · ', [entri.kategori, entri.jenis])}
        placeholder="Cari item pekerjaan…"
        emptyText="Tidak ada item yang cocok dengan “{q}”"
        onPick={(entri) => ubah((lama) => isiBarisDariCari(lama, entri))}
      />
      <WilayahPickerGroup>
        <PickerModal
          variant="row"
          label="Kategori"
          value={kategoriPkr}
          options={opsi.kategori}
          placeholder={isLoading ? 'Memuat…' : opsi.kategori.length === 0 ? 'Master pekerjaan kosong' : undefined}
          disabled={terkunci || opsi.kategori.length === 0}
          onChange={(nilai) => nilai !== kategoriPkr && ubah((lama) => ubahKategoriBaris(lama, nilai))}
        />
        <PickerModal
          variant="row"
          label="Jenis"
          value={jenisPkr}
          options={opsi.jenis}
          disabled={terkunci || !kategoriPkr}
          onChange={(nilai) => nilai !== jenisPkr && ubah((lama) => ubahJenisBaris(master, lama, nilai))}
        />
        {(opsi.jenisPunyaItem || !!item) && (
          <PickerModal
            variant="row"
            label="Item"
            value={item}
            options={opsi.item}
            disabled={terkunci || !jenisPkr}
            onChange={(nilai) => nilai !== item && ubah((lama) => ubahItemBaris(master, lama, nilai))}
          />
        )}
        <PickerModal
          variant="row"
          label="Tindakan"
          value={tindakan}
          options={opsi.tindakan}
          placeholder={tanpaTindakan ? 'Tanpa tindakan' : undefined}
          disabled={terkunci || !jenisPkr || (opsi.jenisPunyaItem && !item) || tanpaTindakan}
          onChange={(nilai) => ubah((lama) => ({ ...lama, tindakan: nilai }))}
        />
        <BarisJumlah
          value={jumlah}
          placeholder="—"
          onChangeText={(teks) => ubah((lama) => ({ ...lama, jumlah: teks }))}
        />
        <WilayahInputRow
          label="Satuan"
          value={satuan}
          placeholder="mis. unit"
          disabled={terkunci}
          onChangeText={(teks) => ubah((lama) => ({ ...lama, satuan: teks }))}
        />
      </WilayahPickerGroup>
    </BingkaiBaris>
  );
});
