/*
 * Shows one paged board in three modes: news, the user's ideas and problems, and the operators'
 * view in which items can be answered. The page and filter in pedido drive the query; its result
 * is copied into lida, from which the list is drawn, so earlier items stay visible while another
 * page loads or fails. Drafts of answers are kept per item beside that, apart from the list, and
 * survive a change of page or filter.
 */
import { useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { getErrorMessage } from '@/core/session/api';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { palette } from '@/ui/tema/tema';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Paginador } from '@/ui/widgets/Paginador';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { abrirResposta, NovaMensagem, Resposta, type RespostaDigitada } from './Formularios';
import { buscarPagina, CATEGORIAS, type Item, MODOS, SITUACOES } from './quadro';

type Modo = keyof typeof MODOS;

const QUADROS = [
  { key: 'novidades', label: 'Novidades' },
  { key: 'ideias', label: 'Ideias e problemas' },
];

export const NovidadesScreen = () => <Quadro modo="novidades" />;
export const IdeiasScreen = () => <Quadro modo="ideias" />;
export const IdeiasDevScreen = () => <Quadro modo="dev" />;

/** The platform's news, a user's messages to it, or everybody's for its operators. */
function Quadro({ modo }: { modo: Modo }) {
  const { navigate } = useNavegacao();
  const { barra, titulo, intro, vazio, filtro: filtros } = MODOS[modo];
  // Page and filter sit in one state so that they change together: a new filter goes back to page
  // 1 in the same step, as the old page number may not exist in the filtered list.
  const [{ pagina, filtro }, setPedido] = useState({ pagina: 1, filtro: '' });
  // The id of the item whose form is open, so at most one is open at a time.
  const [respondendo, setRespondendo] = useState<number>();
  // By item: an answer that was begun waits while its item is out of the list, or another one is being answered.
  const [digitadas, setDigitadas] = useState<Record<number, RespostaDigitada | undefined>>({});
  // Counts drafts of items that are not on the current page too. Opening a form without changing
  // it creates no draft.
  useSairSemSalvar(Object.values(digitadas).some(Boolean));
  // What was read last stays beneath the error of a later page.
  const [lida, setLida] = useState<{ itens: Item[]; ultima: number; pagina: number; filtro: string }>();
  // The page and filter of the request are stored with its result, so that carregando can tell
  // which request the items on screen belong to.
  const consulta = useConsulta(async () => ({ ...(await buscarPagina(MODOS[modo], pagina, filtro)), pagina, filtro }), {
    filtros: [pagina, filtro],
  });
  // Sets state during the render. The comparison ends it: on the next pass lida is this same
  // object, so nothing is set again.
  if (consulta.dados && consulta.dados !== lida) setLida(consulta.dados);
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });

  const { itens = [], ultima = 1 } = lida ?? {};
  const falhou = consulta.erro !== undefined;
  // True while the items shown belong to another request: with page 1 in lida and page 2 asked
  // for, it holds until page 2 arrives or fails. Refreshing the same page does not count. Before
  // the first read lida is undefined, the page test is already true, and lida.filtro is not
  // reached.
  const carregando = !falhou && (lida?.pagina !== pagina || lida.filtro !== filtro);
  const fecharResposta = (id: number) => {
    // Undefined marks a closed draft; the check for unsaved changes skips it, and the form falls
    // back to abrirResposta.
    setDigitadas((antes) => ({ ...antes, [id]: undefined }));
    // Closes the form only if it is still this item's. An answer whose save ends late must not
    // close one opened meanwhile for another item.
    setRespondendo((atual) => (atual === id ? undefined : atual));
  };
  // On page 1 the page and filter would not change, so the query is told to reload; from a later
  // page, the return to page 1 changes them and brings the new read.
  const recomecar = () => (pagina === 1 ? consulta.recarregar() : setPedido({ pagina: 1, filtro }));
  // The spinner and the empty text appear only when there are no items to show, and the empty text
  // also waits until loading has ended without an error.
  return (
    <Tela titulo={barra} menu={modo !== 'dev'} voltar={modo === 'dev'}>
      <Pagina refreshControl={refreshControl}>
        <Coluna gap="xs">
          <Texto tipo="numero">{titulo}</Texto>
          <Texto cor="secundario">{intro}</Texto>
          <Texto tipo="legenda">Conexão com a internet necessária.</Texto>
        </Coluna>
        {modo !== 'dev' && (
          <Segmentos
            opcoes={QUADROS}
            valor={modo}
            aoMudar={(outro) => navigate(outro === 'ideias' ? 'Ideias' : 'Novidades')}
          />
        )}
        {filtros && (
          <Opcoes
            opcoes={{ '': 'Todas', ...filtros[1] }}
            valor={filtro}
            aoMudar={(novo) => setPedido({ pagina: 1, filtro: novo })}
          />
        )}
        {modo === 'ideias' && <NovaMensagem aoEnviar={recomecar} />}
        {falhou && (
          <Aviso tom="perigo" texto={getErrorMessage(consulta.erro)}>
            <Link texto="Tentar novamente" onPress={consulta.recarregar} />
          </Aviso>
        )}
        {itens.length === 0 && carregando && (
          <ActivityIndicator accessibilityLabel="Carregando" size="large" color={palette.brand} />
        )}
        {itens.length === 0 && !carregando && !falhou && (
          <Texto cor="secundario" centro>
            {vazio}
          </Texto>
        )}
        {itens.map((item) => (
          <Cartao key={item.id} style={{ gap: 8 }}>
            <Conteudo item={item} modo={modo} />
            {modo === 'dev' && item.id !== respondendo && (
              <Button title="Responder e atualizar" variant="secondary" onPress={() => setRespondendo(item.id)} />
            )}
            {item.id === respondendo && (
              <Resposta
                id={item.id}
                digitada={digitadas[item.id] ?? abrirResposta(item)}
                aoMudar={(digitada) => setDigitadas((antes) => ({ ...antes, [item.id]: digitada }))}
                aoCancelar={() => fecharResposta(item.id)}
                aoSalvar={() => {
                  // The draft goes first, so it no longer counts as unsaved while the list is read
                  // again. The returned value lets Resposta wait for a reload of page 1.
                  fecharResposta(item.id);
                  return recomecar();
                }}
              />
            )}
          </Cartao>
        ))}
        <Paginador
          pagina={pagina}
          ultima={ultima}
          texto={`Página ${pagina} de ${ultima}`}
          parado={carregando}
          aoVirar={(outra) => setPedido({ pagina: outra, filtro })}
        />
      </Pagina>
    </Tela>
  );
}

