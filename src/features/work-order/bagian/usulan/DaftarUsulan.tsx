import Sparkles from 'lucide-react-native/icons/sparkles';
import { useCallback, useMemo } from 'react';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import type { Segar } from '@/components/daftar/segar';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import { bisaPilihUsulan, type UsulanWo } from '../../usulan/aturan';
import { KartuUsulan } from './KartuUsulan';

const RUANG_BILAH = 160;
const RUANG_BIASA = 40;

interface DaftarUsulanProps {
  rows: readonly UsulanWo[];
  /** All that the server proposes. Undefined without an answer: then nobody knows whether there are any. */
  semua: readonly UsulanWo[] | undefined;
  memuat: boolean;
  segar: Segar;
  saringan: string;
  modePilih: boolean;
  pilihan: readonly UsulanWo[];
  onKetuk: (b: UsulanWo) => void;
}

const kunciUsulan = ({ kunci }: UsulanWo) => kunci;

/** The proposals as cards, of which several can be chosen at once. */
export function DaftarUsulan(props: DaftarUsulanProps) {
  const { rows, semua, memuat, segar, saringan, modePilih, pilihan, onKetuk } = props;
  const seksi = useMemo(() => (rows.length > 0 ? [{ title: '', data: rows }] : []), [rows]);
  const baris = useCallback(
    (b: UsulanWo) => (
      <KartuUsulan
        b={b}
        modePilih={modePilih}
        dipilih={pilihan.includes(b)}
        bisaPilih={bisaPilihUsulan(b, pilihan)}
        onKetuk={onKetuk}
      />
    ),
    [modePilih, pilihan, onKetuk],
  );
  function pengganti() {
    if (memuat) return <KeadaanMemuat />;
    if (!semua) return null;
    const kosong = semua.length === 0;
    return (
      <EmptyState
        Icon={Sparkles}
        variant="compact"
        title={kosong ? 'Tidak ada usulan WO' : 'Tidak ada yang cocok'}
        subtitle={
          kosong
            ? 'Usulan muncul dari pengukuran Siang/Malam yang disetujui: unbalance > 20 % di kedua waktu, beban > 100 %, atau tegangan turun > 10 %.'
            : 'Longgarkan saringan jenis atau prioritas.'
        }
      />
    );
  }
  return (
    <DaftarSeksi
      seksi={seksi}
      kunci={kunciUsulan}
      baris={baris}
      terpisah
      saringan={saringan}
      segar={segar}
      ruangBawah={modePilih ? RUANG_BILAH : RUANG_BIASA}
      ListEmptyComponent={pengganti()}
    />
  );
}
