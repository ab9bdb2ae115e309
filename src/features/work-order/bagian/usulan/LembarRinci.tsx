import { useQueryClient } from '@tanstack/react-query';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Plus from 'lucide-react-native/icons/plus';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { ActionBtn } from '@/components/detail/ActionBtn';
import { GarisDetail } from '@/components/detail/KartuDetail';
import { KolomTeks } from '@/components/form/KolomTeks';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { labelJenisWo } from '../../jenis';
import { formatTenggat } from '../../teks';
import { angkaUkur } from '../../ukur-acuan';
import { letakUsulan, sumberUkurUsulan, type UkurUsulan, type UsulanWo } from '../../usulan/aturan';
import { keluarkanUsulan, usulanWoApi } from '../../usulan/data';
import { BarisSelUkur, gayaKotakUkur, SelUkur } from '../SelUkur';

const PANJANG_ALASAN = 500;

interface LembarRinciProps {
  /** Null closes the sheet. */
  b: UsulanWo | null;
  online: boolean;
  onClose: () => void;
  onBuat: (b: UsulanWo) => void;
  onLihatGardu: (id: string) => void;
}

interface Keadaan {
  /** Stays while the sheet slides away. */
  terakhir: UsulanWo | null;
  mengabaikan: boolean;
  alasan: string;
}

/** One proposal: what is wrong with the substation, and the ways to act on it or to dismiss it. */
export function LembarRinci({ b, online, onClose, onBuat, onLihatGardu }: LembarRinciProps) {
  const queryClient = useQueryClient();
  const [keadaan, setKeadaan] = useState<Keadaan>({ terakhir: null, mengabaikan: false, alasan: '' });
  if (b && b !== keadaan.terakhir) setKeadaan({ terakhir: b, mengabaikan: false, alasan: '' });
  const { terakhir, mengabaikan, alasan } = keadaan;

  const { sibuk, mulai } = useSatuPerSatu(async () => {
    if (!b) return;
    Keyboard.dismiss();
    try {
      await usulanWoApi.abaikan(b, alasan);
    } catch (galat) {
      return showDialog('Gagal mengabaikan usulan', pesanTindakan(galat));
    }
    keluarkanUsulan(queryClient, b);
    onClose();
    showDialog('Usulan diabaikan', `${b.gardu.kodeGardu ?? 'Gardu'} · ${labelJenisWo(b.modul)}`);
  });

  const kapasitas = terakhir?.gardu.kapasitas;
  return (
    <BottomSheet visible={b !== null} onClose={() => !sibuk && onClose()} keyboardAvoidance>
      {terakhir && (
        <>
          <KepalaLembar
            judul={terakhir.gardu.kodeGardu ?? 'Gardu'}
            keterangan={gabungTeks(' · ', [letakUsulan(terakhir), kapasitas ? angkaUkur(kapasitas, 3, ' kVA') : null])}
          />
          <SheetScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
            {mengabaikan ? (
              <Abaikan
                online={online}
                sibuk={sibuk}
                alasan={alasan}
                b={terakhir}
                onAlasan={(teks) => setKeadaan({ ...keadaan, alasan: teks })}
                onKembali={() => setKeadaan({ ...keadaan, mengabaikan: false })}
                onKirim={() => void mulai()}
              />
            ) : (
              <Ringkasan
                b={terakhir}
                onAbaikan={() => setKeadaan({ ...keadaan, mengabaikan: true })}
                // The sheet still takes taps while it slides away.
                onBuat={() => b && onBuat(b)}
                onLihatGardu={() => b && onLihatGardu(b.gardu.id)}
              />
            )}
          </SheetScrollView>
        </>
      )}
    </BottomSheet>
  );
}

interface RingkasanProps {
  b: UsulanWo;
  onAbaikan: () => void;
  onBuat: () => void;
  onLihatGardu: () => void;
}

