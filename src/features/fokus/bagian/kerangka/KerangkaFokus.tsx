import { useCallback, useEffect, useMemo, useRef, useState, type RefObject } from 'react';
import { StyleSheet, useWindowDimensions, View, type LayoutChangeEvent } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { MapMarker } from '@/components/map/jenis';
import { useJumlahDraf } from '@/features/beranda/bagian/navigasi/use-jumlah-draf';
import { PencarianBeranda, type PencarianHandle } from '@/features/beranda/cari/PencarianBeranda';
import { jumlahTombolKapsulTerbuka, KapsulKontrolPeta } from '@/features/beranda/peta/KapsulKontrolPeta';
import { SISI_KAPSUL } from '@/features/beranda/peta/KapsulPeta';
import { LembarKontrolPeta } from '@/features/beranda/peta/LembarKontrolPeta';
import type { PetaBerandaHandle } from '@/features/beranda/peta/PetaBeranda';
import { pintasanPeta } from '@/features/beranda/peta/PintasanPeta';
import { useLapisanPeta } from '@/features/beranda/peta/use-lapisan-peta';
import { CLIPPED } from '@/platform/keyboard';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { useAuth } from '@/shared/auth/store';
import { useSesudahKirimFokus } from '@/shared/form/focus';
import { useAuthToken } from '@/shared/foto/use-auth-token';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { TINGGI_KONTROL_ATAS } from '../../aturan';
import { LembarSaringJaringan } from '../../saring/LembarSaringJaringan';
import { sorotkan } from '../../sorot';
import { warnaPermukaanFokus } from '../../warna';
import { LembarAntrean, type PermintaanLembar } from '../lembar/LembarAntrean';
import { PilBawah } from './Aksesori';
import { BarisKontrol } from './BarisKontrol';
import { KartuAtas } from './KartuAtas';
import { KartuPetaOffline } from './KartuPetaOffline';
import { MenuFokus, type MenuTerbuka } from './MenuFokus';
import { PetaFokus } from './PetaFokus';
import type { KerangkaFokusProps } from './props';
import { ToastKirim } from './ToastKirim';
import { useKameraFokus } from './use-kamera';

/** Begins the ids of what the asset layers draw. */
const AWALAN_ASET = 'aset:';

/** The kind of a line's only button, which its popup doesn't name. */
const AKSI_GARIS = 'mulai';

const JARAK = 8;
const TINGGI_KARTU_AWAL = 96;
/** What the unfolded map buttons need beside their own height. */
const RUANG_KAPSUL = 106;
const TINGGI_TOMBOL_KAPSUL = 44;
/** What the folded buttons need together with the rows above and below them. */
const RUANG_KAPSUL_LIPAT = 200;
/** The lowest row of what floats above the sheet, with the space around it. */
const RUANG_BARIS_BAWAH = 62;
const TEPI_SAMPING = 12;
/** The map's buttons stand in a column at the right. */
const TOMBOL_DI_PETA = { bawah: RUANG_BARIS_BAWAH, kanan: TEPI_SAMPING + SISI_KAPSUL };

