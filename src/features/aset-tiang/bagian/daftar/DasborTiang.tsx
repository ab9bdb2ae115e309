import { useMemo } from 'react';

import { KosongKatalog } from '@/components/daftar/KosongKatalog';
import type { Segar } from '@/components/daftar/segar';
import type { BarisSebaran } from '@/components/dasbor/BarisTabel';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikBatang } from '@/components/dasbor/GrafikBatang';
import { CatatanSaatOffline, GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { TabelSebaran, type DimensiTabel } from '@/components/dasbor/TabelSebaran';
import { labelUlp } from '@/features/aset-jtm/format';
import type { ChipSaring } from '@/shared/dashboard/saring';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { useWarna } from '@/shared/ui/tema';
import { fmtAngka, persen } from '@/shared/util/angka';

import { KUALITAS_TIANG, labelKualitas, namaUlp, persenLengkap } from '../../aturan';
import type { useKatalogTiang } from '../../data';
import { KATEGORI_TIANG, type RingkasanTiang } from '../../rekaman';
import type { SaringanLayar } from '../../saringan';
import { warnaKategoriTema } from '../../warna';
import { PetaTiangKartu } from './PetaTiangKartu';

const JENIS_KOSONG = 'Belum diisi';
const MAKS_JENIS = 12;
const KOLOM = ['Tiang', '%'];
const TANPA_UNIT: RingkasanTiang['perUlp'] = [];

interface DasborTiangProps {
  saring: SaringanLayar;
  katalog: ReturnType<typeof useKatalogTiang>;
  segar: Segar;
}

/** The tab "Dashboard" of the poles. Nearly each figure is a filter for both tabs and the map. */
export function DasborTiang({ saring, katalog: { ringkasan, memuatRingkasan }, segar }: DasborTiangProps) {
  if (!ringkasan && memuatRingkasan) {
    return (
      <GulirDasbor>
        <DashboardSkeleton />
      </GulirDasbor>
    );
  }
  const tersaring = saring.activeFilters > 0 || saring.saringan.q !== '';
  return (
    <GulirDasbor segar={segar}>
      {ringkasan && (ringkasan.total > 0 || tersaring) ? (
        <Isi saring={saring} ringkas={ringkasan} />
      ) : (
        <>
          {/* Without a signal the phone may have no answer for this filter, but one for all poles. The chips lead back there. */}
          <Chips saring={saring} perUlp={TANPA_UNIT} />
          <KosongKatalog
            objek="tiang"
            pesanOffline="Katalog tiang dimuat langsung dari server — satu ULP bisa belasan ribu tiang, jadi tidak disalin ke perangkat."
            galat={ringkasan ? null : 'Tarik untuk mencoba lagi, atau tap Sync di atas.'}
          />
        </>
      )}
    </GulirDasbor>
  );
}

function lepasSemua({ reset, lepasCari }: SaringanLayar): void {
  reset();
  lepasCari();
}

function Isi({ saring, ringkas }: { saring: SaringanLayar; ringkas: RingkasanTiang }) {
  const { saringan, alih } = saring;
  const { kategori, status } = saringan;
  const { gelap } = useWarna();
  const { total, batang, jtm, jtr, tanpaKoordinat, belumDipakai, perJenis } = ringkas;
  const onToggleKategori = (key: (typeof KATEGORI_TIANG)[number]) => () => alih('kategori', key);
  const kelompok = KATEGORI_TIANG.map((key) => ({
    key,
    label: `Tiang ${key}`,
    warna: warnaKategoriTema(key, gelap),
  }));

  function pilih(key: string): void {
    const kualitas = KUALITAS_TIANG.find((kartu) => kartu.key === key);
    const dipilih = KATEGORI_TIANG.find((satu) => satu === key);
    if (kualitas) alih('status', kualitas.key);
    else if (dipilih) alih('kategori', dipilih);
  }

  return (
    <>
      <PanelRingkas
        kpi={[
          { label: 'Titik Tiang', nilai: fmtAngka(total), onPress: () => lepasSemua(saring) },
          { label: 'Batang', nilai: fmtAngka(batang), onPress: () => lepasSemua(saring) },
          { label: 'Tiang JTM', nilai: fmtAngka(jtm), aktif: kategori === 'JTM', onPress: onToggleKategori('JTM') },
          { label: 'Tiang JTR', nilai: fmtAngka(jtr), aktif: kategori === 'JTR', onPress: onToggleKategori('JTR') },
        ]}
        kartu={KUALITAS_TIANG}
        jumlahKartu={[tanpaKoordinat, belumDipakai]}
        kelompok={kelompok}
        jumlahStatus={[jtm, jtr]}
        aktif={status || kategori || undefined}
        onPilih={pilih}
      />
      <Chips saring={saring} perUlp={ringkas.perUlp} />
      <DeretStatistik
        sel={[
          { label: 'Berkoordinat', nilai: persenLengkap(ringkas, tanpaKoordinat, status !== '') },
          { label: 'Terpakai', nilai: persenLengkap(ringkas, belumDipakai, status !== '') },
          { label: 'Jenis tiang', nilai: fmtAngka(perJenis.length) },
        ]}
      />
      <GrafikBatang
        judul="Tiang per jenis"
        satuan="tiang"
        batas={MAKS_JENIS}
        data={perJenis.map(({ jenis, jumlah }) => ({ kunci: jenis || JENIS_KOSONG, nilai: jumlah }))}
      />
      <PetaTiangKartu saringan={saringan} />
      <SebaranTiang saring={saring} ringkas={ringkas} />
      <CatatanSaatOffline>Anda sedang offline · angka terakhir yang dimuat</CatatanSaatOffline>
    </>
  );
}

interface BagianProps {
  saring: SaringanLayar;
  ringkas: RingkasanTiang;
}

function Chips({ saring, perUlp }: Pick<BagianProps, 'saring'> & Pick<RingkasanTiang, 'perUlp'>) {
  const { saringan, ubah, lepasCari } = saring;
  const { kategori, status, ulp, q } = saringan;
  const chip: ChipSaring[] = [
    kategori && { key: 'kategori', teks: `Kategori: Tiang ${kategori}` },
    status && { key: 'status', teks: `Kualitas: ${labelKualitas(status)}` },
    ulp && { key: 'ulp', teks: `ULP: ${namaUlp({ perUlp }, ulp)}` },
    q && { key: 'q', teks: `Cari: ${q}` },
  ].filter((satu) => satu !== '');
  return (
    <ChipSaringAktif
      chip={chip}
      onLepas={({ key }) => (key === 'q' ? lepasCari() : ubah({ [key]: '' }))}
      onLepasSemua={() => lepasSemua(saring)}
    />
  );
}

/** The largest first. Equal ones keep the server's order. */
const barisTerbesar = (isi: readonly { label: string; jumlah: number }[]): BarisSebaran[] =>
  isi.map((satu) => ({ ...satu, nilai: [satu.jumlah] })).sort((a, b) => b.jumlah - a.jumlah);

const jumlahkan = (isi: readonly { jumlah: number }[]) => isi.reduce((total, { jumlah }) => total + jumlah, 0);

function SebaranTiang({ saring: { saringan, alih }, ringkas }: BagianProps) {
  const { isUp3Level, isAllScope } = useUlpScope();
  const { perUlp, perJenis } = ringkas;
  const dimensi = useMemo(() => {
    const ulp = barisTerbesar(perUlp.map((unit) => ({ label: labelUlp(unit), jumlah: unit.jumlah })));
    const jenis = barisTerbesar(perJenis.map((satu) => ({ label: satu.jenis || JENIS_KOSONG, jumlah: satu.jumlah })));
    return { ulp, jenis };
  }, [perUlp, perJenis]);

  const tab: DimensiTabel[] = [];
  if ((isUp3Level || isAllScope) && perUlp.length > 1) {
    tab.push({
      key: 'ulp',
      label: 'ULP',
      baris: dimensi.ulp,
      aktif: saringan.ulp && namaUlp(ringkas, saringan.ulp),
      onPilih(label) {
        const unit = perUlp.find((satu) => labelUlp(satu) === label);
        if (unit) alih('ulp', unit.ulpKey);
      },
    });
  }
  if (perJenis.length > 0) tab.push({ key: 'jenis', label: 'Jenis', baris: dimensi.jenis });

  const seluruh = new Map(tab.flatMap(({ baris }) => baris.map((satu) => [satu, jumlahkan(baris)])));
  return (
    <TabelSebaran
      dimensi={tab}
      kolom={KOLOM}
      sel={(baris) => [fmtAngka(baris.jumlah), persen(baris.jumlah, seluruh.get(baris) ?? 0) ?? '0%']}
    />
  );
}
