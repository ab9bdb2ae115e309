import { useMemo } from 'react';

import { sumberPeta } from '@/config/peta';
import { setRequestHeader } from '@/platform/map';
import type { MapStyle } from '@/platform/map/types';
import { useModeRingan } from '@/shared/ui/mode-ringan';
import { useWarna } from '@/shared/ui/tema';

import { gayaPetaNative } from './gaya';
import type { MapType } from './jenis-peta';
import { usePetaTerpasang } from './offline/bundel-hooks';
import { USER_AGENT_TILE } from './tile';

// Here, because every map takes its style from here: it must be there before the first tile is asked for.
setRequestHeader({
  id: 'ua-ubin-osm',
  match: new RegExp(new URL(sumberPeta.osmUrl).host.replaceAll('.', '\\.')),
  name: 'User-Agent',
  value: USER_AGENT_TILE,
});

/** The style of a map in the theme of the moment, with the offline map where one is installed. */
export function useGayaPeta(tipe: MapType): MapStyle {
  const { gelap, abu } = useWarna();
  const ringan = useModeRingan();
  const offline = usePetaTerpasang() ?? undefined;
  return useMemo(() => {
    const gaya = gayaPetaNative(tipe, gelap, ringan, offline);
    // A phone's map is black wherever its style draws nothing, whatever lies behind it.
    const latar = { id: 'latar', type: 'background', paint: { 'background-color': abu[200] } } as const;
    return { ...gaya, layers: [latar, ...gaya.layers] };
  }, [tipe, gelap, abu, ringan, offline]);
}
