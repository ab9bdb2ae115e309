/** A file of its own, so that the homes load the map by themselves and not together with the first screen. */
export { OSMMap } from '@/components/map/OSMMap';
