/*
 * Shows the menu of work modules for a role through LembarMenu, which opens the entries in
 * RUTE_LANGSUNG_MODUL itself.
 */
import type { ReactNode } from 'react';

import { menuModul, RUTE_LANGSUNG_MODUL, RUTE_MODUL } from '../../menu/modul';
import { LembarMenu, type MenuProps } from './LembarMenu';

/**
 * Once tambahan is given, a role without modules no longer gets the empty notice.
 */
export function ModulSheet({ role, tambahan, ...lembar }: MenuProps & { tambahan?: ReactNode }) {
  return (
    <LembarMenu
      {...lembar}
      judul="Modul Pekerjaan"
      keterangan="Pilih modul untuk mulai bekerja"
      menu={menuModul(role)}
      rute={RUTE_MODUL}
      langsung={RUTE_LANGSUNG_MODUL}
      maxHeightPct="85%"
    >
      {tambahan}
    </LembarMenu>
  );
}