/** The screen around a focus view's queue: the map, the top card, the sheet with the queue, and the menus. */
export function KerangkaFokus(props: KerangkaFokusProps) {
  const { jenis, markers, lines, posisi, legenda, children, gantiJenis } = props;
  const palet = useWarna();
  const tepiAtas = useSafeAreaInsets().top + JARAK;
  const role = useAuth(({ user }) => user?.role ?? null);
  const userId = useAuth(({ user }) => user?.id ?? null);
  const authToken = useAuthToken();

  const [tinggiKartu, setTinggiKartu] = useState(TINGGI_KARTU_AWAL);
  const [tinggiTawaran, setTinggiTawaran] = useState(0);
  const [popup, setPopup] = useState<number | null>(null);
  const [tinggiTerlihat, setTinggiTerlihat] = useState(0);
  const bawahKartu = tepiAtas + tinggiKartu;
  const atasKontrol = bawahKartu + JARAK;
  const bawahKontrol = atasKontrol + TINGGI_KONTROL_ATAS;
  const bawahTawaran = tinggiTawaran > 0 ? bawahKontrol + JARAK + tinggiTawaran : null;
  // Below the offer, what is free may lie in the lower half of a small phone's screen.
  const offsetY =
    bawahTawaran === null ? Math.max(0, (tinggiTerlihat - bawahKartu) / 2) : (tinggiTerlihat - bawahTawaran) / 2;

  const [menu, setMenu] = useState<MenuTerbuka>(null);
  const tutupMenu = useCallback(() => setMenu(null), []);
  const bukaModul = useCallback(() => setMenu('modul'), []);
  const bukaDraf = useCallback(() => setMenu('draf'), []);
  const bukaLaporanBaru = useCallback(() => setMenu('laporan-baru'), []);
  const jumlahDraf = useJumlahDraf(userId, menu === 'draf');
  const { toast, tutupToast } = useToast();
  // The next view begins without a highlight.
  useEffect(() => () => sorotkan(null), []);

  const peta = useRef<PetaBerandaHandle>(null);
  const cari = useRef<PencarianHandle>(null);
  const bukaCari = useCallback(() => cari.current?.buka(), []);
  const { isi, kontrol } = useIsiPeta(peta, offsetY, props);
  const gerakkan = useKameraFokus({ peta, offsetY, tinggiTerlihat, markers, lines, posisi });
  const pilihHasilCari = useFungsiStabil((marker: MapMarker) => {
    sorotkan(marker.id);
    gerakkan({ jenis: 'cari', marker });
  });

  const photoAuthHeaders = useMemo(() => headerDariToken(authToken), [authToken]);
  const tertutup = useMemo(
    () => ({ atas: bawahKontrol, bawah: tinggiTerlihat, tombol: TOMBOL_DI_PETA }),
    [bawahKontrol, tinggiTerlihat],
  );

  const pintasan = useMemo(() => pintasanPeta(role), [role]);
  const kapsul = useKapsul({
    tinggiTerlihat,
    atas: atasKontrol,
    tinggiTawaran,
    jumlahTombol: jumlahTombolKapsulTerbuka(kontrol, pintasan.length),
  });

  const ukurKartu = ({ nativeEvent }: LayoutChangeEvent) => setTinggiKartu(Math.round(nativeEvent.layout.height));
  return (
    <View style={[gaya.layar, { backgroundColor: warnaPermukaanFokus(palet).layar }]}>
      <PetaFokus
        ref={peta}
        gerakkan={gerakkan}
        markerLengkap={props.markerLengkap}
        {...isi}
        userLat={posisi?.lat}
        userLng={posisi?.lng}
        photoAuthHeaders={photoAuthHeaders}
        tertutup={tertutup}
        onPopupChange={setPopup}
      />
      <View pointerEvents="box-none" style={[gaya.atas, { top: tepiAtas }]}>
        <View onLayout={ukurKartu}>
          {toast ? (
            <ToastKirim key={toast.n} pesan={toast.pesan} sisaTugas={props.sisaTugas} onTutup={tutupToast} />
          ) : (
            <KartuAtas keadaanOffline={props.keadaanOffline} ringkasan={props.ringkasan} onMenu={bukaModul} />
          )}
        </View>
        <BarisKontrol gantiJenis={gantiJenis} onCari={bukaCari} />
        {/* The offer gives way to a popup, which would open behind it. Its room stays, so that the sheet doesn't move. */}
        <View
          pointerEvents="box-none"
          onLayout={({ nativeEvent }) => setTinggiTawaran(Math.round(nativeEvent.layout.height))}
          style={popup !== null && { height: tinggiTawaran }}
        >
          <View style={popup !== null && gaya.mengalah}>
            <KartuPetaOffline />
          </View>
        </View>
      </View>
      <LembarKontrolPeta kontrol={kontrol} authToken={authToken} />
      <LembarSaringJaringan />
      <LembarAntrean
        permintaan={kapsul.permintaan}
        mengalahUntuk={popup}
        atasMinimal={bawahKontrol + 12}
        bebasAtas={bawahTawaran === null ? undefined : bawahTawaran + RUANG_BARIS_BAWAH}
        onTinggiTerlihat={setTinggiTerlihat}
        kepala={props.kepala}
        kunciDaftar={props.kunciDaftar}
        aksesori={
          <View pointerEvents="box-none" style={gaya.aksesori}>
            {kapsul.terlihat && (
              <KapsulKontrolPeta kontrol={kontrol} pintasan={pintasan} terbuka={kapsul.terbuka} onAlih={kapsul.alih} />
            )}
            <PilBawah jumlahDraf={jumlahDraf} onDraf={bukaDraf} onLaporanBaru={bukaLaporanBaru} />
          </View>
        }
      >
        {children && (
          <>
            {legenda && <View style={gaya.legenda}>{legenda}</View>}
            {children}
          </>
        )}
      </LembarAntrean>
      <PencarianBeranda ref={cari} markers={isi.markers} top={tepiAtas} onPilih={pilihHasilCari} />
      <MenuFokus jenis={jenis} terbuka={menu} onTutup={tutupMenu} />
    </View>
  );
}

