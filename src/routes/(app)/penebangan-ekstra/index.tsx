import { PenebanganEkstraScreen } from '@/features/penebangan-ekstra/layar/PenebanganEkstraScreen';

export default function PenebanganEkstraDaftar() {
  return <PenebanganEkstraScreen />;
}
