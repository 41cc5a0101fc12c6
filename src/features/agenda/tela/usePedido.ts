import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ehDiaCivil } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { ouvirVoltar } from '@/platform/historico';
import { abrirPeloNome } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useEstavel } from '@/ui/tela/useEstavel';
import { lerCliente } from '../compromisso/consultas';
import { atender, type Pedido } from './pedidos';
import { type Acoes, FALHA_AO_ABRIR } from './useAcoes';
import type { Agenda } from './useAgenda';

/** Does what the route's parameters ask for, once: they are cleared afterwards. */
export function usePedido(params: Pedido | undefined, agenda: Agenda, { abrirFolha, lerDetalhe }: Acoes) {
  const navegacao = useNavegacao();
  const [voltarPara, setVoltarPara] = useState<string>();

  const cumprir = useEstavel(async (pedido: Pedido, vale: () => boolean) => {
    const bd = await getDb();
    const { dia, visao, agendar, detalhar, remarcar, alerta } = await atender(bd, pedido, agenda.podeMover);
    const detalhe = detalhar && (await lerDetalhe(detalhar));
    const clienteNovo = pedido.clienteNovoId ? await lerCliente(bd, pedido.clienteNovoId) : undefined;
    if (!vale()) return;

    if (ehDiaCivil(pedido.diaRota ?? '')) {
      if (agenda.acesso.veDeslocamentoDaEquipe) agenda.setTecnico(pedido.tecnicoRota || 'todos');
      setVoltarPara(pedido.voltarPara);
    }
    if (dia) agenda.setDia(dia);
    if (visao) agenda.setVisao(visao);
    if (pedido.openModal || pedido.clienteNovoId)
      abrirFolha((aberta) => ({ ...(aberta?.qual === 'compromisso' && aberta), qual: 'compromisso', clienteNovo }));
    if (agendar) abrirFolha({ qual: 'os', os: agendar });
    if (detalhe) abrirFolha(detalhe);
    if (remarcar) abrirFolha({ qual: 'remarcar', item: remarcar, retornarOs: pedido.retornarOs });
    if (alerta) alertar(...alerta);
  });

  const espera = params?.editarVisita ? !agenda.sabeSePodeMover : agenda.acesso.loading;
  useFocusEffect(
    useCallback(() => {
      if (espera || !params || !Object.values(params).some(Boolean)) return;
      let vale = true;
      void cumprir(params, () => vale)
        .catch(() => vale && alertar(FALHA_AO_ABRIR.titulo, FALHA_AO_ABRIR.mensagem))
        .then(
          () => vale && navegacao.setParams(Object.fromEntries(Object.keys(params).map((chave) => [chave, undefined]))),
        );
      return () => {
        vale = false;
      };
    }, [params, espera, cumprir, navegacao]),
  );

  useFocusEffect(
    useCallback(() => {
      if (!voltarPara) return;
      return ouvirVoltar(() => {
        setVoltarPara(undefined);
        abrirPeloNome(navegacao, voltarPara);
      });
    }, [voltarPara, navegacao]),
  );
}
