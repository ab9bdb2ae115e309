/*
 * Lays out a summary screen: a fixed header with title, filter and tabs, and below it either the
 * scrolling content or a placeholder. `keadaan` decides which: only `'siap'` shows the notes, the
 * children and the refresh button in the header. The other two states show a loading view or a
 * message whose button starts the same `segar`. The content is keyed by the tab, so a change of
 * tab remounts everything below the header, and state held in the children is lost.
 */
import CloudOff from 'lucide-react-native/icons/cloud-off';
import type { ReactNode } from 'react';

import { BilahTab } from '@/components/daftar/BilahTab';
import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { TombolSegarkan, type Segar } from '@/components/daftar/segar';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';

interface RangkaProps<Tab extends string> {
  subjudul?: string;
  /** Stands between the title and the tabs. */
  saringan?: ReactNode;
  tab: Tab;
  daftarTab: readonly { key: Tab; label: string; jumlah?: number }[];
  onTab: (tab: Tab) => void;
  segar: Segar;
  /** Without data: whether the first load runs, and what is said once it has failed. */
  keadaan: 'siap' | 'memuat' | { judul: string; pesan: string; gagal: boolean };
  /** Notes above the content. */
  catatan?: readonly (string | false)[];
  children: ReactNode;
}

/** The frame of all three summaries: header, tabs, and the blocks of the chosen tab. */
export function Rangka<Tab extends string>(props: RangkaProps<Tab>) {
  const { subjudul, saringan, tab, daftarTab, onTab, segar, keadaan } = props;
  return (
    <LayarKaca
      header={
        <>
          <LayarHeader
            judul="Ringkasan"
            subjudul={subjudul}
            kembaliKe="/"
            aksi={keadaan === 'siap' && <TombolSegarkan segar={segar} />}
          />
          {saringan}
          <BilahTab semua={daftarTab} tab={tab} onChange={onTab} />
        </>
      }
    >
      <StatusBarTema />
      {/* Another tab starts at its top. */}
      <IsiRangka key={tab} {...props} />
    </LayarKaca>
  );
}

/**
 * `onTab` is left out of the type because a handler for a narrower set of tabs doesn't fit one
 * that must take any string.
 */
function IsiRangka({ segar, keadaan, catatan = [], children }: Omit<RangkaProps<string>, 'onTab'>) {
  // The text of a note is its key, so two notes shown together must differ. Entries that are
  // `false` draw nothing.
  if (keadaan === 'siap') {
    return (
      <GulirDasbor segar={segar}>
        {catatan.map((pesan) => pesan && <KotakPesan key={pesan} nada="pending" pesan={pesan} />)}
        {children}
      </GulirDasbor>
    );
  }
  return (
    <JarakKaca>
      {keadaan === 'memuat' ? (
        <KeadaanMemuat />
      ) : (
        <EmptyState
          variant={keadaan.gagal ? 'error' : 'default'}
          Icon={CloudOff}
          title={keadaan.judul}
          subtitle={keadaan.pesan}
          actionLabel="Coba lagi"
          onAction={() => void segar.mulai()}
        />
      )}
    </JarakKaca>
  );
}
