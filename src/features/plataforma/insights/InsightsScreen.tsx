import { useConsulta } from '@/ui/tela/useConsulta';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { iconeOu } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { daTabela, formatData } from '../formatos';
import { Numeros, Relatorio } from '../pecas';
import { AREAS, buscarInsights, contar, type Insight, resumir, TIPOS } from './insights';

function Alerta({ tipo, icone, titulo, descricao, categoria }: Insight) {
  const selo = daTabela(TIPOS, tipo) ?? { label: tipo, tom: 'neutro' };
  return (
    <Cartao faixa={selo.tom}>
      <Linha gap="md">
        <Avatar icone={iconeOu(icone, 'information-outline')} tom={selo.tom} quadrado />
        <Coluna flex gap="xs">
          <Texto tipo="destaque">{titulo}</Texto>
          <Linha gap="xs">
            <Badge size="sm" {...selo} />
            <Badge size="sm" tom="neutro" label={daTabela(AREAS, categoria) ?? ''} />
          </Linha>
        </Coluna>
      </Linha>
      <Texto cor="secundario">{descricao}</Texto>
    </Cartao>
  );
}

export function InsightsScreen() {
  const consulta = useConsulta(buscarInsights);
  return (
    <Relatorio titulo="Insights" consulta={consulta} espera="Analisando a plataforma...">
      {({ insights, total, gerado_em }) => {
        const { sinal, titulo, cor } = resumir(insights);
        return (
          <>
            <Nota faixa={cor}>
              <Texto tipo="titulo" cor={cor}>{`${sinal} ${titulo}`}</Texto>
              <Texto tipo="legenda">{`${plural(total, 'insight')} · Gerado às ${fmt.hora(gerado_em)} de ${formatData(gerado_em)}`}</Texto>
            </Nota>
            <Cartao>
              <Numeros
                de={Object.entries(TIPOS).map(([tipo, { label, tom }]) => {
                  const quantos = contar(insights, tipo);
                  return [label, quantos, quantos > 0 ? tom : 'apagado'];
                })}
              />
            </Cartao>
            {insights.map((insight) => (
              <Alerta key={insight.titulo + insight.descricao} {...insight} />
            ))}
            <Texto tipo="legenda" centro>
              Os insights são gerados automaticamente com base no estado atual do banco de dados. Puxe para baixo para
              atualizar.
            </Texto>
          </>
        );
      }}
    </Relatorio>
  );
}
