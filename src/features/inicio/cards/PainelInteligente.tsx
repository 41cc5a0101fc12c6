import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { type AcoesDoPainel, CardInteligente, estiloDoCard } from './CardInteligente';
import type { CardPainel } from './montar';

type Props = AcoesDoPainel & {
  /** Null while they cannot be built yet. */
  cards: CardPainel[] | null;
  erro: boolean;
  onTentar: () => void;
  onPersonalizar?: () => void;
};

export function PainelInteligente({ cards, erro, onTentar, onPersonalizar, ...acoes }: Props) {
  if (cards?.length === 0) return null;
  if (!cards && erro)
    return (
      <Cartao style={{ alignItems: 'center' }}>
        <Ico name="cloud-alert-outline" size={28} color="secundario" />
        <Texto role="alert">Não foi possível carregar o resumo.</Texto>
        <Button title="Tentar de novo" rotulo="Tentar carregar o resumo de novo" size="sm" onPress={onTentar} />
      </Cartao>
    );
  return (
    <Coluna gap="xs" role="group" aria-label="Resumo do dia">
      <Linha quebra gap="md" style={{ alignItems: 'stretch' }}>
        {cards
          ? cards.map((card) => <CardInteligente key={card.id} card={card} {...acoes} />)
          : [1, 2].map((lugar) => <Cartao key={lugar} style={estiloDoCard} />)}
      </Linha>
      {cards && onPersonalizar && (
        <Link
          icone="tune-variant"
          texto="Personalizar"
          rotulo="Personalizar painel"
          cor="secundario"
          onPress={onPersonalizar}
          style={{ alignSelf: 'flex-end' }}
        />
      )}
    </Coluna>
  );
}
