import { StyleSheet } from 'react-native';
import { palette } from '@/ui/tema/tema';
import { GrupoDeChips } from '@/ui/widgets/Chip';
import { Ico } from '@/ui/widgets/Ico';
import { Toque } from '@/ui/widgets/Toque';

type Props = {
  rotulo: string;
  cores: readonly { cor: string; nome: string }[];
  valor: string;
  aoMudar: (cor: string) => void;
};

export const EscolhaDeCor = ({ rotulo, cores, valor, aoMudar }: Props) => (
  <GrupoDeChips rotulo={rotulo}>
    {cores.map(({ cor, nome }) => (
      <Toque
        key={cor}
        role="radio"
        rotulo={nome}
        aria-checked={cor === valor}
        onPress={() => aoMudar(cor)}
        style={[estilos.amostra, { backgroundColor: cor, borderColor: cor === valor ? palette.white : cor }]}
      >
        {cor === valor && <Ico name="check" size={20} color="branco" />}
      </Toque>
    ))}
  </GrupoDeChips>
);

const estilos = StyleSheet.create({
  amostra: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderWidth: 2, borderRadius: 18 },
});
