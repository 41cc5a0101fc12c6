import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { comVirgula } from '@/core/numeros';
import { push } from '@/core/sync/envio/push';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useEstavel } from '@/ui/tela/useEstavel';
import { tomDe } from '@/ui/tema/cores';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { type Grupo, lerMateriais, type Material, solicitacaoDoGrupo } from './doOrcamento';
import { criarSolicitacao } from './pedidos';
import { COR_DAS_COMPRAS } from './regras';

/** Turns a quote's products into purchase requests, one for each supplier. */
export function SolicitarCompraOrcamentoScreen({ navigation, route }: PropsTela<'SolicitarCompraOrcamento'>) {
  const { id_orcamento, cliente_nome, origem } = route.params;
  // Not read again after a synchronisation: it may give the lines other ids while they are being ticked.
  const carga = useConsulta(async () => lerMateriais(await getDb(), id_orcamento), { assunto: [id_orcamento] });
  const verCompras = () => navigation.reset({ routes: [{ name: 'ComprasList' }] });
  const voltar = useEstavel(() => {
    if (!origem) return navigation.canGoBack() ? navigation.goBack() : verCompras();
    verCompras();
    navigation.navigate('Orcamentos', { ...origem, pop: true });
  });
  useBotaoVoltar(voltar);
  return (
    <Tela
      titulo="Solicitar compra"
      subtitulo={cliente_nome ? `Orçamento — ${cliente_nome}` : 'Separado por fornecedor'}
      acento={COR_DAS_COMPRAS}
      voltar={voltar}
    >
      <Carga carga={carga} falha="Não foi possível carregar os itens deste orçamento.">
        {(grupos) =>
          grupos.length > 0 ? (
            <Escolha orcamentoId={id_orcamento} grupos={grupos} aoGerar={verCompras} />
          ) : (
            <EmptyState
              iconName="package-variant-closed"
              title="Este orçamento não tem produtos (materiais) para solicitar compra."
            />
          )
        }
      </Carga>
    </Tela>
  );
}

function Escolha({ orcamentoId, grupos, aoGerar }: { orcamentoId: number; grupos: Grupo[]; aoGerar: () => void }) {
  const [deFora, setDeFora] = useState<number[]>([]);
  const [quantidades, setQuantidades] = useState<Record<number, string>>({});
  const marcado = ({ id }: Material) => !deFora.includes(id);
  const marcar = (itens: Material[], sim: boolean) => {
    const ids = itens.map(({ id }) => id);
    setDeFora((antes) => (sim ? antes.filter((id) => !ids.includes(id)) : [...antes, ...ids]));
  };
  const escolhidos = grupos
    .map((grupo) => ({ ...grupo, itens: grupo.itens.filter(marcado) }))
    .filter(({ itens }) => itens.length > 0);

  const gerarPedidos = useAcao(
    async () => {
      const n = escolhidos.length;
      if (n === 0) return alertar('Nenhum item selecionado', 'Marque ao menos um produto para solicitar a compra.');
      for (const grupo of escolhidos) {
        await criarSolicitacao(await getDb(), solicitacaoDoGrupo(orcamentoId, grupo, quantidades));
        marcar(grupo.itens, false); // should a later one fail, another tap does not order these again
      }
      await push().catch(() => undefined); // they wait in the queue
      const texto = `${n} pedido(s) de compra ${n > 1 ? 'foram gerados' : 'foi gerado'}, um por fornecedor.`;
      alertar('Pedidos criados!', texto, [{ texto: 'Ver Compras', aoPressionar: aoGerar }], aoGerar);
    },
    { mensagem: 'Não foi possível gerar os pedidos de compra.' },
  );

  return (
    <>
      <Pagina>
        <Texto cor="secundario">
          Os produtos foram agrupados pelo fornecedor cadastrado. Desmarque o que não quiser incluir — será gerado um
          pedido de compra separado para cada fornecedor.
        </Texto>
        {grupos.map(({ fornecedor, itens }) => (
          <Cartao key={fornecedor} faixa={fornecedor ? 'acento' : 'neutro'} style={{ gap: 6 }}>
            <Linha>
              <Coluna flex>
                <Marcacao
                  titulo={fornecedor || 'Sem fornecedor definido'}
                  valor={itens.every(marcado)}
                  aoMudar={(sim) => marcar(itens, sim)}
                />
              </Coluna>
              <Badge tom="neutro" label={String(itens.length)} />
            </Linha>
            <Divisa />
            {itens.map((item) => (
              <Linha key={item.id}>
                <Coluna flex>
                  <Marcacao titulo={item.descricao} valor={marcado(item)} aoMudar={(sim) => marcar([item], sim)} />
                </Coluna>
                <Coluna centro gap={0}>
                  <Input
                    aria-label={`Quantidade de ${item.descricao}`}
                    keyboardType="decimal-pad"
                    selectTextOnFocus
                    value={quantidades[item.id] ?? comVirgula(item.quantidade)}
                    onChangeText={(texto) => setQuantidades({ ...quantidades, [item.id]: texto })}
                    containerStyle={{ width: 72 }}
                    style={{ minHeight: 40, textAlign: 'center' }}
                  />
                  <Texto tipo="legenda">{item.unidade}</Texto>
                </Coluna>
              </Linha>
            ))}
          </Cartao>
        ))}
      </Pagina>
      <Rodape>
        <Button
          title="Gerar pedido(s) de compra"
          disabled={escolhidos.length === 0}
          loading={gerarPedidos.ocupada}
          onPress={gerarPedidos.executar}
          style={{ backgroundColor: tomDe(COR_DAS_COMPRAS, false).cheio }}
        />
      </Rodape>
    </>
  );
}
