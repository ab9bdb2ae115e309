import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { memo, useMemo } from 'react';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { ChipSaran } from '@/components/form/ChipSaran';
import { RowSummaryCard } from '@/components/form/DaftarBaris';
import { FormSection } from '@/components/form/FormSection';
import { BarisJumlah } from '@/components/form/KmsStepper';
import { PickerModal } from '@/components/form/PickerModal';
import { QuickSearchField } from '@/components/form/QuickSearchField';
import type { Form } from '@/shared/form/form';
import { kunciPekerjaan, type SaranPekerjaan } from '@/shared/form/suggestions';
import { golonganPekerjaan, namaPekerjaan, perTindakan } from '@/shared/laporan/rincian';
import type { PekerjaanEntry } from '@/shared/master/aturan';
import type { KatalogPekerjaan } from '@/shared/master/opsi';
import { opsiKolom } from '@/shared/master/saring';
import { Text } from '@/shared/ui/Text';
import { gabungTeks } from '@/shared/util/teks';

import { isiDariEntri, pekerjaanBaru, pekerjaanSiap, type DenganPekerjaan, type ItemPekerjaanIsian } from './baris';
import { BingkaiBaris, TambahBaris, teksJumlah, TombolSimpanBaris } from './BingkaiBaris';
import { pilihanSaran, useDaftarBaris, type AksiBaris } from './use-daftar-baris';

const kunciEntri = ({ kategori, jenis, item }: Pick<PekerjaanEntry, 'kategori' | 'jenis' | 'item'>) =>
  kunciPekerjaan(kategori, jenis, item);

interface KartuItemPekerjaanProps {
  form: Form<DenganPekerjaan>;
  katalog: KatalogPekerjaan;
  saran: readonly SaranPekerjaan[];
  required?: boolean;
}

/** The work that was done, by action. Rows are filled in one at a time and then folded. */
export function KartuItemPekerjaan({ form, katalog, saran, required }: KartuItemPekerjaanProps) {
  const { useEntries } = katalog;
  const [items, aksi] = useDaftarBaris(form, 'items', pekerjaanSiap);
  const entries = useEntries();
  const perKunci = useMemo(() => new Map(entries.map((entri) => [kunciEntri(entri), entri])), [entries]);
  const terpakai = items.map(({ kategoriPkr, jenisPkr, item }) => kunciPekerjaan(kategoriPkr, jenisPkr, item));

  function tambahSaran(kunci: string): void {
    const entri = perKunci.get(kunci);
    if (entri) aksi.tambah(pekerjaanBaru({ ...isiDariEntri(entri), satuan: entri.satuan }));
  }

  return (
    <FormSection Icon={ClipboardList} title="Item Pekerjaan" description={`${items.length} item`} required={required}>
      <ChipSaran pilihan={pilihanSaran(saran.map(kunciEntri), perKunci, terpakai)} onPilih={tambahSaran} />
      {/* One flat list, so that a row keeps its open sheet when a choice moves it to another group. */}
      {perTindakan(items).flatMap(({ label, baris }) => [
        <Text key={`kelompok ${baris[0]?.key}`} variant="rubrik" warna="sekunder">
          {`${label.toUpperCase()} · ${baris.length}`}
        </Text>,
        ...baris.map((satu) => (
          <BarisPekerjaan key={satu.key} baris={satu} nomor={items.indexOf(satu) + 1} katalog={katalog} aksi={aksi} />
        )),
      ])}
      <TambahBaris
        daftar={items}
        kosong={{ judul: 'Belum ada item pekerjaan', keterangan: 'Minimal 1 item.' }}
        label="Tambah item pekerjaan"
        onTambah={() => aksi.tambah(pekerjaanBaru())}
      />
    </FormSection>
  );
}

interface BarisProps {
  baris: ItemPekerjaanIsian;
  nomor: number;
  katalog: KatalogPekerjaan;
  aksi: AksiBaris<ItemPekerjaanIsian>;
}

