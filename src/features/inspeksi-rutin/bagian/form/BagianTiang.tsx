import Zap from 'lucide-react-native/icons/zap';
import { memo, useMemo } from 'react';
import { ActivityIndicator } from 'react-native';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { useSesudahTransisi } from '@/shared/ui/use-sesudah-transisi';
import { fmtBulat } from '@/shared/util/angka';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { formatWita } from '@/shared/util/wita';

import { jarakFotoJauhDariTiang } from '../../aturan/susulan';
import { AMBANG_DI_LOKASI_METER } from '../../aturan/terdekat';
import { susulan, type IsianHasil } from '../../form/isian';
import { jalurDari, pilihTiang } from '../../form/tempat';
import { lokasiPeta, titikSusulan } from '../../form/titik';
import { useTiangHasil } from '../../form/use-tempat';
import { labelTiang } from '../../rekaman-tiang';
import { BARIS_TERLIHAT, DaftarTerdekat } from './DaftarTerdekat';
import { PetaTiang } from './PetaTiang';

/** The pole of the result, once its segment is known. */
export const BagianTiang = memo(function BagianTiang({ form }: { form: Form<IsianHasil> }) {
  const segmen = useValue(form, (isian) => isian.segmen);
  const denganPeta = useSesudahTransisi();
  if (!segmen) return null;
  const jalur = jalurDari(segmen);
  return (
    <FormSection Icon={Zap} title="Tiang" required={jalur !== null}>
      {jalur ? (
        <TiangJalur key={jalur.id} form={form} jalur={jalur} denganPeta={denganPeta} />
      ) : (
        <Keterangan>Segmen ini belum digambar di Aset JTM — tiang tidak dipilih.</Keterangan>
      )}
    </FormSection>
  );
});

interface TiangJalurProps {
  form: Form<IsianHasil>;
  jalur: JtmLine;
  denganPeta: boolean;
}

function TiangJalur({ form, jalur, denganPeta }: TiangJalurProps) {
  const { aksen } = useWarna();
  const { tiang, memuat, dariCache, disimpan, calon } = useTiangHasil(form, jalur);
  const diPeta = useValue(form, ({ titik }) => lokasiPeta(titik.lokasi));
  const { terpilihId, lampau, jauh } = useValue(form, (isian) => ({
    terpilihId: isian.tiang?.tiangId ?? null,
    lampau: susulan(isian),
    jauh: jarakFotoJauhDariTiang(isian.tiang, titikSusulan(isian.titik.lokasi)),
  }));
  const pilih = useFungsiStabil((tiangId: string) => {
    const dipilih = tiang?.find((satu) => satu.tiangId === tiangId);
    if (dipilih) form.change(pilihTiang(dipilih));
  });
  const baris = useMemo(
    () =>
      calon.map(({ tiang: satu, jarakMeter }) => ({
        id: satu.tiangId,
        nama: labelTiang(satu),
        sub: satu.nomorTiang ? satu.kodeTiang : '',
        jarakMeter,
        jauh: (jarakMeter ?? 0) > AMBANG_DI_LOKASI_METER,
      })),
    [calon],
  );

  if (!tiang && memuat) return <ActivityIndicator aria-label="Memuat tiang" color={aksen} />;
  if (!tiang) {
    return (
      <Keterangan>
        {lampau
          ? 'Tiang segmen ini belum tersimpan di HP — tentukan titiknya dari foto atau peta.'
          : 'Tiang segmen ini belum tersimpan di HP. Hasil tetap bisa disimpan tanpa tiang.'}
      </Keterangan>
    );
  }
  if (tiang.length === 0) return <Keterangan>Segmen ini belum punya tiang.</Keterangan>;
  const terpilih = baris.findIndex(({ id }) => id === terpilihId);
  return (
    <>
      {terpilih >= BARIS_TERLIHAT && <Keterangan>{`Terpilih: ${baris[terpilih]!.nama}`}</Keterangan>}
      {denganPeta && <PetaTiang line={jalur} onPilih={pilih} lokasi={diPeta} tiang={tiang} terpilihId={terpilihId} />}
      <DaftarTerdekat
        keterangan="ketuk tiang di peta atau daftar"
        satuan="tiang"
        nada="ok"
        noktah
        onPilih={pilih}
        baris={baris}
        terpilihId={terpilihId}
      />
      {dariCache && disimpan !== null && (
        <Keterangan>{`Dari salinan di HP · diperbarui ${formatWita(disimpan, { withTime: true })}`}</Keterangan>
      )}
      {jauh !== null && (
        <Text variant="keterangan" warna="pendingTeks" aria-live="polite">
          {`Lokasi foto ±${fmtBulat(jauh)} m dari tiang terpilih — pastikan tiangnya benar.`}
        </Text>
      )}
    </>
  );
}
