import Check from 'lucide-react-native/icons/check';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { StyleSheet, View } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import type { Form } from '@/shared/form/form';
import { useFormState, useValue } from '@/shared/form/use-form';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import type { IsianWo } from '../../buat/isian';
import { KETERANGAN_JENIS_WO } from '../../buat/tetapan';
import { labelJenisWo, type ModulWo } from '../../jenis';

/** The kind of work, which decides about the rest of the form. */
export function JenisWo({ form, pilihan }: { form: Form<IsianWo>; pilihan: readonly ModulWo[] }) {
  const palet = useWarna();
  const gaya = gayaJenis(palet);
  const modul = useValue(form, (isian) => isian.modul);
  const terkunci = useFormState(form, ({ status }) => status !== 'filling');
  return (
    <FormSection
      Icon={ClipboardList}
      title="Jenis Pekerjaan"
      required
      description="Langkah pertama — laporan jenis ini yang menyelesaikan WO."
    >
      <View role="radiogroup" style={gaya.daftar}>
        {pilihan.map((satu) => {
          const terpilih = satu === modul;
          return (
            <Sentuh
              key={satu}
              role="radio"
              aria-checked={terpilih}
              disabled={terkunci}
              onPress={() => form.change({ modul: satu })}
              style={[gaya.baris, terpilih && gaya.terpilih]}
            >
              <View style={gaya.teks}>
                <Text variant="label" warna={terpilih ? 'aksen' : 'teks'}>
                  {labelJenisWo(satu)}
                </Text>
                <Text variant="keterangan" numberOfLines={2}>
                  {KETERANGAN_JENIS_WO[satu]}
                </Text>
              </View>
              {terpilih && <Check size={18} color={palet.aksen} />}
            </Sentuh>
          );
        })}
      </View>
    </FormSection>
  );
}

const gayaJenis = buatGaya((palet) =>
  StyleSheet.create({
    daftar: { gap: spacing.sm },
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.md,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
    },
    terpilih: { borderColor: palet.aksen, backgroundColor: palet.aksenTint },
    teks: { flex: 1, gap: 2 },
  }),
);
