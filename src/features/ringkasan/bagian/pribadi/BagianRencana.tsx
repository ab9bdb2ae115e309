import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import type { RencanaKerja } from '@/features/rencana/rekaman';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { kalimatRencana, labelHari, perluPadam, rincianRencana, susunRencana } from '../../aturan/kerja';
import { teksPerhatian, WARNA_BATANG } from '../../warna';
import { gayaBaris, Kosong, TautanModul } from '../Baris';
import { DeretBatang } from '../Batang';
import { Pengantar } from '../Pengantar';

interface BagianRencanaProps {
  rencana: readonly RencanaKerja[];
  /** The first and the last day of the week that is shown. */
  hariIni: string;
  sampai: string;
  onBuka: () => void;
}

/** What the teams are to do in the coming week. */
export function BagianRencana({ rencana, hariIni, sampai, onBuka }: BagianRencanaProps) {
  const isi = useMemo(() => susunRencana(rencana), [rencana]);
  const jumlah = rencana.length;
  return (
    <>
      <Pengantar
        judul="Rencana tim 7 hari ke depan"
        periode={`${labelHari(hariIni)} – ${labelHari(sampai)}`}
        kalimat={kalimatRencana(isi, { hariIni, sampai })}
      />
      {isi.perPekerjaan.length > 0 && (
        <KartuDetail judul="Rencana per pekerjaan">
          <DeretBatang kelompok={isi.perPekerjaan} total={jumlah} />
        </KartuDetail>
      )}
      {isi.perTim.length > 0 && (
        <KartuDetail judul="Rencana per tim">
          <DeretBatang kelompok={isi.perTim} total={jumlah} warna={WARNA_BATANG.kuning} />
        </KartuDetail>
      )}
      <KartuDetail judul="Jadwal">
        {jumlah === 0 ? (
          <Kosong teks="Belum ada rencana kerja tim untuk minggu ini." />
        ) : (
          <View>
            {isi.rencana.map((satu, ke) => (
              <BarisRencana key={satu.id} rencana={satu} garis={ke < jumlah - 1} />
            ))}
          </View>
        )}
        <TautanModul judul="Buka Rencana Kerja" onPress={onBuka} />
      </KartuDetail>
    </>
  );
}

function BarisRencana({ rencana, garis }: { rencana: RencanaKerja; garis: boolean }) {
  const palet = useWarna();
  const padam = perluPadam(rencana);
  return (
    <View style={[gaya.baris, garis && gayaBaris(palet).bergaris]}>
      <View style={gaya.atas}>
        <Text variant="label" numberOfLines={1} style={gaya.judul}>
          {`${rencana.pekerjaan} · ${rencana.tim}`}
        </Text>
        <Text variant="keterangan" style={padam && { fontWeight: '700', color: teksPerhatian(palet) }}>
          {padam ? 'Padam' : 'Tanpa padam'}
        </Text>
      </View>
      <Text variant="keterangan" numberOfLines={2}>
        {rincianRencana(rencana)}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { gap: 1, paddingVertical: spacing.md },
  atas: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  judul: { flex: 1 },
});
