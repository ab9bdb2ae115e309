import { Stack, type Href } from 'expo-router';
import type { ReactNode } from 'react';

import { useSiapkanLayar } from '../alamat';
import { layarStack } from '../layar-stack';
import { useWarna } from '../tema';
import { HeaderStack } from './HeaderStack';
import { opsiHeaderStack } from './opsi-header-stack';

interface StackFiturProps {
  /** Where "back" leads when no screen came before, as after a reload or from a notice. It may follow from the parameters. */
  kembaliKe: Href | ((params: object | undefined) => Href);
  /** The route that is opened from here most, whose script is fetched ahead. */
  siapkan: string;
  /** Its `Stack.Screen`s. */
  children: ReactNode;
}

/** The stack of a feature's route folder. */
export function StackFitur({ kembaliKe, siapkan, children }: StackFiturProps) {
  const { kanvas } = useWarna();
  useSiapkanLayar(siapkan);
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        header: (props) => (
          <HeaderStack
            {...props}
            kembaliKe={typeof kembaliKe === 'function' ? kembaliKe(props.route.params) : kembaliKe}
          />
        ),
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      {children}
    </Stack>
  );
}
