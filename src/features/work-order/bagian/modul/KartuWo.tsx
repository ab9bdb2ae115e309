import { memo } from 'react';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { KartuGrid, ThumbBox } from '@/components/daftar/KartuGrid';
import { useFotoGagal } from '@/components/foto/use-foto-gagal';
import { buildFotoTemuanUrl, buildFotoWorkOrderUrl, PHOTO_WIDTH } from '@/shared/foto/alamat';
import { useWarna } from '@/shared/ui/tema';
import { jamLokal } from '@/shared/util/hari';
import { gabungTeks } from '@/shared/util/teks';

import { jenisWo } from '../../jenis';
import type { WorkOrder } from '../../rekaman';
import { labelPeran, objekWo } from '../../statistik';
import { labelStatusWo } from '../../status';
import { formatTenggat } from '../../teks';
import { WARNA_TERLAMBAT, WARNA_TITIK_STATUS_WO } from '../../warna';

const LEBAR_MINI = 160;

interface KartuWoProps {
  wo: WorkOrder;
  terlambat: boolean;
  onPress: (id: string) => void;
}

/** The first reference photo, else the finding's. */
function urlFoto({ id, fotoRujukanUrls, temuanId }: WorkOrder, width: number): string | null {
  if (fotoRujukanUrls.length > 0) return buildFotoWorkOrderUrl(id, 0, { width });
  return temuanId ? buildFotoTemuanUrl(temuanId, 0, { grup: 'kondisi', width }) : null;
}

function Status({ status }: WorkOrder) {
  const { pudar } = useWarna();
  const dikenal = Object.hasOwn(WARNA_TITIK_STATUS_WO, status);
  const warna = dikenal ? WARNA_TITIK_STATUS_WO[status as keyof typeof WARNA_TITIK_STATUS_WO] : pudar;
  return <TeksStatus label={labelStatusWo(status)} warna={warna} />;
}

const jenisDanUlp = ({ modul, ulp }: WorkOrder) => gabungTeks(' · ', [jenisWo(modul)?.label, ulp]) || '—';

/** A work order in the list of a module. */
export const KartuWo = memo(function KartuWo({ wo, terlambat, onPress }: KartuWoProps) {
  const { kodeGardu, namaGardu, peranPenerima } = wo;
  const uri = urlFoto(wo, LEBAR_MINI);
  const [gagal, saatGagal] = useFotoGagal(uri);
  const bernama = kodeGardu && namaGardu;
  const tenggat = formatTenggat(wo.tenggat);
  return (
    <KerangkaBaris
      label={`${wo.kode}, ${labelStatusWo(wo.status)}`}
      foto={<ThumbBox uri={gagal ? null : uri} onError={saatGagal} />}
      onPress={() => onPress(wo.id)}
    >
      <LajurBaris kanan={<Status {...wo} />}>
        <JudulBaris lanjutan={bernama ? namaGardu : null}>{bernama ? kodeGardu : objekWo(wo)}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={<TeksKecil>{jamLokal(wo.createdAt)}</TeksKecil>}>
        <TeksBaris>{jenisDanUlp(wo)}</TeksBaris>
      </LajurBaris>
      <LajurBaris
        kanan={
          tenggat &&
          (terlambat ? (
            <TeksStatus label={`Terlambat · ${tenggat}`} warna={WARNA_TERLAMBAT} />
          ) : (
            <TeksKecil>{`Tenggat ${tenggat}`}</TeksKecil>
          ))
        }
      >
        <TeksKecil>{peranPenerima ? labelPeran(peranPenerima) : '—'}</TeksKecil>
      </LajurBaris>
    </KerangkaBaris>
  );
});

/** A work order as a tile with a large photo. */
export const KartuGridWo = memo(function KartuGridWo({ wo, terlambat, onPress }: KartuWoProps) {
  return (
    <KartuGrid
      uri={urlFoto(wo, PHOTO_WIDTH.TILE)}
      judul={wo.kodeGardu ?? objekWo(wo)}
      keterangan={jenisDanUlp(wo)}
      jam={jamLokal(wo.createdAt)}
      status={
        <>
          <Status {...wo} />
          {terlambat && <TeksStatus label="Terlambat" warna={WARNA_TERLAMBAT} />}
        </>
      }
      onPress={() => onPress(wo.id)}
    />
  );
});