function Conteudo({ item, modo }: { item: Item; modo: Modo }) {
  const { categoria = '', status = '' } = item;
  // News carry their category, messages their number and status, such as '#12' with its label. A
  // code without a label is shown as it is.
  const etiqueta =
    modo === 'novidades' ? [CATEGORIAS[categoria] ?? categoria] : [`#${item.id}`, SITUACOES[status] ?? status];
  return (
    <>
      <Texto tipo="legenda" peso="bold" cor="marca">
        {juntar([...etiqueta, fmt.date(item.created_at)])}
      </Texto>
      {modo === 'dev' && (
        <Texto tipo="legenda">
          {juntar([`Empresa ${item.id_empresa}`, `Usuário ${item.id_usuario}`, item.tipo, item.origem])}
        </Texto>
      )}
      <Texto role="heading" tipo="titulo">
        {item.titulo}
      </Texto>
      {item.resumo ? <Texto peso="semibold">{item.resumo}</Texto> : null}
      <Texto selectable>{modo === 'novidades' ? item.conteudo : item.descricao}</Texto>
      {item.resposta ? (
        <Nota faixa="marca">
          <Texto tipo="legenda" peso="bold">
            Resposta da equipe
          </Texto>
          <Texto selectable>{item.resposta}</Texto>
        </Nota>
      ) : null}
    </>
  );
}
