import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import type { Completude } from './formulario';

type Props = { completude: Completude; irPara: (item: string) => void };

/** How complete the page is, with the way to each missing step. */
export function CartaoDeCompletude({ completude: { pct, itens }, irPara }: Props) {
  const faltam = itens.filter(({ ok }) => !ok);
  const [primeiro] = faltam;
  return (
    <Cartao>
      <Coluna gap={2}>
        <Texto role="heading" tipo="destaque" peso="bold">
          {pct >= 100 ? 'Seu perfil está completo' : `Seu perfil está ${pct}% pronto`}
        </Texto>
        <Texto tipo="legenda">
          {primeiro
            ? 'Complete os passos abaixo para a página passar mais confiança.'
            : 'Tudo certo! Sua página pública está completa.'}
        </Texto>
      </Coluna>
      <Progresso rotulo="Perfil pronto" parte={pct} />
      {primeiro && <Button title={`Completar agora: ${primeiro.label}`} onPress={() => irPara(primeiro.id)} />}
      {faltam.map(({ id, label, botao }) => (
        <Linha key={id}>
          <Ico name="circle-outline" size={20} color="apagado" />
          <Texto flex>{label}</Texto>
          <Button size="sm" variant="secondary" title={botao} onPress={() => irPara(id)} />
        </Linha>
      ))}
      <Linha quebra gap={6}>
        {itens.map(({ id, label, ok }) =>
          ok ? <Badge key={id} size="sm" tom="sucesso" icone="check" label={label} /> : null,
        )}
      </Linha>
    </Cartao>
  );
}
