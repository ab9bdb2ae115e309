import { KisiData, Sel, SelData } from '@/components/detail/KartuDetail';
import { useWarna } from '@/shared/ui/tema';
import { gabungTeks, toProperCase } from '@/shared/util/teks';

import { labelStatusTemuanSesi, tempatHasil, terlaluJauh } from '../../aturan/teks-hasil';
import type { HasilInspeksi, TemuanHasil } from '../../rekaman';

/** Where a result lies, and how its findings stand. */
export function SelHasil({ hasil }: { hasil: HasilInspeksi }) {
  const { kodeTiang, jarakTiangM, latitude, longitude, urutan, temuan } = hasil;
  const adaTitik = latitude !== null && longitude !== null;
  return (
    <KisiData>
      <Sel
        penuh
        sembunyiKosong
        label="Segmen"
        nilai={tempatHasil(toProperCase(hasil.penyulang), hasil.zona, hasil.segmen)}
        sub={hasil.segmenTerdaftar ? undefined : 'belum digambar di Aset JTM'}
      />
      <SelGardu hasil={hasil} />
      <Sel
        label="Tiang"
        nilai={kodeTiang || 'Tanpa tiang'}
        sub={kodeTiang && jarakTiangM !== null ? `${jarakTiangM} m dari tiang` : undefined}
      />
      <SelData label="Koordinat" nilai={adaTitik ? `${latitude.toFixed(6)}, ${longitude.toFixed(6)}` : null} />
      <SelData label="Objek" nilai={hasil.objek === 'GARDU' ? 'Gardu' : 'Jaringan'} />
      <SelData label="Hasil ke-" nilai={urutan > 0 ? urutan : null} />
      {temuan.map((satu) => (
        <SelTemuan key={satu.id} temuan={satu} sendirian={temuan.length === 1} />
      ))}
    </KisiData>
  );
}

function SelGardu({ hasil }: { hasil: HasilInspeksi }) {
  const { kuning } = useWarna();
  const { objek, kodeGardu, kondisi, jarakGarduM } = hasil;
  if (objek !== 'GARDU') return null;
  const jauh = terlaluJauh(hasil);
  const jarak = (jarakGarduM ?? null) === null ? undefined : `${jarakGarduM} m dari gardu`;
  return (
    <Sel
      sembunyiKosong
      label={kondisi === 'TEMUAN' ? 'Gardu · Temuan Gardu' : 'Gardu · diperiksa'}
      nilai={kodeGardu}
      sub={jauh ? `${jarak} — jauh` : jarak}
      warnaSub={jauh ? kuning[700] : undefined}
    />
  );
}

function SelTemuan({ temuan, sendirian }: { temuan: TemuanHasil; sendirian: boolean }) {
  const { idLaporan, status, fotoEvidenUrls = [] } = temuan;
  return (
    <Sel
      sembunyiKosong
      label={gabungTeks(' ', ['Status', (!sendirian && idLaporan) || 'temuan'])}
      nilai={status && labelStatusTemuanSesi(status)}
      sub={fotoEvidenUrls.length > 0 ? `${fotoEvidenUrls.length} foto eviden` : undefined}
    />
  );
}
