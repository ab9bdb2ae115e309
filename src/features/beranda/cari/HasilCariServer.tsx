import type { Href } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Database from 'lucide-react-native/icons/database';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { memo, useMemo, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import { SESI_MENYAMBUNG, tanyakanPassword, useKurangPassword } from '@/shared/auth/tanya-password';
import { useOnline } from '@/shared/network/net';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { KATA_MIN_CARI, useCariGlobal } from './data';
import type { KelompokHasilCari } from './rekaman';
import { susunHasilCari, type HasilBerute } from './rute';

interface HasilCariServerProps {
  kata: string;
  onBuka: (rute: Href) => void;
}

/** What the server has found in the whole service area, by group. */
export const HasilCariServer = memo(function HasilCariServer({ kata, onBuka }: HasilCariServerProps) {
  const palet = useWarna();
  const gaya = gayaServer(palet);
  const role = useAuth(({ user }) => user?.role);
  const online = useOnline();
  const sesiServer = useAuth((auth) => auth.sesiServer);
  const kurangPassword = useKurangPassword();
  const { data, isError, isFetching, isPlaceholderData, refetch } = useCariGlobal(kata);
  const kelompok = useMemo(() => susunHasilCari(data, role), [data, role]);
  if (kata.trim().length < KATA_MIN_CARI) return null;

  const memuat = isFetching && (isPlaceholderData || !data);
  let isi: ReactNode = null;
  if (!online || !sesiServer) {
    const minta = online && kurangPassword;
    const sebab = minta ? 'Pencarian server butuh password.' : SESI_MENYAMBUNG;
    isi = (
      <View style={gaya.offline}>
        <WifiOff size={15} color={palet.pending} />
        <Text variant="keterangan" style={gaya.lentur}>
          {online ? sebab : 'Offline — pencarian server butuh internet.'}
        </Text>
        {minta && <Tombol label="Masukkan password" rupa="garis" ukuran="kecil" onPress={tanyakanPassword} />}
      </View>
    );
  } else if (isError && !data) {
    isi = (
      <View style={gaya.gagal}>
        <Text variant="keterangan">Pencarian server gagal. Coba lagi sebentar.</Text>
        <Tombol
          label="Coba lagi"
          rupa="garis"
          ukuran="kecil"
          sibuk={isFetching}
          onPress={() => void refetch({ cancelRefetch: false })}
        />
      </View>
    );
  } else if (data && kelompok.length === 0) {
    isi = memuat ? null : <Catatan>Tidak ada hasil di server.</Catatan>;
  } else {
    isi = kelompok.map((satu) => <Kelompok key={satu.kunci} kelompok={satu} onBuka={onBuka} />);
  }
  return (
    <View style={gaya.bagian}>
      <View style={gaya.kepala}>
        <Database size={14} color={palet.redup} />
        <Text variant="label" role="heading">
          Data server
        </Text>
        {memuat && <ActivityIndicator size="small" color={palet.aksen} />}
      </View>
      {isi}
      {data?.sebagian && <Catatan>Sebagian modul gagal dicari — hasil belum lengkap.</Catatan>}
    </View>
  );
});

function Catatan({ children }: { children: string }) {
  return (
    <Text variant="keterangan" style={gayaServer(useWarna()).catatan}>
      {children}
    </Text>
  );
}

function Kelompok({
  kelompok: { label, lebih, hasil },
  onBuka,
}: Pick<HasilCariServerProps, 'onBuka'> & { kelompok: KelompokHasilCari<HasilBerute> }) {
  const palet = useWarna();
  const gaya = gayaServer(palet);
  return (
    <View>
      <View style={gaya.judulKelompok}>
        <Text variant="rubrik" numberOfLines={1} style={gaya.lentur}>
          {label}
        </Text>
        {lebih && <Text variant="keterangan">hasil teratas</Text>}
      </View>
      {hasil.map((item, index) => (
        <Sentuh
          key={`${item.jenis}:${item.id}`}
          aria-label={`${label} ${item.label}`}
          onPress={() => onBuka(item.rute)}
          style={[gaya.baris, index > 0 && gaya.bergaris]}
        >
          <View style={gaya.lentur}>
            <Text variant="label" numberOfLines={1}>
              {item.label}
            </Text>
            {item.hint ? (
              <Text variant="keterangan" numberOfLines={1}>
                {item.hint}
              </Text>
            ) : null}
          </View>
          <ChevronRight size={16} color={palet.pudar} />
        </Sentuh>
      ))}
    </View>
  );
}

const gayaServer = buatGaya((palet) => {
  const lajur = { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingHorizontal: spacing.xl } as const;
  return StyleSheet.create({
    lentur: { flex: 1 },
    bagian: { paddingBottom: spacing.lg, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palet.garis },
    kepala: { ...lajur, paddingTop: spacing.lg, paddingBottom: spacing.xs },
    offline: { ...lajur, paddingVertical: spacing.xs },
    gagal: { alignItems: 'flex-start', gap: spacing.md, paddingHorizontal: spacing.xl, paddingVertical: spacing.xs },
    catatan: { paddingHorizontal: spacing.xl, paddingVertical: spacing.xs },
    judulKelompok: { ...lajur, paddingTop: spacing.md },
    baris: { ...lajur, paddingVertical: spacing.md },
    bergaris: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palet.garis },
  });
});
