import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { KartuGrid, ThumbBox } from '@/components/daftar/KartuGrid';
import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { LaporanSyncBadge } from '@/components/sync/LaporanSyncBadge';
import { LABEL_ALAT, LABEL_TINGKAT, tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { warnaTingkat } from '@/features/inspeksi-rutin/warna';
import { peranPembuat } from '@/shared/dashboard/status-laporan';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { DRAFT_FLAG, PENDING_FLAG, REFUSED_FLAG } from '@/shared/offline/merge-pending';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import type { LaporanSyncStatus } from '@/shared/sync/hooks-laporan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import { gabungTeks, toProperCase } from '@/shared/util/teks';
import { useSekarang } from '@/shared/util/use-sekarang';

import { fotoTemuan, judulTemuan, ringkasItem, waktuTemuan, type BarisTemuan } from '../../daftar';
import { labelStatusTemuan, umurTemuanHari, warnaUmurTemuan } from '../../status';
import { ringkasTierBaris } from '../../tier';

interface ItemProps {
  row: BarisTemuan;
  onBuka: (row: BarisTemuan) => void;
}

const batal = ({ status }: BarisTemuan) => status?.toUpperCase() === 'CANCELLED';

function Status({ row }: { row: BarisTemuan }) {
  const { pudar, bahaya } = useWarna();
  if (row[REFUSED_FLAG]) return <TeksStatus label="Ditolak server" warna={bahaya} />;
  return <TeksStatus label={labelStatusTemuan(row.status)} warna={STATUS_TEMUAN_COLOR[row.status ?? ''] ?? pudar} />;
}

/** For how long a finding has waited. Nothing on its first day. */
function Umur({ row }: { row: BarisTemuan }) {
  const palet = useWarna();
  const hari = umurTemuanHari(row, useSekarang()) ?? 0;
  if (hari <= 0) return null;
  return (
    <Text aria-label={`berumur ${hari} hari`} style={[gaya.tanda, { color: warnaUmurTemuan(hari, palet) }]}>
      {`${hari} hari`}
    </Text>
  );
}

/** Marks a finding of the measuring instruments, with its level. */
function TandaTier({ row }: { row: BarisTemuan }) {
  const palet = useWarna();
  const ringkas = ringkasTierBaris(row);
  if (!ringkas && tierDari(row.tier) !== 2) return null;
  const tingkat = ringkas && LABEL_TINGKAT[ringkas.tingkat];
  const ucapan = gabungTeks(', ', [
    'Tier 2',
    tingkat && `tingkat ${tingkat}`,
    ringkas?.alat.map((alat) => LABEL_ALAT[alat]).join(' & '),
  ]);
  const color = ringkas ? warnaTingkat(ringkas.tingkat, palet.gelap) : palet.redup;
  return (
    <Text numberOfLines={1} aria-label={ucapan} style={[gaya.tanda, { color }]}>
      {tingkat ? `Tier 2 · ${tingkat}` : 'Tier 2'}
    </Text>
  );
}

interface BarisProps extends ItemProps {
  /** The address of the substation. */
  alamat: string | null | undefined;
  sync: LaporanSyncStatus | undefined;
}

export const TemuanRowItemBase = memo(function TemuanRowItemBase({ row, alamat, sync, onBuka }: BarisProps) {
  const { teks, lainnya } = ringkasItem(row);
  const pembuat = (row.createdByName || row.createdByEmail || '').trim();
  const nama = (pembuat.includes('@') ? pembuat.toLowerCase() : toProperCase(pembuat)) || '—';
  const draf = !!row[DRAFT_FLAG];
  const menunggu = !draf && !row[REFUSED_FLAG] && (row[PENDING_FLAG] === true || !row.idLaporan?.trim());
  return (
    <View style={batal(row) && gaya.batal}>
      <KerangkaBaris foto={<ThumbBox uri={fotoTemuan(row, PHOTO_WIDTH.LIST)} />} onPress={() => onBuka(row)}>
        <LajurBaris
          kanan={
            <>
              {!row[REFUSED_FLAG] && <LaporanSyncBadge status={sync} />}
              <Status row={row} />
              <Umur row={row} />
            </>
          }
        >
          <JudulBaris lanjutan={alamat} warna={batal(row) ? 'sekunderLembut' : undefined}>
            {judulTemuan(row)}
          </JudulBaris>
        </LajurBaris>
        <LajurBaris kanan={<TeksKecil>{waktuTemuan(row)}</TeksKecil>}>
          <TeksBaris>{lainnya > 0 ? `${teks}  +${lainnya} item` : teks}</TeksBaris>
        </LajurBaris>
        <LajurBaris
          kanan={
            <>
              <TandaTier row={row} />
              {(draf || menunggu) && <LaporanIdLabel draft={draf} pending={menunggu} style={gaya.nomor} />}
            </>
          }
        >
          <TeksKecil>{gabungTeks(' · ', [nama, peranPembuat(row)])}</TeksKecil>
        </LajurBaris>
      </KerangkaBaris>
    </View>
  );
});

export const TemuanGridItemBase = memo(function TemuanGridItemBase({ row, onBuka }: ItemProps) {
  const { teks, lainnya } = ringkasItem(row);
  return (
    <View style={[gaya.kartu, batal(row) && gaya.batal]}>
      <KartuGrid
        uri={fotoTemuan(row, PHOTO_WIDTH.TILE)}
        judul={judulTemuan(row)}
        keterangan={lainnya > 0 ? `${teks} +${lainnya}` : teks}
        status={
          <>
            <Status row={row} />
            <TandaTier row={row} />
            <Umur row={row} />
          </>
        }
        jam={waktuTemuan(row)}
        onPress={() => onBuka(row)}
      />
    </View>
  );
});

const gaya = StyleSheet.create({
  batal: { opacity: 0.55 },
  kartu: { flexGrow: 1 },
  tanda: { fontSize: fontSize.hint, lineHeight: 16, fontWeight: '600' },
  nomor: { fontSize: fontSize.hint, lineHeight: 16 },
});
