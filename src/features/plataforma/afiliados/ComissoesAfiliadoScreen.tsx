/*
 * Lists affiliate commissions by status and lets the user mark a batch as paid or settle a suspect
 * referral. The query fills the list, taps change the marks, and loteDe reduces both to the ids
 * and total that the footer shows and the payment sends. After a payment the rows are first
 * changed locally and then read again, while a review goes straight to a new read. Marks are
 * dropped on focus, on a filter change and after a payment.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { anotarFalha } from '../consultas';
import { Filtros, Lista } from '../Lista';
import {
  buscarComissoes,
  type Comissao,
  loteDe,
  marcarPagas,
  revisarIndicacao,
  selecionavel,
  seloDaComissao,
  suspeita,
} from './comissoes';
import { reais } from './programa';

const FILTROS: [string, string][] = [
  ['pendente', 'Pendentes'],
  ['paga', 'Pagas'],
  ['', 'Todas'],
];

/**
 * The checkbox depends on selecionavel, not on onPress: a suspect row has no checkbox yet can
 * still be pressed, because its tap opens the review.
 */
function CartaoDaComissao({
  comissao,
  marcada,
  onPress,
}: {
  comissao: Comissao;
  marcada: boolean;
  onPress?: () => void;
}) {
  const { cor } = useTom();
  return (
    <Cartao onPress={onPress} style={marcada && { borderColor: cor, borderWidth: 2 }}>
      <Linha>
        {selecionavel(comissao) && (
          <Ico
            name={marcada ? 'checkbox-marked' : 'checkbox-blank-outline'}
            size={22}
            color={marcada ? 'marca' : 'secundario'}
          />
        )}
        <Texto tipo="destaque" linhas={1} flex>
          {comissao.afiliado_nome}
        </Texto>
        <Texto tipo="destaque" peso="bold">
          {reais(comissao.valor_comissao)}
        </Texto>
      </Linha>
      <Texto tipo="legenda">{`${comissao.empresa_indicada_nome} · mês ${comissao.mes_do_ciclo}/12 · ref ${comissao.mes_referencia}`}</Texto>
      <Badge size="sm" {...seloDaComissao(comissao)} />
    </Cartao>
  );
}

export function ComissoesAfiliadoScreen() {
  const [filtro, setFiltro] = useState('pendente');
  const [marcadas, setMarcadas] = useState<number[]>([]);
  const lista = useConsulta(() => buscarComissoes(filtro).catch(anotarFalha('ComissoesAfiliadoScreen')), {
    assunto: [filtro],
  });
  // With no data loaded the batch is empty and the marks are cleared too. If three rows are marked
  // and one is no longer payable, ids has two entries and marcadas is cut to them during this
  // render; the next pass finds equal lengths and stops.
  const { ids, total } = loteDe(lista.dados ?? [], marcadas);
  // One that left the list must not come back selected.
  if (ids.length < marcadas.length) setMarcadas(ids);
  // useCallback keeps the effect identical between renders. A new function each time would run the
  // effect again after a tap and wipe the mark just made.
  useFocusEffect(useCallback(() => setMarcadas([]), []));

  // The ids are those of the render in which the action was started, so the question, the request
  // and the local change all speak of the same batch, even if the list changes while the dialog is
  // open.
  const { executar: handleMarcarPago, ocupada: pagando } = useAcao(async () => {
    const pergunta = `Marcar ${ids.length} comissão(ões) como paga(s)? Isso confirma que o PIX já foi enviado.`;
    if (!(await confirmar('Marcar como pago', pergunta, { sim: 'Confirmar' }))) return;
    // A rejected request throws here, so the rows keep their status and the marks stay for another
    // try.
    await marcarPagas(ids);
    // Should the reload fail, nothing invites a second payment.
    lista.mudar((todas) =>
      todas.map((comissao) => (ids.includes(comissao.id) ? { ...comissao, status: 'paga' } : comissao)),
    );
    setMarcadas([]);
    await lista.recarregar();
  });
  // The row key is the referral's id, not the commission's, so two commissions of one referral
  // share the same busy mark.
  const revisao = useAcao(
    async (indicacao: number, acao: 'liberar' | 'cancelar') => {
      // Nothing is changed locally: the rows show the outcome of the review once the list has been
      // read again.
      await revisarIndicacao(indicacao, acao);
      await lista.recarregar();
    },
    { porLinha: (indicacao, _) => indicacao },
  );

  function revisarSuspeita({ id_indicacao, empresa_indicada_nome, afiliado_nome }: Comissao) {
    // The id goes into the request path, so a suspect commission without one does nothing when
    // tapped.
    if (!id_indicacao) return;
    alertar(
      'Indicação suspeita',
      `${empresa_indicada_nome} foi indicada por ${afiliado_nome} e o sistema achou parecido com fraude (mesmo aparelho/rede em pouco tempo). O que fazer?`,
      [
        { texto: 'Voltar', estilo: 'cancelar' },
        { texto: 'É legítima: liberar', aoPressionar: () => revisao.executar(id_indicacao, 'liberar') },
        {
          texto: 'Fraude: cancelar',
          estilo: 'destrutivo',
          aoPressionar: () => revisao.executar(id_indicacao, 'cancelar'),
        },
      ],
    );
  }
  // Suspicion must be tested first. A suspect row also fails selecionavel, so with the tests
  // swapped it would get no handler and could not be reviewed.
  function toqueEm(comissao: Comissao) {
    const { id } = comissao;
    if (suspeita(comissao)) return () => revisarSuspeita(comissao);
    if (!selecionavel(comissao)) return undefined;
    // Works on the previous state, so quick taps on two rows both count. With [4, 7], a tap on 7
    // gives [4], and another gives [4, 7] again.
    return () => setMarcadas((antes) => (antes.includes(id) ? antes.filter((outra) => outra !== id) : [...antes, id]));
  }
  const filtrar = (status: string) => {
    setFiltro(status);
    setMarcadas([]);
  };

  const barra = (
    <Linha>
      <Coluna flex gap={0}>
        <Texto tipo="legenda">{ids.length} selecionada(s)</Texto>
        <Texto tipo="destaque">Total {reais(total)}</Texto>
      </Coluna>
      <Button title="Marcar como pago" loading={pagando} onPress={handleMarcarPago} />
    </Linha>
  );
  // The footer exists only while the batch has an id, so a payment of nothing cannot be started.
  // Cards are ticked from ids rather than marcadas, which keeps the ticks equal to the count in
  // the footer.
  return (
    <Tela titulo="Comissões de Afiliado" voltar rodape={ids.length > 0 ? barra : undefined}>
      <Filtros opcoes={FILTROS} valor={filtro} aoMudar={filtrar} />
      <Lista
        consulta={lista}
        itens={lista.dados}
        chave={({ id }) => id}
        vazio={{ icon: 'cash', title: 'Nenhuma comissão encontrada' }}
      >
        {(comissao) => (
          <CartaoDaComissao comissao={comissao} marcada={ids.includes(comissao.id)} onPress={toqueEm(comissao)} />
        )}
      </Lista>
    </Tela>
  );
}
