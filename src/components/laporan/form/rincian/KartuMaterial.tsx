import Package from 'lucide-react-native/icons/package';
import { memo, useMemo } from 'react';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { ChipSaran } from '@/components/form/ChipSaran';
import { RowSummaryCard } from '@/components/form/DaftarBaris';
import { FormSection } from '@/components/form/FormSection';
import { BarisJumlah } from '@/components/form/KmsStepper';
import { PickerModal } from '@/components/form/PickerModal';
import { QuickSearchField } from '@/components/form/QuickSearchField';
import type { Form } from '@/shared/form/form';
import { kunciMaterial, type SaranMaterial } from '@/shared/form/suggestions';
import { useValue } from '@/shared/form/use-form';
import { usePemilikMaterial } from '@/shared/master/dropdown';
import { cariIdMaster, pilihanPemilik } from '@/shared/master/material';
import {
  useBarisMaterial,
  useMaterialEntries,
  useMaterialItemOptions,
  useMaterialKategoriOptions,
} from '@/shared/master/opsi';
import { opsiKolom } from '@/shared/master/saring';
import { useSisaStokMaterial } from '@/shared/master/use-sisa-stok';

import { materialBaru, materialSiap, type DenganMaterial, type MaterialIsian } from './baris';
import { BingkaiBaris, TambahBaris, teksJumlah, TombolSimpanBaris } from './BingkaiBaris';
import { InfoStokMaterial } from './InfoStokMaterial';
import { pilihanSaran, useDaftarBaris, type AksiBaris } from './use-daftar-baris';

const kunciBaris = ({ kategori, item }: { kategori: string; item: string }) => kunciMaterial(kategori, item);

interface KartuMaterialProps {
  /** Its ULP names the warehouse whose stock is shown. */
  form: Form<DenganMaterial & { ulp: string }>;
  saran: readonly SaranMaterial[];
  /** The line under the title, for this many rows. */
  keterangan?: (baris: number) => string;
}

/** The materials that were used, each with its owner and what is left of it. */
export function KartuMaterial({ form, saran, keterangan = (baris) => `${baris} material` }: KartuMaterialProps) {
  const [materials, aksi] = useDaftarBaris<'materials', MaterialIsian>(form, 'materials', materialSiap);
  const ulp = useValue(form, (isian) => isian.ulp);
  const entries = useMaterialEntries();
  const perKunci = useMemo(() => new Map(entries.map((entri) => [kunciBaris(entri), entri])), [entries]);

  function tambahSaran(kunci: string): void {
    const entri = perKunci.get(kunci);
    if (entri) aksi.tambah({ ...materialBaru({ ...entri }), materialId: entri.id });
  }

  return (
    <FormSection Icon={Package} title="Material" description={keterangan(materials.length)}>
      <ChipSaran
        pilihan={pilihanSaran(saran.map(kunciBaris), perKunci, materials.map(kunciBaris))}
        onPilih={tambahSaran}
      />
      {materials.map((baris, ke) => (
        <BarisMaterial key={baris.key} nomor={ke + 1} baris={baris} ulp={ulp} aksi={aksi} />
      ))}
      <TambahBaris
        daftar={materials}
        kosong={{ judul: 'Belum ada material', keterangan: 'Opsional — tambah bila memakai material.' }}
        label="Tambah material"
        onTambah={() => aksi.tambah(materialBaru())}
      />
    </FormSection>
  );
}

interface BarisProps {
  baris: MaterialIsian;
  nomor: number;
  ulp: string;
  aksi: AksiBaris<MaterialIsian>;
}

const BarisMaterial = memo(function BarisMaterial(props: BarisProps) {
  const { baris, nomor, aksi } = props;
  if (!baris.terlipat) return <MaterialRowEditor {...props} />;
  return (
    <RowSummaryCard
      badge={`MATERIAL #${nomor}`}
      sentence={baris.item.trim() || '—'}
      subtitle={baris.kategori.trim() && `${baris.kategori.trim()} · ${baris.pemilik}`}
      chip={teksJumlah(baris)}
      onEdit={() => aksi.ubah(baris.key, { terlipat: false })}
      onRemove={() => aksi.hapus(baris.key)}
    />
  );
});

function MaterialRowEditor({ baris, nomor, ulp, aksi }: BarisProps) {
  const { kategori, item, jumlah, satuan, materialId, pemilik } = baris;
  const master = useBarisMaterial();
  const entries = useMaterialEntries();
  const opsiKategori = useMaterialKategoriOptions();
  const opsiItem = useMaterialItemOptions(kategori);
  const stok = useSisaStokMaterial(ulp);
  const idMaster = useMemo(
    () => materialId || cariIdMaster(master, { kategori, item, satuan }),
    [master, materialId, kategori, item, satuan],
  );
  const siap = materialSiap(baris);
  const ubah = (perubahan: Partial<MaterialIsian>) => aksi.ubah(baris.key, perubahan);

  function pilihItem(nama: string): void {
    const opsi = opsiItem.find((satu) => satu.item === nama);
    ubah({ item: nama, satuan: opsi?.satuan || satuan, materialId: opsi?.id ?? null });
  }

  return (
    <BingkaiBaris judul={`MATERIAL #${nomor}`} onHapus={() => aksi.hapus(baris.key)}>
      <QuickSearchField
        entries={entries}
        getKey={kunciBaris}
        getTitle={(entri) => entri.item}
        getSubtitle={(entri) => entri.kategori}
        placeholder="Cari material…"
        emptyText="Tidak ada material yang cocok dengan “{q}”"
        onPick={(entri) =>
          ubah({ kategori: entri.kategori, item: entri.item, satuan: entri.satuan || satuan, materialId: entri.id })
        }
      />
      <WilayahPickerGroup>
        <PickerModal
          variant="row"
          label="Kategori"
          value={kategori}
          options={opsiKategori}
          searchPlaceholder="Cari kategori…"
          onChange={(pilihan) => pilihan !== kategori && ubah({ kategori: pilihan, item: '', materialId: null })}
        />
        <PickerModal
          variant="row"
          label="Item"
          value={item}
          options={opsiKolom(opsiItem, 'item')}
          disabled={!kategori}
          searchable
          searchPlaceholder="Cari item…"
          onChange={pilihItem}
        />
        {siap && <BarisPemilikMaterial value={pemilik} onChange={(pilihan) => ubah({ pemilik: pilihan })} />}
        {siap && <BarisJumlah value={jumlah} satuan={satuan} onChangeText={(teks) => ubah({ jumlah: teks })} />}
      </WilayahPickerGroup>
      {siap && <InfoStokMaterial materialId={idMaster} stok={stok} pemilik={pemilik} satuan={satuan} />}
      {siap && <TombolSimpanBaris label="Simpan material" jumlah={jumlah} onPress={() => ubah({ terlipat: true })} />}
    </BingkaiBaris>
  );
}

/** Who owns a material. It stays a choice when the master data has lost it. */
function BarisPemilikMaterial({ value, onChange }: { value: string; onChange: (pemilik: string) => void }) {
  const options = pilihanPemilik(usePemilikMaterial(), value);
  return (
    <PickerModal variant="row" label="Pemilik" value={value} options={options} searchable={false} onChange={onChange} />
  );
}
