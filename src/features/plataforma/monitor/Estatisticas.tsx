import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Fileira } from '@/ui/widgets/Fileira';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { MONO, Numeros, Secao, Separados } from '../pecas';
import { type EstatisticasDeSync, medidor, taxaDeErro } from './monitor';

type PropsDoMedidor = { valor: number; escala: number; cor: 'perigo' | 'marca'; rotulo?: string };

const MiniBar = ({ valor, escala, cor, rotulo }: PropsDoMedidor) => (
  <Texto tamanho="xs" cor={cor} style={MONO} aria-label={rotulo} aria-hidden={!rotulo}>
    {medidor(valor, escala)}
  </Texto>
);

function Atividade({ horas }: { horas: EstatisticasDeSync['por_hora'] }) {
  const maisItens = Math.max(...horas.map(({ items }) => items));
  const maisErros = Math.max(...horas.map(({ erros }) => erros));
  return (
    <Cartao titulo="ATIVIDADE (24H)">
      <Fileira>
        {horas.map(({ hora, items, erros }) => (
          <Coluna key={hora} centro gap={2}>
            <MiniBar valor={erros} escala={maisErros} cor="perigo" rotulo={plural(erros, 'erro')} />
            <MiniBar valor={items} escala={maisItens} cor="marca" />
            <Texto tipo="legenda">{`${fmt.hora(hora).slice(0, 2)}h`}</Texto>
            <Texto peso="bold">{items}</Texto>
          </Coluna>
        ))}
      </Fileira>
      <Linha gap="lg">
        <Texto tipo="legenda" cor="marca">
          █ Itens
        </Texto>
        <Texto tipo="legenda" cor="perigo">
          █ Erros
        </Texto>
      </Linha>
    </Cartao>
  );
}

type Lugar = { empresa_id: number; empresa_nome: string; detalhe: string; valor: string };

const Ranking = ({ titulo, cor, lugares }: { titulo: string; cor: 'perigo' | 'marca'; lugares: Lugar[] }) =>
  lugares.length > 0 && (
    <Cartao titulo={titulo}>
      <Separados>
        {lugares.map(({ empresa_id, empresa_nome, detalhe, valor }, i) => (
          <Linha key={empresa_id}>
            <Texto peso="bold" cor={cor}>{`#${i + 1}`}</Texto>
            <Coluna flex gap={0}>
              <Texto peso="semibold" linhas={1}>
                {empresa_nome}
              </Texto>
              <Texto tipo="legenda">{detalhe}</Texto>
            </Coluna>
            <Badge tom={cor} label={valor} />
          </Linha>
        ))}
      </Separados>
    </Cartao>
  );

export function Estatisticas({ hoje, semana, por_hora, top_erros, top_ativas }: EstatisticasDeSync) {
  const taxa = taxaDeErro(hoje.erros, hoje.total);
  return (
    <>
      <Secao titulo="HOJE" />
      <Quadros>
        <Quadro rotulo="Batches" valor={hoje.batches} icone="package-variant-closed" cor="marca" />
        <Quadro rotulo="Itens sincronizados" valor={hoje.ok} icone="check-circle-outline" cor="sucesso" />
        <Quadro rotulo="Erros" valor={hoje.erros} icone="close-circle-outline" cor="perigo" />
        <Quadro
          rotulo="Taxa de erro"
          valor={`${taxa}%`}
          icone="chart-bar"
          cor={Number(taxa) > 5 ? 'perigo' : 'neutro'}
        />
      </Quadros>
      <Cartao titulo="ÚLTIMOS 7 DIAS">
        <Numeros
          de={[
            ['Batches', semana.batches],
            ['Itens', semana.total],
            ['OK', semana.ok, 'sucesso'],
            ['Erros', semana.erros, 'perigo'],
          ]}
        />
      </Cartao>
      {por_hora.length > 0 && <Atividade horas={por_hora} />}
      <Ranking
        titulo="TOP ERROS HOJE"
        cor="perigo"
        lugares={top_erros.map((e) => ({
          ...e,
          detalhe: `${e.total_items} itens enviados`,
          valor: plural(e.total_erros, 'erro'),
        }))}
      />
      <Ranking
        titulo="MAIS ATIVAS HOJE"
        cor="marca"
        lugares={top_ativas.map((e) => ({ ...e, detalhe: `${e.batches} batches`, valor: `${e.total_items} itens` }))}
      />
    </>
  );
}
