import MapPin from 'lucide-react-native/icons/map-pin';
import { useState } from 'react';

import { WilayahInputRow, WilayahPickerGroup } from '@/components/form/BarisForm';
import { CariSegmen } from '@/components/form/CariSegmen';
import { FormSection } from '@/components/form/FormSection';
import { LockedBanner } from '@/components/form/LockedBanner';
import { PickerModal } from '@/components/form/PickerModal';
import type { Titik } from '@/components/form/titik/aturan';
import { PemilihWilayah } from '@/components/wilayah/PemilihWilayah';
import { RecentWilayahPicker } from '@/components/wilayah/RecentWilayahPicker';
import { SaranSegmenTerdekat } from '@/components/wilayah/SaranSegmenTerdekat';
import { WilayahSummaryCard } from '@/components/wilayah/WilayahSummaryCard';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { jarakKeSegmen } from '@/shared/geo/jarak';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { useSubUlpOptions } from '@/shared/master/wilayah';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';
import type { WilayahMemory } from '@/shared/wilayah/wilayah-memory';

import { PilihanTingkat } from './PilihanTingkat';
import { useScopeForm } from './use-scope-form';
import { useSegmenTerdekat } from './use-segmen-terdekat';
import { useWilayahTerakhir } from './use-wilayah-terakhir';
import {
  batasUlp,
  pilihTingkat,
  segmenDari,
  terapkanWilayah,
  tingkatMilikSendiri,
  type Tingkat,
  type Wilayah,
} from './wilayah';

type FormWilayah = Form<Wilayah & Titik>;

interface BagianWilayahProps {
  form: FormWilayah;
  lokasi: PenampungLokasi;
  /** Offers its areas beside the search and the nearest segments. Without it there are only the pickers, and no distance. */
  memory?: WilayahMemory;
  /** Why the area can't be changed, such as "Dari temuan". */
  terkunci?: string;
  subUlp?: 'wajib' | 'opsional';
  /** The levels that have no required mark. */
  opsional?: readonly Tingkat[];
  /** A segment can be chosen without its zone. */
  zonaBebas?: boolean;
  /** An edit shows the user's own units. With this, it can't move the report out of them, or with "semua" out of any. */
  unitTetap?: boolean | 'semua';
}

const SEMUA_UNIT = { up3: true, ulp: true };

/** Where the work was done: shortcuts and pickers until the area is complete, then one line. */
export function BagianWilayah(props: BagianWilayahProps) {
  const { form, lokasi, memory, terkunci, subUlp, opsional, zonaBebas, unitTetap } = props;
  const wilayah = useValue(form, (isian) => ({ ...segmenDari(isian), subUlp: isian.subUlp }));
  const [wilayahEditing, setWilayahEditing] = useState(false);
  /** The segment that was the nearest to a place which the phone knew only roughly. */
  const [perkiraan, setPerkiraan] = useState('');
  const lengkap = Boolean(wilayah.up3 && wilayah.ulp && wilayah.zona && wilayah.segmen);
  const milikSendiri = tingkatMilikSendiri(wilayah, useScopeForm(form));
  const onEdit = () => setWilayahEditing(true);

  function terapkan(baru: SegmenWilayah, { kasar = false } = {}): void {
    form.change((lama) => terapkanWilayah(lama, baru));
    setPerkiraan(kasar ? baru.segmen : '');
    setWilayahEditing(false);
  }

  function pilih(tingkat: Tingkat, nilai: string): void {
    form.change((lama) => pilihTingkat(lama, tingkat, nilai));
    setPerkiraan('');
    if (tingkat === 'segmen') setWilayahEditing(false);
  }

  return (
    <FormSection Icon={MapPin} title="Wilayah" required>
      {terkunci && !lengkap && <LockedBanner label="Wilayah dikunci dari data temuan" />}
      <PemilihWilayah
        lengkap={lengkap}
        sebagian={wilayah.penyulang !== ''}
        mengubah={wilayahEditing && !terkunci}
        onBatalUbah={() => setWilayahEditing(false)}
        ringkasan={
          memory ? (
            <Ringkasan
              form={form}
              lokasi={lokasi}
              wilayah={wilayah}
              terkunci={terkunci}
              perkiraan={perkiraan === wilayah.segmen}
              onEdit={onEdit}
            />
          ) : (
            <WilayahSummaryCard {...wilayah} terkunci={terkunci} onEdit={onEdit} />
          )
        }
        pintasan={
          memory &&
          !terkunci && (
            <Pintasan
              form={form}
              lokasi={lokasi}
              wilayah={wilayah}
              memory={memory}
              onTerapkanPreset={terapkan}
              onResetWilayah={() => pilih('penyulang', '')}
            />
          )
        }
      >
        <PilihanTingkat
          wilayah={wilayah}
          opsional={opsional}
          zonaBebas={zonaBebas}
          tetap={form.opening.kind === 'edit' ? {} : milikSendiri}
          terkunci={terkunci ? true : unitTetap === 'semua' ? SEMUA_UNIT : unitTetap && milikSendiri}
          onPilih={pilih}
        />
      </PemilihWilayah>
      {subUlp && !milikSendiri.subUlp && (
        <PilihanSubUlp
          wilayah={wilayah}
          wajib={subUlp === 'wajib'}
          onPilih={(nilai) => form.change({ subUlp: nilai })}
        />
      )}
    </FormSection>
  );
}

