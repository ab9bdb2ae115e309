import { useMemo, useState } from 'react';

import { totalNilai, type BacaAngka } from '@/shared/dashboard/kelompok';
import type { DimensiSaring } from '@/shared/dashboard/saring';
import { hitungLaporan, type KartuTindakan, type KelompokStatus } from '@/shared/dashboard/status-laporan';
import { useSaringDasbor, type SaringDasbor } from '@/shared/dashboard/use-saring-dasbor';
import { isRefusedRow } from '@/shared/offline/merge-pending';
import { ingat } from '@/shared/util/ingat';

import type { ChipSaringAktifProps } from './ChipSaringAktif';
import type { PanelRingkasProps } from './PanelRingkas';

/** Makes a figure a filter: spread it into an `ItemAngka`. */
export interface Saklar {
  aktif: boolean;
  onPress: () => void;
}

export interface Dasbor<T> extends SaringDasbor<T> {
  dimensi: readonly DimensiSaring<T>[];
  /** The sum over the filtered rows. It is remembered by the function, which should be a constant. */
  total: (nilai: BacaAngka<T>) => number;
  /** Toggles one value of a dimension. */
  saklar: (key: string, nilai: string) => Saklar;
  /** Toggles one of the dashboard's cards or status groups, drawn or not. */
  saklarKartu: (kartu: Pick<KelompokStatus<T>, 'key'>) => Saklar;
  /** Takes back every selection, also the card's. */
  reset: () => void;
  /** Makes a chart over the period a filter: spread it into the chart. */
  waktu: { saring: readonly string[]; onSaring: (nilai: string) => void };
  panel: Omit<PanelRingkasProps, 'kpi'>;
  chips: ChipSaringAktifProps;
}

interface Golongan<T> {
  kartu?: readonly KartuTindakan<T>[];
  kelompok?: readonly KelompokStatus<T>[];
  /** Cards that the panel doesn't draw. Only a headline figure chooses them, with `saklarKartu`. */
  kartuAngka?: readonly KelompokStatus<T>[];
  /** What the chosen one is called in its chip, where it is no status. */
  sebutan?: string;
}

const TIDAK_ADA = [] as const;
const CHIP_KARTU = 'kartu-terpilih';

/** The whole filter of a dashboard: its dimensions, and one chosen card or status group. Keep all lists stable. */
export function useDasbor<T extends object>(
  rows: readonly T[],
  dimensi: readonly DimensiSaring<T>[],
  { kartu = TIDAK_ADA, kelompok = TIDAK_ADA, kartuAngka = TIDAK_ADA, sebutan = 'Status' }: Golongan<T> = {},
): Dasbor<T> {
  const [kunciKartu, setKunciKartu] = useState<string>();
  const terpilih = [...kartu, ...kelompok, ...kartuAngka].find(({ key }) => key === kunciKartu);
  const dihitung = useMemo(() => rows.filter((row) => !isRefusedRow(row)), [rows]);
  const saring = useSaringDasbor(dihitung, dimensi, terpilih?.cocok);

  // The counts leave the chosen card out, so that the other cards keep their numbers.
  const { dasar } = saring;
  const jumlahKartu = useMemo(() => hitungLaporan(dasar, kartu), [dasar, kartu]);
  const jumlahStatus = useMemo(() => hitungLaporan(dasar, kelompok), [dasar, kelompok]);

  return useMemo(() => {
    const alihKartu = (key: string) => setKunciKartu((kini) => (kini === key ? undefined : key));
    function reset() {
      saring.lepasSemua();
      setKunciKartu(undefined);
    }
    return {
      ...saring,
      dimensi,
      total: ingat((nilai: BacaAngka<T>) => totalNilai(saring.tersaring, nilai) ?? 0),
      saklar: (key, nilai) => ({ aktif: saring.pilihan(key).includes(nilai), onPress: () => saring.alih(key, nilai) }),
      saklarKartu: ({ key }) => ({ aktif: key === terpilih?.key, onPress: () => alihKartu(key) }),
      reset,
      waktu: { saring: saring.pilihan('waktu'), onSaring: (nilai) => saring.alih('waktu', nilai) },
      panel: { kartu, jumlahKartu, kelompok, jumlahStatus, aktif: terpilih?.key, onPilih: alihKartu },
      chips: {
        chip: terpilih ? [{ key: CHIP_KARTU, teks: `${sebutan}: ${terpilih.label}` }, ...saring.chip] : saring.chip,
        onLepas: ({ key, nilai }) => (key === CHIP_KARTU ? setKunciKartu(undefined) : saring.lepas(key, nilai)),
        onLepasSemua: reset,
      },
    };
  }, [saring, dimensi, terpilih, kartu, jumlahKartu, kelompok, jumlahStatus, sebutan]);
}
