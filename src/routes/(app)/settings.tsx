import { Stack } from 'expo-router';

import { SettingsScreen } from '@/features/profile/layar/SettingsScreen';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { LatarHeader } from '@/shared/ui/header/LatarHeader';
import { useWarna } from '@/shared/ui/tema';

export default function Settings() {
  const { latarProfil } = useWarna();
  return (
    <>
      <Stack.Screen
        options={{
          title: 'Profil',
          headerShown: true,
          header: (props) => <HeaderStack {...props} kembaliKe="/" />,
          headerBackground: () => <LatarHeader warna={latarProfil} />,
        }}
      />
      <SettingsScreen />
    </>
  );
}
