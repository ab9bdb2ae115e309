import { useWarna } from './tema';

/** A browser colours its own bar with this. */
export function StatusBarTema() {
  return <meta name="theme-color" content={useWarna().kanvas} />;
}
