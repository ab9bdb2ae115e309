import type { UseQueryResult } from '@tanstack/react-query';
import { View } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { Keterangan } from '@/components/form/FormSection';
import { PickerModal } from '@/components/form/PickerModal';
import { normalizeError } from '@/shared/api/client';
import { Text } from '@/shared/ui/Text';
import type { NamaWarna } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtBulat } from '@/shared/util/angka';

import { SUB_ULP_BAWAAN, SUB_ULP_SEMUA } from '../../buat/sub-ulp';
import type { OpsiSubUlpWo } from '../../rekaman';

interface PilihSubUlpProps {
  /** The one ULP of the work. Null when there is none or more than one; `tanpaUlp` says so. */
  ulpKey: string | null;
  tanpaUlp: string;
  online: boolean;
  q: Pick<UseQueryResult<OpsiSubUlpWo>, 'data' | 'isLoading' | 'error'>;
  nilai: string;
  /** Offers to follow each substation's own sub-ULP. */
  labelBawaan: string | null;
  onUbah: (nilai: string) => void;
  disabled?: boolean;
  keterangan?: string;
}

function opsiDari(data: OpsiSubUlpWo | undefined, labelBawaan: string | null) {
  const petugas = (jumlah: number) => `${fmtBulat(jumlah)} petugas`;
  return [
    ...(labelBawaan ? [{ key: SUB_ULP_BAWAAN, label: labelBawaan }] : []),
    { key: SUB_ULP_SEMUA, label: data ? `Semua sub ULP (${petugas(data.semua)})` : 'Semua sub ULP' },
    ...(data?.opsi ?? []).map((satu) => ({ key: satu.key, label: `${satu.label} · ${petugas(satu.petugas)}` })),
  ];
}

/** The one thing to say about the choice, if there is any. */
function kabar({ online, q, nilai }: PilihSubUlpProps): { teks: string; warna: NamaWarna } | null {
  const { data, isLoading, error } = q;
  if (!online) return { teks: 'Daftar sub ULP dimuat saat online.', warna: 'redup' };
  if (isLoading) return { teks: 'Memuat sub ULP…', warna: 'redup' };
  if (error) return { teks: `Gagal memuat sub ULP: ${normalizeError(error).message}`, warna: 'bahaya' };
  const semua = nilai === SUB_ULP_SEMUA;
  const petugas = semua ? data?.semua : data?.opsi.find(({ key }) => key === nilai)?.petugas;
  if (petugas === 0) {
    const tempat = semua ? 'ber-sub ULP di ULP ini' : 'di sub ULP ini';
    return { teks: `Belum ada akun Yantek aktif ${tempat} — WO tidak akan diterima siapa pun.`, warna: 'pendingTeks' };
  }
  return data?.opsi.length === 0 ? { teks: 'ULP ini belum punya sub ULP di master unit.', warna: 'redup' } : null;
}

/** Chooses which service crews get a work order, and warns when that is nobody. */
export function PilihSubUlp(props: PilihSubUlpProps) {
  const { ulpKey, tanpaUlp, q, nilai, labelBawaan, onUbah, disabled, keterangan } = props;
  if (!ulpKey) {
    return (
      <View style={{ gap: spacing.xs }}>
        <WilayahPickerGroup>
          <PickerModal variant="row" label="Sub ULP" value={null} options={[]} disabled onChange={() => {}} />
        </WilayahPickerGroup>
        <Keterangan>{tanpaUlp}</Keterangan>
      </View>
    );
  }
  const opsi = opsiDari(q.data, labelBawaan);
  const kata = kabar(props);
  const tanpaSubUlp = q.data?.tanpaSubUlp ?? 0;
  return (
    <View style={{ gap: spacing.xs }}>
      <WilayahPickerGroup>
        <PickerModal
          variant="row"
          label="Sub ULP"
          required
          value={opsi.find(({ key }) => key === nilai)?.label ?? null}
          options={opsi.map(({ label }) => label)}
          disabled={disabled}
          onChange={(label) => {
            const dipilih = opsi.find((satu) => satu.label === label);
            if (dipilih) onUbah(dipilih.key);
          }}
        />
      </WilayahPickerGroup>
      {keterangan ? <Keterangan>{keterangan}</Keterangan> : null}
      {kata && (
        <Text variant="keterangan" warna={kata.warna}>
          {kata.teks}
        </Text>
      )}
      {tanpaSubUlp > 0 && (
        <Text variant="keterangan">
          {`${fmtBulat(tanpaSubUlp)} petugas Yantek di ULP ini belum punya sub ULP di akunnya dan tidak menerima WO.`}
        </Text>
      )}
    </View>
  );
}
