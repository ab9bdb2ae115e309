import { GarduListScreen } from '@/features/gardu/layar/GarduListScreen';

export default function GarduListRoute() {
  return <GarduListScreen />;
}
