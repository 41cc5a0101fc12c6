import { CommonActions, useFocusEffect } from '@react-navigation/native';
import { type RefObject, useCallback, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import { Pagina } from '@/platform/pagina';
import type { ControlePagina } from '@/platform/pagina.tipos';
import { Caixa } from '@/ui/folhas/Caixa';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Loading } from '@/ui/tela/Loading';
import { useEstavel } from '@/ui/tela/useEstavel';
import type { Aberto } from './abertura';
import { type Anfitriao, criarAnfitriao, type Moldura } from './anfitriao';
import { FolhaDeFotos } from './FolhaDeFotos';
import { FolhaDeSugestoes } from './FolhaDeSugestoes';
import { cancelarFotos, equipamentosComFoto, prepararFotos } from './fotos';
import type { Sugestoes } from './ivrena';
import { buildEditorHtml, SCRIPT_DA_VISAO_3D, scriptDaMarcaDeFoto } from './pagina';

const PAPEL = '#f7fafc';

type Props = {
  ref: RefObject<Anfitriao | null>;
  bd: Banco;
  aberto: Aberto;
  bloqueado: boolean;
  em3D: boolean;
  aoMudarSujo: (sujo: boolean) => void;
  /** The phone has ended the page: another must take its place. */
  aoMorrer: () => void;
};

/** One page with its host and the sheets above it. It is built once: a new `key` starts another. */
export function Editor({ ref, bd, aberto, bloqueado, em3D, aoMudarSujo, aoMorrer }: Props) {
  const { id, nome } = aberto.projeto;
  const navegacao = useNavegacao();
  const acesso = useModuloAccess();
  const pagina = useRef<ControlePagina>(null);
  const carregada = useRef(false);
  const [visivel, setVisivel] = useState(false);
  const [comFotos, setComFotos] = useState<{ uid: string; nome: string }>();
  const [tipoDeFoto, setTipoDeFoto] = useState('instalada');
  const [sugestoes, setSugestoes] = useState<Sugestoes>();
  const [ocupada, setOcupada] = useState(false);

  const executar = useCallback((script: string) => pagina.current?.executar(script), []);
  const pode = useEstavel<Parameters<Moldura['pode']>, boolean>((acao) =>
    acao === 'criarOrcamento'
      ? acesso.temAcesso('orcamentos')
      : acesso.ehProprietario || acesso.isAdmin || acesso.temAcesso('os_gerenciar'),
  );

  const [origem] = useState(() => ({ html: buildEditorHtml({ ...aberto, nome: nome || 'Projeto', bloqueado, em3D }) }));
  const [anfitriao] = useState(() =>
    criarAnfitriao(bd, aberto, {
      executar,
      pode,
      aoMudarSujo,
      aoOcupar: setOcupada,
      mostrarFotos: setComFotos,
      mostrarSugestoes: setSugestoes,
      abrirOrcamento(orcamento) {
        const routes = [
          { name: 'OrcamentosList' },
          { name: 'OrcamentoDetail', params: { id: orcamento } },
          { name: 'OrcamentoEdit', params: { id: orcamento, isNew: true } },
        ];
        navegacao.dispatch(CommonActions.navigate('Orcamentos', { state: { index: 2, routes } }));
      },
    }),
  );
  useImperativeHandle(ref, () => anfitriao, [anfitriao]);

  /** Also the photos that arrived since the page's text was written. */
  const marcarFotos = useEstavel(async () => {
    const uids = await equipamentosComFoto(bd, id).catch(() => []); // the marks are only a hint
    if (carregada.current && uids.length > 0) executar(uids.map(scriptDaMarcaDeFoto).join(''));
  });

  useFocusEffect(
    useCallback(() => {
      void prepararFotos(bd, id).then(marcarFotos);
      return () => {
        cancelarFotos(id);
        anfitriao.salvarSePreciso();
      };
    }, [bd, id, anfitriao, marcarFotos]),
  );

  useEffect(() => {
    const ouvinte = AppState.addEventListener('change', (estado) => {
      if (estado !== 'active') anfitriao.salvarSePreciso();
    });
    return () => ouvinte.remove();
  }, [anfitriao]);

  const aoCarregar = () => {
    if (em3D && !carregada.current) executar(SCRIPT_DA_VISAO_3D);
    carregada.current = true;
    setVisivel(true);
    void marcarFotos();
  };

  return (
    <>
      <Pagina
        ref={pagina}
        origem={origem}
        isolada
        fundo={PAPEL}
        aoReceber={anfitriao.receber}
        aoCarregar={aoCarregar}
        aoMorrer={aoMorrer}
      />
      {!visivel && (
        <View style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}>
          <Loading fullscreen />
        </View>
      )}
      {comFotos && (
        <FolhaDeFotos
          key={comFotos.uid}
          projeto={id}
          equipamento={comFotos}
          tipo={tipoDeFoto}
          aoMudarTipo={setTipoDeFoto}
          aoGuardar={(uid) => executar(scriptDaMarcaDeFoto(uid))}
          aoFechar={() => setComFotos(undefined)}
        />
      )}
      {sugestoes && (
        <FolhaDeSugestoes
          sugestoes={sugestoes}
          aoAplicar={(sugestao) => anfitriao.chamar('aplicarSugestaoIA', sugestao)}
          aoFechar={() => setSugestoes(undefined)}
        />
      )}
      {ocupada && (
        <Caixa>
          <Loading label={'A IVRENA está trabalhando…\nisso pode levar até 1 minuto'} />
        </Caixa>
      )}
    </>
  );
}