interface DiSekitar {
  form: FormWilayah;
  lokasi: PenampungLokasi;
  wilayah: Wilayah;
}

interface RingkasanProps extends DiSekitar {
  terkunci?: string;
  perkiraan: boolean;
  onEdit: () => void;
}

function Ringkasan({ terkunci, perkiraan, onEdit, ...sekitar }: RingkasanProps) {
  const jarakMeter = jarakKeSegmen(useSegmenTerdekat(sekitar).saran, sekitar.wilayah.segmen);
  return (
    <>
      <WilayahSummaryCard {...sekitar.wilayah} jarakMeter={jarakMeter} terkunci={terkunci} onEdit={onEdit} />
      {/* Of the place that is known by now, other segments are the nearest. */}
      {perkiraan && jarakMeter === null && (
        <KotakPesan nada="pending" pesan="Segmen ini dipilih saat posisi masih perkiraan. Periksa lagi segmennya." />
      )}
    </>
  );
}

interface PintasanProps extends DiSekitar {
  memory: WilayahMemory;
  /** `kasar` says that it was only near a place which the phone knows roughly. */
  onTerapkanPreset: (wilayah: SegmenWilayah, asal?: { kasar: boolean }) => void;
  onResetWilayah: () => void;
}

function Pintasan({ memory, onTerapkanPreset, onResetWilayah, ...sekitar }: PintasanProps) {
  const { form, wilayah } = sekitar;
  const { kasar, ...terdekat } = useSegmenTerdekat(sekitar);
  const recentWilayah = useWilayahTerakhir(memory, form);
  const activePresetKey = recentWilayah.findIndex((satu) => memory.matches(satu, wilayah));
  return (
    <>
      <CariSegmen batasUlp={batasUlp(useScopeForm(form))} onPick={onTerapkanPreset} />
      <SaranSegmenTerdekat
        {...terdekat}
        segmenAktif={wilayah.segmen}
        onPick={(segmen) => onTerapkanPreset(segmen, { kasar })}
      />
      {/* A single one looks as if it were chosen, and work without a feeder is hidden from crews that filter by theirs. */}
      {terdekat.saran.length > 0 && !wilayah.penyulang && !wilayah.segmen && (
        <Text variant="label" warna="pendingTeks">
          Belum ada yang dipilih.
        </Text>
      )}
      <RecentWilayahPicker
        recent={recentWilayah}
        activeIndex={activePresetKey < 0 ? null : activePresetKey}
        onPick={(satu) => onTerapkanPreset(satu)}
        onReset={form.opening.kind === 'edit' ? undefined : onResetWilayah}
      />
    </>
  );
}

/** The sub-ULP has a box of its own, because neither a shortcut nor a finding fills it in. */
function PilihanSubUlp({
  wilayah,
  wajib,
  onPilih,
}: {
  wilayah: Wilayah;
  wajib: boolean;
  onPilih: (nilai: string) => void;
}) {
  const options = useSubUlpOptions(wilayah);
  const baris = { label: 'Sub ULP', required: wajib, value: wilayah.subUlp, disabled: !wilayah.ulp };
  return (
    <WilayahPickerGroup>
      {wajib && wilayah.ulp && options.length === 0 ? (
        <WilayahInputRow {...baris} placeholder="Ketik nama Sub ULP" onChangeText={onPilih} />
      ) : (
        <PickerModal
          {...baris}
          variant="row"
          options={options}
          emptyText="Tidak ada Sub ULP untuk ULP ini"
          onChange={onPilih}
        />
      )}
    </WilayahPickerGroup>
  );
}
