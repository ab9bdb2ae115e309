import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { type AntreanAkunLain, hitungAntreanAkunLain, ringkasJumlah } from '@/shared/sync/antrean-akun-lain';
import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

type Pilih = (email: string) => void;

export function KartuAntreanAkunLain({ onPilih }: { onPilih?: Pilih }) {
  const [antrean, setAntrean] = useState<AntreanAkunLain[]>([]);

  useEffect(() => {
    let terbuka = true;
    void hitungAntreanAkunLain(null).then((hasil) => terbuka && setAntrean(hasil));
    return () => {
      terbuka = false;
    };
  }, []);

  if (antrean.length === 0) return null;
  return (
    <View style={gaya.kartu}>
      <View style={gaya.kepala}>
        <CloudUpload size={18} color={warna.kuning[700]} />
        <Text style={gaya.judul}>Belum terkirim di HP ini</Text>
      </View>
      {antrean.map((akun) => (
        <BarisAkun key={akun.userId} akun={akun} onPilih={onPilih} />
      ))}
      <Text style={gaya.kaki}>
        Laporan hanya terkirim atas nama pemiliknya. Minta pemilik akun masuk sebentar di HP ini saat ada sinyal.
      </Text>
    </View>
  );
}

function BarisAkun({ akun, onPilih }: { akun: AntreanAkunLain; onPilih?: Pilih }) {
  const { nama, email } = akun;
  const pilih = email !== null && onPilih ? () => onPilih(email) : undefined;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={!pilih}
      onPress={pilih}
      style={({ pressed }) => [gaya.baris, pressed && gaya.ditekan]}
    >
      <Text style={gaya.akun} numberOfLines={1}>
        <Text style={gaya.nama}>{nama ?? 'Akun tidak dikenal'}</Text>
        {email !== null && ` · ${email}`}
      </Text>
      <Text style={gaya.jumlah}>{ringkasJumlah(akun)}</Text>
    </Pressable>
  );
}

const gaya = StyleSheet.create({
  kartu: {
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 14,
    borderColor: warna.kuning[200],
    backgroundColor: warna.kuning[50],
  },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingBottom: 8 },
  judul: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: warna.kuning[900] },
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 44,
    borderTopWidth: 1,
    borderTopColor: warna.kuning[200],
  },
  ditekan: { opacity: 0.6 },
  akun: { flex: 1, fontSize: 13, lineHeight: 18, color: warna.kuning[900] },
  nama: { fontWeight: '700' },
  jumlah: { fontSize: 12, lineHeight: 18, fontWeight: '600', color: warna.kuning[800] },
  kaki: {
    paddingTop: 8,
    borderTopWidth: 1,
    borderTopColor: warna.kuning[200],
    fontSize: 12,
    lineHeight: 17,
    color: warna.kuning[800],
  },
});
