import type { StatusBar as Contract } from './types';

export const StatusBar: Contract = ({ background }) =>
  background === undefined ? null : <meta name="theme-color" content={background} />;
