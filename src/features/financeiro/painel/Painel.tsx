import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Progresso } from '@/ui/widgets/Progresso';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { BarrasPorMes, Legenda } from '../Graficos';
import { catLabel } from '../lancamentos/categorias';
import type { Movimento } from '../lancamentos/lancamentos';
import { Movimentos } from '../lancamentos/Movimentos';
import { CORES, corDoSaldo, emMilhares, projetarMes } from '../regras';
import type { AReceber } from './aReceber';
import { Cobranca } from './Cobranca';
import type { NumerosDoPainel } from './numeros';
import { Projecao, Saldo } from './Saldo';

type Props = {
  numeros: NumerosDoPainel;
  comProjecao: boolean;
  devedores: AReceber | null | undefined;
  ultimos: readonly Movimento[];
  aoVerTodos: () => void;
};

export function Painel({ numeros, comProjecao, devedores, ultimos, aoVerTodos }: Props) {
  const { receitas, despesas, saldo, recebido, aReceber, pipelineQtd, meses, categorias } = numeros;
  const projecao = comProjecao && projetarMes(receitas, despesas);
  const maior = Math.max(1, ...meses.flatMap(({ receita, despesa }) => [receita, despesa]));
  const barra = (nome: string, valor: number, cor: string) => ({
    cor,
    altura: Math.max(2, Math.round((valor / maior) * 72)),
    texto: valor >= 1000 ? emMilhares(valor) : '',
    rotulo: `${nome} ${fmt.brl(valor)}`,
  });
  return (
    <>
      <Saldo {...numeros} />
      {projecao && <Projecao {...projecao} />}
      <Quadros>
        <Quadro rotulo="RECEBIDO" valor={fmt.brl(recebido)} cor={CORES.entrada} icone="cash-multiple" />
        <Quadro rotulo="DESPESAS" valor={fmt.brl(despesas)} cor={CORES.saida} icone="cash-remove" />
        <Quadro rotulo="A RECEBER" valor={fmt.brl(aReceber)} cor={CORES.espera} icone="clock-outline" />
        <Quadro rotulo="LUCRO LÍQUIDO" valor={fmt.brl(saldo)} cor={corDoSaldo(saldo)} icone="finance" />
      </Quadros>
      <Cartao titulo="Receitas vs. Despesas — 6 meses">
        <BarrasPorMes
          meses={meses.map(({ label, receita, despesa }) => ({
            label,
            barras: [barra('receitas', receita, CORES.entrada), barra('despesas', despesa, CORES.saida)],
          }))}
        />
        <Linha gap="lg">
          <Legenda cor={CORES.entrada} texto="Receitas" />
          <Legenda cor={CORES.saida} texto="Despesas" />
        </Linha>
      </Cartao>
      {aReceber > 0 && (
        <Cartao titulo="⏳ Pipeline a Faturar" direita={<Badge tom={CORES.espera} label={`${pipelineQtd} orç.`} />}>
          <Texto tipo="numero" cor={CORES.espera}>
            {fmt.brl(aReceber)}
          </Texto>
          <Texto tipo="legenda">Orçamentos aprovados ainda não faturados</Texto>
        </Cartao>
      )}
      {categorias.length > 0 && (
        <Cartao titulo="Despesas por categoria">
          {categorias.map(({ v, total, pct, vr }) => (
            <Coluna key={v} gap="xs">
              <Linha entre quebra>
                <Texto peso="semibold">{catLabel('despesa', v)}</Texto>
                <Texto tipo="legenda">
                  {`${fmt.brl(total)} · ${pct}%${vr === null ? '' : ' · '}`}
                  {vr !== null && (
                    <Trecho
                      peso="bold"
                      cor={vr > 0 ? CORES.saida : CORES.entrada}
                    >{`${vr > 0 ? '▲' : '▼'} ${Math.abs(vr)}%`}</Trecho>
                  )}
                </Texto>
              </Linha>
              <Progresso
                rotulo={`${catLabel('despesa', v)}: ${fmt.brl(total)}, ${pct}% das despesas`}
                parte={Math.max(2, pct)}
                cor={CORES.saida}
              />
            </Coluna>
          ))}
        </Cartao>
      )}
      {devedores && <Cobranca {...devedores} />}
      <Cartao titulo="Últimas movimentações" direita={<Link texto="Ver todos →" onPress={aoVerTodos} />}>
        {ultimos.length > 0 ? (
          <Movimentos movimentos={ultimos} />
        ) : (
          <Texto cor="secundario">Nenhuma movimentação ainda</Texto>
        )}
      </Cartao>
    </>
  );
}
