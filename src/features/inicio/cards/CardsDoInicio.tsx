import { CommonActions } from '@react-navigation/native';
import { memo, useState } from 'react';
import { abrirLink } from '@/platform/abrirLink';
import { abrirNoInicio } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useHoje } from '@/ui/tela/useHoje';
import type { Numeros } from '../useInicio';
import { type AcessoDosCards, cardsDisponiveis, escolherCards, escolherComPreferencias } from './escolha';
import { dadosParaCards, montarCards } from './montar';
import { PainelInteligente } from './PainelInteligente';
import { PersonalizarCards } from './PersonalizarCards';
import { usePrefsCards } from './usePrefsCards';

type Props = { numeros: Numeros | undefined; acesso: AcessoDosCards; erro: boolean; onTentar: () => void };

/** The cards that this user gets from these figures, and the sheet in which to choose others. */
export const CardsDoInicio = memo(({ numeros, acesso, erro, onTentar }: Props) => {
  const navegacao = useNavegacao();
  const { prefs, salvar } = usePrefsCards();
  const hoje = useHoje();
  const [personalizando, setPersonalizando] = useState(false);

  const dados =
    numeros && dadosParaCards({ ...numeros.painel, hojeOSQtd: numeros.painel.hojeOS.length }, numeros.extras);
  const disponiveis = dados ? cardsDisponiveis(acesso, dados) : [];
  const escolha = dados && escolherComPreferencias(acesso, dados, prefs);
  return (
    <>
      <PainelInteligente
        cards={escolha ? montarCards(escolha, dados, numeros.extras, hoje, acesso.podeVerValores) : null}
        erro={erro}
        onTentar={onTentar}
        onAbrir={({ tela, params }) =>
          params ? navegacao.dispatch(CommonActions.navigate(tela, params)) : abrirNoInicio(navegacao, tela)
        }
        onAcao={({ url }) => abrirLink(url)}
        onPersonalizar={disponiveis.length > 1 ? () => setPersonalizando(true) : undefined}
      />
      <PersonalizarCards
        visivel={personalizando}
        disponiveis={disponiveis}
        autoIds={dados ? escolherCards(acesso, dados).map(({ id }) => id) : []}
        salva={prefs}
        onSalvar={salvar}
        onFechar={() => setPersonalizando(false)}
      />
    </>
  );
});
