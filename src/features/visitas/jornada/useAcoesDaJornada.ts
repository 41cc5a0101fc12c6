import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { fraseDaFalha } from '@/core/session/recusa';
import { abrirRota } from '@/features/deslocamentos/abrirRota';
import { useNavegacaoAtendimento } from '@/features/deslocamentos/navegacao/useNavegacaoAtendimento';
import { paradasAgendaLocais, paradasNavegaveis } from '@/features/deslocamentos/paradas';
import { preencher } from '@/negocio/visitas/mensagens';
import { hm } from '@/negocio/visitas/visita';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { Parametros } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { abrirWhatsApp } from '@/ui/textos/contato';
import { soDigitos } from '@/ui/textos/mascaras';
import { registrarChegadaLocal } from '../chegada';
import type { AcaoDeContato } from './apresentacao';
import type { VisitaDaJornada } from './jornada';
import { chaveVisita } from './regras';
import type { DiaDaJornada } from './useDiaDaJornada';

const voltarPara = 'MinhaJornada';

/** What the technician does on the way through the day. */
export function useAcoesDaJornada({ acesso, operacao, hoje, carga, fone }: DiaDaJornada) {
  const { dados: dia, recarregar } = carga;
  const user = useAppStore((estado) => estado.user);
  const abrir = useAbrir();

  const preparar = (id: number) => abrir('OSPreparacao', { id, voltarPara });
  const abrirOs = (id: number | undefined, onde?: Pick<Parametros['OSDetail'], 'aba' | 'secao'>) => {
    if (id) abrir('OSDetail', { id, ...onde, voltarPara });
  };

  const navegacao = useNavegacaoAtendimento({
    idsRemotos: false,
    rotaPropria: true,
    podeOs: acesso.temAcesso('os'),
    tecnicoNome: user?.nome ?? null,
    podeReagendar: operacao.rota?.reagendar ?? false,
    temAgenda: acesso.temAcesso('agenda'),
    contexto: hoje,
    onRevisar: ({ visita_id }) => abrir('Agenda', { abrirVisita: visita_id ?? undefined, visitaLocal: true }),
    onAbrirOs: abrirOs,
    onFechar: recarregar,
    onVerHoje: () => undefined,
  });

  const sair = useAcao(async (visita: VisitaDaJornada) => {
    const paradas = await paradasAgendaLocais(await getDb(), [visita]);
    const navegaveis = paradasNavegaveis(paradas.map((parada) => ({ ...parada, chave: chaveVisita(visita) })));
    if (navegaveis.length > 0) await navegacao.iniciar(navegaveis);
    else if (
      await confirmar('Endereço sem localização no mapa', 'Abrir o endereço no aplicativo de mapas?', { sim: 'Abrir' })
    )
      abrirRota(null, null, visita.local);
  });

  const chegar = useAcao(
    async ({ id }: VisitaDaJornada) => {
      await registrarChegadaLocal(await getDb(), id);
      await recarregar();
    },
    { titulo: 'Chegada não registrada', mensagem: (erro) => fraseDaFalha(erro) || 'Tente novamente.' },
  );

  async function avisarCliente(visita: VisitaDaJornada, chave: AcaoDeContato) {
    const numero = soDigitos(fone(visita));
    if (!numero) return alertar('Sem telefone', 'O cliente desta visita não tem telefone cadastrado.');
    const texto = preencher(dia?.msgs.find((mensagem) => mensagem.chave === chave)?.texto ?? '', {
      cliente: visita.cliente_nome,
      tecnico: user?.nome,
      empresa: dia?.empresa,
      data: visita.data,
      hora: hm(visita.janela_inicio),
      endereco: visita.local,
    });
    await abrirWhatsApp(numero, texto);
  }

  /** What was chosen on the visit's sheet. */
  function agir(visita: VisitaDaJornada, acao: AcaoDeContato) {
    if (acao === 'mapa') abrirRota(Number(visita.latitude) || null, Number(visita.longitude) || null, visita.local);
    else if (acao === 'os') abrirOs(visita.os_local_id);
    else void avisarCliente(visita, acao);
  }

  return { navegacao, preparar, abrirOs, sair: sair.executar, chegar: chegar.executar, agir };
}
