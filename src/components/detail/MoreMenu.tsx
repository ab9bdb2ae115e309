import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { StyleSheet } from 'react-native';

import { BarisItem } from '@/shared/ui/BarisItem';
import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { warnaNada, type Nada } from '@/shared/ui/nada';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

import { TIRAI_MENU } from './warna';

export interface MoreMenuItem {
  label: string;
  keterangan?: string;
  Icon: Ikon;
  nada?: Nada;
  /** The entry is shown, but can't be tapped now. */
  disabled?: boolean;
  /** What the entry does is under way. A sheet then shows a spinner in the icon's place. */
  sibuk?: boolean;
  onPress: () => void;
}

/** A menu never closes itself. Its owner closes it, also when an entry is pressed. */
export interface MenuProps {
  visible: boolean;
  butir: readonly MoreMenuItem[];
  onClose: () => void;
}

interface TombolMenuProps {
  /** What the menu offers, for whoever can't see the icon. */
  label?: string;
  disabled?: boolean;
  onPress: () => void;
}

/** The three dots in a header. */
export function TombolMenu({ label = 'Aksi lainnya', ...tombol }: TombolMenuProps) {
  return <TombolIkon label={label} Icon={EllipsisVertical} rupa="lembut" sisi={36} {...tombol} />;
}

function LembarMenu({ visible, butir, onClose, ujung }: MenuProps & { ujung?: null }) {
  return (
    <BottomSheet visible={visible} onClose={onClose} borderRadius={20}>
      {butir.map(({ label, ...baris }) => (
        <BarisItem key={label} judul={label} ujung={ujung} {...baris} />
      ))}
      <Tombol label="Batal" rupa="lembut" nada="netral" onPress={onClose} style={gaya.batal} />
    </BottomSheet>
  );
}

/** The further actions of a detail screen, in a sheet. */
export const MoreMenu = (props: MenuProps) => <LembarMenu {...props} />;

/** The menu in a sheet, without chevrons. */
export const MoreMenuPolos = (props: MenuProps) => <LembarMenu {...props} ujung={null} />;

/** The menu as a small card under the header's button, without explanations. */
export function MenuPojok({ visible, butir, onClose }: MenuProps) {
  const palet = useWarna();
  if (!visible) return null;
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <Sentuh aria-label="Tutup menu" onPress={onClose} style={gaya.tirai} gayaDitekan={gaya.utuh} />
      <KolomAplikasi>
        <Kartu role="menu" style={gaya.pojok}>
          {butir.map(({ label, Icon, nada = 'aksen', disabled, sibuk, onPress }) => {
            const color = nada === 'netral' ? palet.teks : warnaNada(palet)[nada].teks;
            return (
              <Sentuh
                key={label}
                role="menuitem"
                style={gaya.butirPojok}
                disabled={disabled}
                sibuk={sibuk}
                onPress={onPress}
              >
                <Icon size={16} color={color} />
                <Text variant="label" style={{ color }}>
                  {label}
                </Text>
              </Sentuh>
            );
          })}
        </Kartu>
      </KolomAplikasi>
    </Modal>
  );
}

const gaya = StyleSheet.create({
  batal: { marginTop: spacing.md, marginHorizontal: spacing.xl },
  tirai: { ...StyleSheet.absoluteFill, backgroundColor: TIRAI_MENU },
  utuh: { opacity: 1 },
  pojok: {
    position: 'absolute',
    top: 60,
    right: spacing.lg,
    minWidth: 200,
    padding: spacing.xs,
    borderRadius: radius.lg,
    boxShadow: BAYANGAN_MENGAMBANG,
  },
  butirPojok: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, paddingHorizontal: spacing.lg },
});
