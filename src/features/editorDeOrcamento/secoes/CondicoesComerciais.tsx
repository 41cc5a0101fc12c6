import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useShallow } from 'zustand/react/shallow';
import { getDb } from '@/core/db/conexao';
import { foiRecusado } from '@/core/session/api';
import { fraseDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { BlocoDeCondicoes } from '../condicoes/BlocoDeCondicoes';
import { useEditor, useEstado, useValor } from '../estado/contexto';
import { salvarEscopoPadrao } from '../padroes';
import { Campo, FieldLabel } from '../pecas/campos';
import { Secao } from '../pecas/Secao';
import { FolhaDeGarantia } from './FolhaDeGarantia';
import { FolhaDeMeios } from './FolhaDeMeios';

type PropsDoAtalho = { texto: string; vazio?: string; acao: string; onPress: () => void };

/** A value that is changed elsewhere. */
const Atalho = ({ texto, vazio, acao, onPress }: PropsDoAtalho) => (
  <Toque onPress={onPress} style={[estilos.atalho, { borderColor: useContorno() }]}>
    <Texto flex cor={texto ? 'texto' : 'apagado'}>
      {texto || vazio}
    </Texto>
    <Texto cor="marca" peso="bold">
      {acao}
    </Texto>
  </Toque>
);

function Pagamento() {
  const [meios] = useValor('meiosPagamento');
  const [editando, setEditando] = useState(false);
  const openPayModal = () => setEditando(true);
  return (
    <>
      <FieldLabel label="MEIOS DE PAGAMENTO" />
      <Atalho texto={meios} vazio="Ex.: PIX, cartão, boleto..." acao="Selecionar" onPress={openPayModal} />
      {editando && <FolhaDeMeios aoFechar={() => setEditando(false)} />}
      <Divisa />
      <BlocoDeCondicoes />
    </>
  );
}

function Garantia() {
  const [garantia] = useValor('garantia');
  const [editando, setEditando] = useState(false);
  const openWarrantyModal = () => setEditando(true);
  return (
    <>
      <FieldLabel label="GARANTIA" />
      <Atalho texto={garantia} vazio="Ex.: 90 dias para mão de obra..." acao="Configurar" onPress={openWarrantyModal} />
      {editando && <FolhaDeGarantia aoFechar={() => setEditando(false)} />}
    </>
  );
}

function Escopo() {
  const { loja } = useEditor();
  const tornarPadrao = useAcao(
    async () => {
      const { escopoInclui, escopoNaoInclui } = loja.getState().form;
      await salvarEscopoPadrao(await getDb(), escopoInclui, escopoNaoInclui);
      alertar('Padrão salvo', 'Os próximos orçamentos já nascem com este escopo.');
    },
    {
      aoFalhar: (erro) =>
        foiRecusado(erro)
          ? alertar('Erro', fraseDaFalha(erro))
          : alertar('Sem conexão', 'O padrão da empresa é salvo no servidor — tente de novo com internet.'),
    },
  );
  return (
    <>
      <Campo campo="escopoInclui" label="O que inclui" dica="Um item por linha" multiline />
      <Campo campo="escopoNaoInclui" label="O que não inclui" dica="Um item por linha" multiline />
      <Texto tipo="legenda">Aparece no link e no PDF, antes do prazo e da garantia.</Texto>
      <Button
        title="Usar este escopo como padrão da empresa"
        variant="outline"
        size="sm"
        loading={tornarPadrao.ocupada}
        onPress={tornarPadrao.executar}
      />
    </>
  );
}

function Conta() {
  const { mudar, loja } = useEditor();
  const abrir = useAbrir();
  const [id] = useValor('contaBancariaId');
  const [rotulo] = useValor('contaBancariaLabel');
  return (
    <>
      <FieldLabel label="CONTA PARA RECEBIMENTO / PIX" />
      <Texto tipo="legenda">
        Os dados bancários e o QR Code PIX serão incluídos no PDF (quando ativado em Ajustes).
      </Texto>
      {id && rotulo ? (
        <Nota>
          <Linha>
            <Coluna flex gap={0}>
              <Texto tipo="legenda">Conta selecionada</Texto>
              <Texto tipo="destaque">{rotulo}</Texto>
            </Coluna>
            <BotaoDeIcone
              icone="close"
              rotulo="Limpar conta bancária"
              onPress={() => mudar({ contaBancariaId: null, contaBancariaLabel: '' })}
            />
          </Linha>
        </Nota>
      ) : null}

      <Atalho
        texto={id ? 'Trocar conta bancária' : 'Selecionar conta bancária / PIX'}
        acao="Ver contas"
        onPress={() => abrir('ContasBancarias', { modoSelecao: true, orcamentoId: loja.getState().orcamento.id })}
      />
      <Link texto="+ Gerenciar / Adicionar contas" onPress={() => abrir('ContasBancarias')} />
    </>
  );
}

const ABAS = [
  { rotulo: 'Pgto', icone: 'credit-card-outline', campos: ['meiosPagamento'] },
  { rotulo: 'Garantia', icone: 'shield-check-outline', campos: ['garantia'] },
  { rotulo: 'Escopo', icone: 'format-list-checks', campos: ['escopoInclui', 'escopoNaoInclui'] },
  { rotulo: 'PIX/Conta', icone: 'bank-outline', campos: ['contaBancariaId'] },
  { rotulo: 'Obs.', icone: 'comment-text-outline', campos: ['observacoes'] },
  { rotulo: 'Notas', icone: 'note-edit-outline', campos: ['anotacoes'] },
] as const;

type Aba = (typeof ABAS)[number]['rotulo'];

const PAGINAS: Record<Aba, ReactNode> = {
  Pgto: <Pagamento />,
  Garantia: <Garantia />,
  Escopo: <Escopo />,
  'PIX/Conta': <Conta />,
  'Obs.': (
    <Campo
      key="observacoes"
      campo="observacoes"
      label="Observações"
      dica="Ex.: Materiais sujeitos à disponibilidade. Itens como canaletas e eletrocalhas são cobrados separadamente. Aparece no PDF para o cliente."
      multiline
    />
  ),
  Notas: (
    <Campo
      key="anotacoes"
      campo="anotacoes"
      label="Anotações internas"
      dica="Notas internas (não aparecem no PDF para o cliente)"
      multiline
    />
  ),
};

export function CondicoesComerciais() {
  const [aba, setAba] = useState<Aba>('Pgto');
  const marca = useTom('marca');
  const cheias = useEstado(useShallow(({ form }) => ABAS.map(({ campos }) => campos.some((campo) => form[campo]))));
  const emUso = useEstado(({ form }) => Boolean(form.meiosPagamento || form.garantia));
  return (
    <Secao
      titulo="Condições comerciais"
      icone="file-document-outline"
      defaultOpen={false}
      dotColor={emUso && 'sucesso'}
    >
      <Linha quebra gap="xs" role="tablist">
        {ABAS.map(({ rotulo, icone }, i) => {
          const cor = rotulo === aba ? 'marca' : 'secundario';
          return (
            <Toque
              key={rotulo}
              role="tab"
              aria-selected={rotulo === aba}
              onPress={() => setAba(rotulo)}
              style={[estilos.aba, rotulo === aba && { backgroundColor: marca.fundo }]}
            >
              <Ico name={icone} size={20} color={cor} />
              <Texto tipo="legenda" cor={cor} peso="semibold" linhas={1}>
                {cheias[i] ? `${rotulo} ●` : rotulo}
              </Texto>
            </Toque>
          );
        })}
      </Linha>
      {PAGINAS[aba]}
    </Secao>
  );
}

const estilos = StyleSheet.create({
  aba: { flexGrow: 1, flexBasis: '30%', alignItems: 'center', gap: 2, paddingVertical: 6, borderRadius: radius.sm },
  atalho: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
