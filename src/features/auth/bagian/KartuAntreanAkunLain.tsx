/*
 * Lists the accounts that still have unsent work on this phone, so that their owners can be asked
 * to sign in. The queues are counted once when the card appears, and each account found becomes a
 * row. A tap on a row passes its email to the parent, where that is possible.
 */
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { type AntreanAkunLain, hitungAntreanAkunLain, ringkasJumlah } from '@/shared/sync/antrean-akun-lain';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

type Pilih = (email: string) => void;

export function KartuAntreanAkunLain({ onPilih }: { onPilih?: Pilih }) {
  const [antrean, setAntrean] = useState<AntreanAkunLain[]>([]);
  const warna = useWarna();
  const gaya = gayaKartu(warna);

  // The empty dependency list means one count per mount; work that is queued or sent later does
  // not change the card.
  useEffect(() => {
    let terbuka = true;
    // The count may finish after the card is gone. The flag, cleared on unmount, makes that late
    // result be ignored.
    void hitungAntreanAkunLain(null).then((hasil) => terbuka && setAntrean(hasil));
    return () => {
      terbuka = false;
    };
  }, []);

  // Covers both the time before the count is done and a phone with nothing waiting, so no empty
  // card flashes up.
  if (antrean.length === 0) return null;
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.kepala}>
        <CloudUpload size={18} color={warna.kuning[700]} />
        <Text variant="subjudul" style={gaya.judul}>
          Belum terkirim di HP ini
        </Text>
      </View>
      {antrean.map((akun) => (
        <BarisAkun key={akun.userId} akun={akun} onPilih={onPilih} />
      ))}
      <Text variant="keterangan" style={gaya.kaki}>
        Laporan hanya terkirim atas nama pemiliknya. Minta pemilik akun masuk sebentar di HP ini saat ada sinyal.
      </Text>
    </Kartu>
  );
}

/**
 * Name and email can each be null: a missing name is replaced by a fixed text, a missing email is
 * left out together with its dot.
 */
function BarisAkun({ akun, onPilih }: { akun: AntreanAkunLain; onPilih?: Pilih }) {
  const { nama, email } = akun;
  const gaya = gayaKartu(useWarna());
  // Stays undefined without an email or without a handler, and that also disables the row. An
  // account with no email is thus still listed with its amounts, but cannot be chosen.
  const pilih = email !== null && onPilih ? () => onPilih(email) : undefined;
  return (
    <Sentuh disabled={!pilih} onPress={pilih} style={gaya.baris} gayaMati={gaya.terbaca}>
      <Text variant="label" style={gaya.akun} numberOfLines={1}>
        <Text style={gaya.nama}>{nama ?? 'Akun tidak dikenal'}</Text>
        {email !== null && ` · ${email}`}
      </Text>
      <Text variant="keterangan" style={gaya.jumlah}>
        {ringkasJumlah(akun)}
      </Text>
    </Sentuh>
  );
}

/**
 * Used by the card and by its rows. The style terbaca holds a disabled row at full opacity, since
 * it is still there to be read.
 */
const gayaKartu = buatGaya(({ kuning }) =>
  StyleSheet.create({
    kartu: { paddingHorizontal: 14, paddingVertical: 10, borderColor: kuning[200], backgroundColor: kuning[50] },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingBottom: 8 },
    judul: { color: kuning[900] },
    baris: { flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: 1, borderTopColor: kuning[200] },
    terbaca: { opacity: 1 },
    akun: { flex: 1, fontWeight: '400', color: kuning[900] },
    nama: { fontWeight: '700' },
    jumlah: { fontWeight: '600', color: kuning[800] },
    kaki: { paddingTop: 8, borderTopWidth: 1, borderTopColor: kuning[200], color: kuning[800] },
  }),
);