const BarisPekerjaan = memo(function BarisPekerjaan(props: BarisProps) {
  const { baris, nomor, aksi } = props;
  if (!baris.terlipat) return <ItemRowEditor {...props} />;
  return (
    <RowSummaryCard
      badge={`ITEM #${nomor}`}
      sentence={namaPekerjaan(baris)}
      subtitle={baris.item.trim() && golonganPekerjaan(baris)}
      chip={teksJumlah(baris)}
      onEdit={() => aksi.ubah(baris.key, { terlipat: false })}
      onRemove={() => aksi.hapus(baris.key)}
    />
  );
});

function ItemRowEditor({ baris, nomor, katalog, aksi }: BarisProps) {
  const { useEntries, useKategori, useJenis, useItem, useTindakan } = katalog;
  const { kategoriPkr, jenisPkr, item, tindakan, jumlah, satuan } = baris;
  const entries = useEntries();
  const opsiKategori = useKategori();
  const opsiJenis = useJenis(kategoriPkr);
  const opsiItem = useItem(kategoriPkr, jenisPkr);
  const opsiTindakan = useTindakan(kategoriPkr, jenisPkr, item);
  const siap = pekerjaanSiap(baris);
  const ubah = (perubahan: Partial<ItemPekerjaanIsian>) => aksi.ubah(baris.key, perubahan);

  function pilihItem(nama: string): void {
    const opsi = opsiItem.find((satu) => satu.item === nama);
    ubah({ item: nama, satuan: opsi?.satuan || satuan, tindakan: opsi?.tindakan || tindakan });
  }

  return (
    <BingkaiBaris judul={`ITEM #${nomor}`} onHapus={() => aksi.hapus(baris.key)}>
      <QuickSearchField
        entries={entries}
        getKey={kunciEntri}
        getTitle={(entri) => entri.item}
        getSubtitle={({ kategori, jenis }) => gabungTeks(' · ', [kategori, jenis])}
        placeholder="Cari item pekerjaan…"
        emptyText="Tidak ada item yang cocok dengan “{q}”"
        onPick={(entri) => ubah({ ...isiDariEntri(entri), satuan: entri.satuan || satuan })}
      />
      <WilayahPickerGroup>
        <PickerModal
          variant="row"
          label="Kategori"
          value={kategoriPkr}
          options={opsiKategori}
          searchPlaceholder="Cari kategori…"
          onChange={(pilihan) => pilihan !== kategoriPkr && ubah({ kategoriPkr: pilihan, jenisPkr: '', item: '' })}
        />
        <PickerModal
          variant="row"
          label="Jenis"
          value={jenisPkr}
          options={opsiJenis}
          disabled={!kategoriPkr}
          searchable
          searchPlaceholder="Cari jenis pekerjaan…"
          onChange={(pilihan) => pilihan !== jenisPkr && ubah({ jenisPkr: pilihan, item: '' })}
        />
        <PickerModal
          variant="row"
          label="Item"
          value={item}
          options={opsiKolom(opsiItem, 'item')}
          disabled={!jenisPkr}
          searchable
          searchPlaceholder="Cari item…"
          // A finding may fill in a kind that the catalogue doesn't have.
          emptyText={
            opsiItem.length === 0 ? 'Jenis ini tidak punya item. Ganti Jenis, atau pakai pencarian.' : undefined
          }
          onChange={pilihItem}
        />
        {siap && (
          <PickerModal
            variant="row"
            label="Tindakan"
            value={tindakan}
            options={opsiTindakan}
            onChange={(pilihan) => ubah({ tindakan: pilihan })}
          />
        )}
        {siap && <BarisJumlah value={jumlah} satuan={satuan} onChangeText={(teks) => ubah({ jumlah: teks })} />}
      </WilayahPickerGroup>
      {siap && <TombolSimpanBaris label="Simpan item" jumlah={jumlah} onPress={() => ubah({ terlipat: true })} />}
    </BingkaiBaris>
  );
}
