import { View } from 'react-native';
import { Texto } from '@/ui/widgets/Texto';
import { useCampo } from './percurso';

/** The error of a field that is no `Input`, such as a group of chips; a refused save scrolls to it too. */
export function Queixa({ texto }: { texto: string | undefined }) {
  const { bloco } = useCampo(!!texto);
  if (!texto) return null;
  return (
    <View ref={bloco} collapsable={false}>
      <Texto tipo="legenda" cor="perigo" anuncia>
        {texto}
      </Texto>
    </View>
  );
}
