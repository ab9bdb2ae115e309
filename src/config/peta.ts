import { env } from './env';

/**
 * Where maps come from; addresses without a trailing "/". What a build doesn't name is asked of the app's own server, as
 * which the development server draws it.
 */
export const sumberPeta = {
  /** The standard tiles of OpenStreetMap. */
  osmUrl: process.env.EXPO_PUBLIC_OSM_URL ?? env.apiUrl,
  /** Satellite pictures and grey canvases. */
  esriUrl: process.env.EXPO_PUBLIC_ESRI_URL ?? env.apiUrl,
  /** The product's web address. */
  webUrl: process.env.EXPO_PUBLIC_WEB_URL ?? env.apiUrl,
  /** Whom the tile server's people write to when the app troubles them. */
  kontak: process.env.EXPO_PUBLIC_CONTACT_EMAIL ?? 'peta@dorirur.example',
};
