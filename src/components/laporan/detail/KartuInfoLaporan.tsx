import { useMemo, useState } from 'react';

import { InfoLaporanTabs } from '@/components/detail/InfoLaporanTabs';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { KoreksiEksekutorSheet } from '@/components/detail/KoreksiEksekutorSheet';
import type { TulisWaktu } from '@/components/detail/RejectReasonBanner';
import { useAuth } from '@/shared/auth/store';
import { bolehKoreksiEksekutor, punyaEksekutor } from '@/shared/laporan/eksekutor';
import { riwayatLaporan, viaPembuatan, type Laporan } from '@/shared/laporan/rekaman';
import { useOnline } from '@/shared/network/net';
import { teksAtauNull } from '@/shared/util/nilai';
import { formatDateTime } from '@/shared/util/wita';

import type { Detail } from './use-detail-laporan';

interface KartuInfoLaporanProps {
  detail: Detail;
  laporan: Laporan;
  /** Writes the creator; without it, the name as it is stored, else the e-mail address. */
  pembuat?: (laporan: Laporan) => string | null | undefined;
  waktu?: TulisWaktu;
}

const namaPembuat = ({ createdByName, createdByEmail }: Laporan) => createdByName || createdByEmail;

/** The last card of a report: who made it, and its history. Leads and admins can correct its executor here. */
export function KartuInfoLaporan({
  detail,
  laporan,
  pembuat = namaPembuat,
  waktu = formatDateTime,
}: KartuInfoLaporanProps) {
  const { modul, diServer, refresh } = detail;
  const user = useAuth((state) => state.user);
  const online = useOnline();
  const [mengoreksi, setMengoreksi] = useState(false);
  const riwayat = useMemo(() => riwayatLaporan(laporan), [laporan]);
  const eksekutor = punyaEksekutor(modul) && {
    eksekutor: teksAtauNull(laporan.eksekutor),
    pelaksana: teksAtauNull(laporan.pelaksana),
  };
  const canCorrectExecutor = online && diServer && bolehKoreksiEksekutor(user?.role, user?.id, laporan.createdBy);

  return (
    <KartuDetail judul="Informasi laporan">
      <InfoLaporanTabs
        createdBy={pembuat(laporan) || null}
        createdAt={waktu(laporan.createdAt)}
        updatedAt={waktu(laporan.updatedAt)}
        via={viaPembuatan(riwayat)}
        history={riwayat}
        {...eksekutor}
        onUbahEksekutor={canCorrectExecutor ? () => setMengoreksi(true) : undefined}
      />
      {eksekutor && (
        <KoreksiEksekutorSheet
          {...eksekutor}
          modul={modul}
          laporanId={laporan.id}
          visible={mengoreksi}
          onClose={() => setMengoreksi(false)}
          onSaved={refresh}
        />
      )}
    </KartuDetail>
  );
}
