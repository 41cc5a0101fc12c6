import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { type Central, NO_RESUMO, situacaoDe } from './regras';

type Props = {
  resumo: Central['resumo'];
  escolhida: string | undefined;
  aoEscolher: (situacao: string | undefined) => void;
};

/** How many warranties there are of each kind; a tap shows only those. */
export const Resumo = ({ resumo, escolhida, aoEscolher }: Props) => (
  <Quadros>
    {NO_RESUMO.map((chave) => (
      <Quadro
        key={chave}
        {...situacaoDe(chave)}
        valor={resumo[chave] ?? 0}
        escolhido={chave === escolhida}
        onPress={() => aoEscolher(chave === escolhida ? undefined : chave)}
      />
    ))}
  </Quadros>
);