/**
 * What the map shows and what a tap on it does: the view's own markers and lines, together with the asset layers. The
 * layers are asked first: what isn't theirs belongs to the view.
 */
function useIsiPeta(peta: RefObject<PetaBerandaHandle | null>, offsetY: number, props: KerangkaFokusProps) {
  const { markers, lines, posisi, segarkanPosisi, onBuka } = props;
  const lapisan = useLapisanPeta({
    peta,
    posisi: () => posisi,
    segarkanPosisi,
    awalan: AWALAN_ASET,
    offsetY,
    fokus: true,
  });
  const isi = {
    markers: useMemo(() => [...lapisan.markers, ...markers], [lapisan.markers, markers]),
    lines: useMemo(() => [...lapisan.lines, ...(lines ?? [])], [lapisan.lines, lines]),
    titik: lapisan.titik,
    mapType: lapisan.mapType,
    onSelectedChange: useFungsiStabil((id: string | null) => {
      if (!id?.startsWith(AWALAN_ASET)) sorotkan(id);
    }),
    onMarkerAction: useFungsiStabil((id: string, aksi: string) => {
      if (!lapisan.aksiMarker(id, aksi)) onBuka(id, aksi);
    }),
    onMarkerPress: useFungsiStabil((id: string) => {
      if (!lapisan.tekanMarker(id)) onBuka(id, null);
    }),
    onLinePress: useFungsiStabil((id: string) => {
      if (!lapisan.tekanGaris(id)) onBuka(id, AKSI_GARIS);
    }),
    onTitikPress: lapisan.tekanTitik,
    onTitikTersembunyiChange: lapisan.titikTersembunyi,
    onMarkerPhotoTap: lapisan.tekanFoto,
  };
  return { isi, kontrol: lapisan.kontrol };
}

/** Takes each message that a form has left, once. The work that was just handed in is done. */
function useToast() {
  const [toast, setToast] = useState<{ pesan: string; n: number } | null>(null);
  const pesan = useSesudahKirimFokus((keadaan) => keadaan.pesan);
  const ambil = useFungsiStabil((baru: string) => {
    setToast((lama) => ({ pesan: baru, n: (lama?.n ?? 0) + 1 }));
    useSesudahKirimFokus.getState().setPesan(null);
    sorotkan(null);
  });
  useEffect(() => {
    if (pesan) ambil(pesan);
  }, [pesan, ambil]);
  return { toast, tutupToast: useCallback(() => setToast(null), []) };
}

interface RuangKapsul {
  tinggiTerlihat: number;
  atas: number;
  /** 0 while no offline map is offered. */
  tinggiTawaran: number;
  jumlahTombol: number;
}

/**
 * Unfolds the map's buttons when the user wants them and there is room, for which it may ask the sheet. On a small phone
 * they give way to the offer of an offline map, or they would cover its buttons.
 */
function useKapsul({ tinggiTerlihat, atas, tinggiTawaran, jumlahTombol }: RuangKapsul) {
  const { height } = useWindowDimensions();
  const [diinginkan, setDiinginkan] = useState(false);
  const [permintaan, setPermintaan] = useState<PermintaanLembar | null>(null);
  const ruang = height - tinggiTerlihat - 10 - atas - tinggiTawaran;
  const muat = ruang >= RUANG_KAPSUL + TINGGI_TOMBOL_KAPSUL * jumlahTombol;
  const terlihat = tinggiTawaran === 0 || ruang >= RUANG_KAPSUL_LIPAT;
  const terbuka = diinginkan && muat;
  const alih = useFungsiStabil(() => {
    setDiinginkan(!terbuka);
    if (!terbuka && !muat) setPermintaan((lama) => ({ posisi: 'ringkas', n: (lama?.n ?? 0) + 1 }));
  });
  return { terlihat, terbuka, alih, permintaan };
}

const gaya = StyleSheet.create({
  layar: { flex: 1, ...CLIPPED },
  atas: { position: 'absolute', left: TEPI_SAMPING, right: TEPI_SAMPING, gap: JARAK },
  mengalah: { display: 'none' },
  aksesori: { flex: 1, gap: spacing.md },
  legenda: { marginBottom: spacing.xs },
});
