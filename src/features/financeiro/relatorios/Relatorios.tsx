import { View } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { palette } from '@/ui/tema/tema';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { primeirasLetras } from '@/ui/textos/nomes';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { somar, totalDe } from '../consultas';
import { BarrasPorMes } from '../Graficos';
import { CORES, comSeta, corDoSaldo, emMilhares } from '../regras';
import type { GrupoDeOrcamentos, NumerosDosRelatorios } from './numeros';

const TIPOS: Record<string, { nome: string; cor: Cor; icone: NomeIcone }> = {
  venda: { nome: 'Venda', cor: CORES.entrada, icone: 'cart-outline' },
  manutencao: { nome: 'Manutenção', cor: 'marca', icone: 'wrench-outline' },
  instalacao: { nome: 'Instalação', cor: '#f59e0b', icone: 'cog-outline' },
  sem_tipo: { nome: 'Sem tipo', cor: '#94a3b8', icone: 'file-document-outline' },
};
const OUTRO_TIPO = { cor: '#64748b', icone: 'file-document-outline' } as const;
const POR_POSICAO = ['#00B7C2', '#f97316', '#22c55e', '#f59e0b', '#0891b2', '#e11d48', '#64748b'];

const corDaPosicao = (i: number) => POR_POSICAO[i % POR_POSICAO.length];
const maiorDe = (linhas: readonly { total: number }[]) => Math.max(1, ...linhas.map(({ total }) => total));
const parteDe = (valor: number, maior: number) => Math.max(4, Math.round((valor / maior) * 100));
const contagemDe = ({ qtd, qtdPrev }: GrupoDeOrcamentos) =>
  juntar([`${qtd} aprov.`, qtdPrev > 0 && `${qtdPrev} em aberto`]);

