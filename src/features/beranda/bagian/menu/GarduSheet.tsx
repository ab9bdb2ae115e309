/*
 * Shows the menu of distribution assets for a role by passing its entries, routes and texts to
 * LembarMenu.
 */
import { menuAset, RUTE_ASET } from '../../menu/aset';
import { LembarMenu, type MenuProps } from './LembarMenu';

export function GarduSheet({ role, ...lembar }: MenuProps) {
  return (
    <LembarMenu
      {...lembar}
      judul="Aset Distribusi"
      keterangan="Pilih akses terkait aset distribusi"
      menu={menuAset(role)}
      rute={RUTE_ASET}
      maxHeightPct="85%"
    />
  );
}
