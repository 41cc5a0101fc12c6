import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { opcoesDeUnidade } from '../opcoes';

type Props = { tipo: string; unidade: string; aoEscolher: (unidade: string) => void; aoFechar: () => void };

export const FolhaDeUnidade = ({ tipo, unidade, aoEscolher, aoFechar }: Props) => (
  <EscolhaSheet
    visible
    titulo="Unidade de medida"
    opcoes={opcoesDeUnidade(tipo)}
    selecionada={unidade || 'un'}
    onClose={aoFechar}
    onSelect={(escolhida) => {
      aoEscolher(escolhida);
      aoFechar();
    }}
  />
);