function Ringkasan({ b, onAbaikan, onBuat, onLihatGardu }: RingkasanProps) {
  const { aksen, merah } = useWarna();
  const bisaLihatGardu = useAuth(({ user }) => canAccessModule(user?.role, 'gardu'));
  return (
    <>
      <View>
        <Text variant="label">{`Usulan ${labelJenisWo(b.modul)}`}</Text>
        {b.pemicu.map(({ kode, label }, ke) => (
          <Text key={kode || ke} variant="isi" style={[gaya.pemicu, { color: merah[700] }]}>
            {label}
          </Text>
        ))}
        {b.keterangan.map((satu, ke) => (
          <Text key={ke} variant="keterangan">
            {satu}
          </Text>
        ))}
      </View>
      <GarisDetail />
      <Text variant="label">Pengukuran (disetujui)</Text>
      <BarisUkurRingkas label="Siang" u={b.pengukuran.siang} />
      <BarisUkurRingkas label="Malam" u={b.pengukuran.malam} />
      <View style={gaya.baris}>
        <ActionBtn label="Abaikan" Icon={EyeOff} variant="danger" onPress={onAbaikan} />
        <ActionBtn label="Buat WO" Icon={Plus} variant="primary" flex={2} onPress={onBuat} />
      </View>
      {bisaLihatGardu && (
        <Sentuh role="link" onPress={onLihatGardu} style={gaya.tautan}>
          <Text variant="label" warna="aksen">
            Lihat detail gardu
          </Text>
          <ChevronRight size={16} color={aksen} />
        </Sentuh>
      )}
    </>
  );
}

function BarisUkurRingkas({ label, u }: { label: string; u: UkurUsulan | null }) {
  const { kotak } = gayaKotakUkur(useWarna());
  if (!u) return <Text variant="keterangan">{`${label}: belum ada pengukuran sah.`}</Text>;
  return (
    <View style={kotak}>
      <Text variant="label" numberOfLines={1}>
        {`${label} · ${formatTenggat(u.tanggal.slice(0, 10)) ?? '—'}`}
        {u.idLaporan ? <Text variant="keterangan">{` · ${u.idLaporan}`}</Text> : null}
      </Text>
      <BarisSelUkur>
        <SelUkur label="Unbalance" nilai={angkaUkur(u.pctUnbalance, 1, '%')} />
        <SelUkur label="Beban" nilai={angkaUkur(u.pctLoad, 1, '%')} />
        <SelUkur label="V F-N" nilai={angkaUkur(u.vFN, 0, ' V')} />
      </BarisSelUkur>
    </View>
  );
}

interface AbaikanProps {
  b: UsulanWo;
  online: boolean;
  sibuk: boolean;
  alasan: string;
  onAlasan: (teks: string) => void;
  onKembali: () => void;
  onKirim: () => void;
}

function Abaikan({ b, online, sibuk, alasan, onAlasan, onKembali, onKirim }: AbaikanProps) {
  return (
    <>
      <Text variant="isi">
        {`Usulan ${labelJenisWo(b.modul)} disembunyikan untuk pengukuran ini (${sumberUkurUsulan(b)}). Bila pengukuran berikutnya tetap bermasalah, usulan muncul lagi.`}
      </Text>
      {!online && (
        <KotakPesan
          nada="pending"
          Icon={WifiOff}
          pesan="Tidak ada koneksi. Mengabaikan usulan hanya bisa saat online."
        />
      )}
      <KolomTeks
        aria-label="Alasan"
        value={alasan}
        onChangeText={onAlasan}
        editable={!sibuk}
        numberOfLines={3}
        maxLength={PANJANG_ALASAN}
        placeholder="Alasan (opsional) — mis. sudah ditangani di luar aplikasi, data ukur janggal…"
      />
      <View style={gaya.baris}>
        <ActionBtn label="Kembali" Icon={X} variant="secondary" disabled={sibuk} onPress={onKembali} />
        <ActionBtn
          label="Abaikan"
          Icon={EyeOff}
          variant="primary"
          disabled={!online}
          loading={sibuk}
          onPress={onKirim}
        />
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  gulir: { flexShrink: 1 },
  isi: { gap: spacing.lg, paddingHorizontal: spacing.xl, paddingBottom: spacing.md },
  pemicu: { fontWeight: '600' },
  baris: { flexDirection: 'row', gap: spacing.md },
  tautan: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    minHeight: TARGET_SENTUH,
  },
});
