import { LinearGradient } from 'expo-linear-gradient';
import { Fragment } from 'react';
import { useCarga } from '@/ui/tela/useCarga';
import { palette, spacing } from '@/ui/tema/tema';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../aspecto';
import { useEstado, useValor } from '../estado/contexto';
import { lerCustos } from '../itens/catalogo';
import { estimarMargem, type Somas } from '../totais';

const seHouver = (valor: number, sinal = '') => (valor > 0 ? sinal + fmt.brl(valor) : null);

function Contas({ somas, rotulo }: { somas: Somas; rotulo: string }) {
  const [taxaDescricao] = useValor('taxaDescricao');
  return (
    <>
      <Dado rotulo="Subtotal" valor={fmt.brl(somas.sub)} />
      <Dado rotulo="Desconto serviços" valor={seHouver(somas.descServ, '− ')} cor="perigo" />
      <Dado rotulo="Desconto produtos" valor={seHouver(somas.descProd, '− ')} cor="perigo" />
      <Dado rotulo="Desconto" valor={seHouver(somas.descGeral, '− ')} cor="perigo" />
      <Dado rotulo="Taxa de entrega" valor={seHouver(somas.taxaEntrega)} />
      <Dado rotulo={taxaDescricao || 'Outras taxas'} valor={seHouver(somas.outrasTaxas)} />
      <Dado rotulo={rotulo} valor={fmt.brl(somas.total)} cor="marca" forte />
    </>
  );
}

function Margem({ subtotal }: { subtotal: number }) {
  const [itens] = useValor('items');
  const ids = [...new Set(itens.flatMap(({ catalogo_id }) => catalogo_id ?? []))];
  const { dados: custos } = useCarga((bd) => lerCustos(bd, ids), { filtros: [ids.join()] });
  const margem = custos && estimarMargem(itens, custos, subtotal);
  if (!margem) return null;
  const { pct, itensComCusto, itensTotal } = margem;
  const cor = pct >= 20 ? 'sucesso' : pct >= 0 ? CORES.ambar : 'perigo';
  return (
    <Nota faixa={cor}>
      <Dado rotulo="Margem estimada" valor={`${pct.toFixed(1).replace('.', ',')}%`} cor={cor} forte />
      <Texto tipo="legenda">
        Baseado em {itensComCusto} de {plural(itensTotal, 'item', 'itens')} com custo cadastrado — calculado sobre o
        subtotal, antes de descontos
      </Texto>
    </Nota>
  );
}

export function Resumo() {
  const totais = useEstado((estado) => estado.totais);
  return (
    <Cartao rente>
      <LinearGradient colors={[palette.brand, palette.brandDark]} start={{ x: 0, y: 0 }} end={{ x: 1, y: 0 }}>
        <Texto role="heading" tipo="destaque" cor="branco" style={{ padding: spacing.md }}>
          Resumo do Orçamento
        </Texto>
      </LinearGradient>
      <Coluna style={{ padding: spacing.md }}>
        {totais.versoes.length === 0 && <Contas somas={totais} rotulo="TOTAL GERAL" />}
        {totais.versoes.map((versao, i) => (
          <Fragment key={versao.id}>
            {i > 0 && <Divisa />}
            <Texto tipo="rotulo" cor="marca">
              {versao.nome}
            </Texto>
            <Contas somas={versao} rotulo="TOTAL" />
          </Fragment>
        ))}
        <Margem subtotal={totais.sub} />
      </Coluna>
    </Cartao>
  );
}