export function Relatorios({ numeros }: { numeros: NumerosDosRelatorios }) {
  const { variacao, tipos, categorias, produtos, meses, clientes, tecnicos } = numeros;
  const maiorTipo = Math.max(maiorDe(tipos), ...tipos.map(({ totalPrev }) => totalPrev));
  return (
    <>
      <Quadros>
        <Quadro
          rotulo="FATURADO NO PERÍODO"
          valor={fmt.brl(numeros.faturado)}
          nota={variacao === null ? 'primeiro período' : `${comSeta(variacao)} vs anterior`}
          corDaNota={variacao === null ? undefined : corDoSaldo(variacao)}
        />
        <Quadro rotulo="RECIBOS EMITIDOS" valor={numeros.recibos} nota="no período" />
        <Quadro rotulo="TICKET MÉDIO" valor={fmt.brl(numeros.ticketMedio)} nota="por recibo" />
        <Quadro rotulo="PERÍODO ANTERIOR" valor={fmt.brl(numeros.faturadoAnt)} nota="mesmo intervalo" />
      </Quadros>
      <Cartao titulo="Ordens de Serviço">
        <Linha topo>
          {Object.entries({
            Abertas: numeros.osAbertas,
            Concluídas: numeros.osConcluidas,
            'Orç. aprovados': numeros.orcAprovados,
          }).map(([rotulo, valor]) => (
            <Coluna key={rotulo} flex centro gap={0}>
              <Texto tipo="numero">{valor}</Texto>
              <Texto tipo="legenda" centro>
                {rotulo}
              </Texto>
            </Coluna>
          ))}
        </Linha>
      </Cartao>
      {tipos.length > 0 && (
        <Cartao titulo="Receita por tipo de orçamento">
          <Dado rotulo="REALIZADO" valor={fmt.brl(totalDe(tipos))} cor={CORES.entrada} />
          <Dado rotulo="EM ABERTO" valor={fmt.brl(somar(tipos, ({ totalPrev }) => totalPrev))} />
          <Divisa />
          {tipos.map((tipo) => (
            <Medida
              key={tipo.nome}
              {...tipo}
              {...(TIPOS[tipo.nome] ?? OUTRO_TIPO)}
              nota={contagemDe(tipo)}
              parte={tipo.total > 0 ? parteDe(tipo.total, maiorTipo) : 0}
              parteEmAberto={tipo.totalPrev > 0 ? parteDe(tipo.totalPrev, maiorTipo) : 0}
            />
          ))}
        </Cartao>
      )}
      {categorias.length > 0 && (
        <Cartao titulo="Receita por categoria">
          {categorias.map((categoria, i) => (
            <Medida
              key={categoria.nome}
              {...categoria}
              icone="circle-medium"
              cor={corDaPosicao(i)}
              nota={contagemDe(categoria)}
              parte={parteDe(categoria.total, maiorDe(categorias))}
            />
          ))}
        </Cartao>
      )}
      {produtos.length > 0 && (
        <Cartao titulo="Faturamento por categoria de produto">
          <Texto tipo="legenda">Baseado em orçamentos aprovados (não no valor já recebido)</Texto>
          {produtos.map(({ categoria, qtd_itens, total }, i) => (
            <Medida
              key={categoria}
              nome={categoria}
              total={total}
              icone="circle-medium"
              cor={corDaPosicao(i)}
              nota={plural(qtd_itens, 'item', 'itens')}
              parte={parteDe(total, maiorDe(produtos))}
            />
          ))}
        </Cartao>
      )}
      <Cartao titulo="Faturamento — últimos 6 meses">
        <BarrasPorMes
          meses={meses.map(({ label, total }) => ({
            label,
            barras: [
              {
                cor: palette.brand,
                altura: Math.max(4, Math.round((total / maiorDe(meses)) * 80)),
                texto: total > 0 ? emMilhares(total) : '—',
                rotulo: fmt.brl(total),
              },
            ],
          }))}
        />
      </Cartao>
      {clientes.length > 0 && (
        <Cartao titulo="Top clientes">
          {clientes.map((cliente) => (
            <Medida key={cliente.nome} {...cliente} parte={parteDe(cliente.total, maiorDe(clientes))} />
          ))}
        </Cartao>
      )}
      {tecnicos.length > 0 && (
        <Cartao titulo="Produtividade por técnico">
          {tecnicos.map(({ id, nome, concluidas, valor }) => (
            <Linha key={String(id)}>
              <Avatar size={32} tom="marca" letras={primeirasLetras(nome, 2)} />
              <Coluna flex gap={0}>
                <TextoCortado peso="semibold" linhas={1}>
                  {nome}
                </TextoCortado>
                <Texto tipo="legenda">{concluidas} OS</Texto>
              </Coluna>
              <Texto peso="bold">{fmt.brl(valor)}</Texto>
            </Linha>
          ))}
        </Cartao>
      )}
    </>
  );
}

type PropsDaMedida = {
  nome: string;
  nota?: string;
  icone?: NomeIcone;
  cor?: Cor;
  total: number;
  totalPrev?: number;
  /** The widths of the solid bar and of the outlined one, in percent. */
  parte: number;
  parteEmAberto?: number;
};

function Medida({ nome, nota, icone, cor = 'marca', total, totalPrev = 0, parte, parteEmAberto }: PropsDaMedida) {
  const tom = useTom(cor);
  return (
    <Coluna gap="xs">
      <Linha topo>
        {icone && <Ico name={icone} size={20} color={cor} />}
        <Coluna flex gap={0}>
          <TextoCortado peso="semibold" linhas={1}>
            {nome}
          </TextoCortado>
          {nota ? <Texto tipo="legenda">{nota}</Texto> : null}
        </Coluna>
        <Coluna gap={0} style={{ alignItems: 'flex-end' }}>
          <Texto peso="bold">{fmt.brl(total)}</Texto>
          {totalPrev > 0 && <Texto tipo="legenda">+{fmt.brl(totalPrev)}</Texto>}
        </Coluna>
      </Linha>
      <Progresso rotulo={nome} parte={parte} cor={cor} />
      {parteEmAberto ? (
        <View
          style={{ width: `${parteEmAberto}%`, height: 6, borderRadius: 3, borderWidth: 1, borderColor: tom.cor }}
        />
      ) : null}
    </Coluna>
  );
}
