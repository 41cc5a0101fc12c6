import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { fraseDaFalha } from '@/core/session/recusa';
import { abrirRota } from '@/features/deslocamentos/abrirRota';
import { useNavegacaoAtendimento } from '@/features/deslocamentos/navegacao/useNavegacaoAtendimento';
import { paradasAgendaLocais, paradasNavegaveis } from '@/features/deslocamentos/paradas';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { preencher } from '@/negocio/visitas/mensagens';
import { minutosAte } from '@/negocio/visitas/viagem';
import { hm } from '@/negocio/visitas/visita';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { Parametros } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { useHoje } from '@/ui/tela/useHoje';
import { abrirWhatsApp } from '@/ui/textos/contato';
import { soDigitos } from '@/ui/textos/mascaras';
import { registrarChegadaLocal } from '../chegada';
import { ResultadoVisitaModal } from '../ResultadoVisitaModal';
import { type AcaoDeContato, etapaDe, foneDe, nomesDe, opcoesContato } from './apresentacao';
import { carregarJornada, type VisitaDaJornada } from './jornada';
import { chaveVisita } from './regras';

const voltarPara = 'MinhaJornada';

/** Draws again each minute: a promise runs out, and a new day begins. */
function useRelogio() {
  const [agora, setAgora] = useState(() => new Date());
  useEffect(() => {
    const relogio = setInterval(() => setAgora(new Date()), 60_000);
    return () => clearInterval(relogio);
  }, []);
  return agora;
}

/** The technician's day and all that can be done in it; both of its views draw from this. */
export function useJornada() {
  const acesso = useModuloAccess();
  const operacao = useModoOperacao();
  const user = useAppStore((estado) => estado.user);
  const abrir = useAbrir();
  const agora = useRelogio();
  const hoje = useHoje();
  const quem = { usuarioId: user?.id, podeOs: acesso.temAcesso('os'), escopoOs: acesso.escopoDe('os') };
  const carga = useCarga(async (bd) => (acesso.loading ? null : carregarJornada(bd, hoje, quem)), {
    assunto: [user?.id],
    filtros: [hoje, acesso.loading, quem.podeOs, quem.escopoOs],
  });
  const { dados: dia, recarregar } = carga;
  const [aEncerrar, encerrar] = useState<VisitaDaJornada | null>(null);
  const [comAcoes, setComAcoes] = useState<number | null>(null);
  const [prontidaoAberta, setProntidaoAberta] = useState(false);
  useFocusEffect(useCallback(() => () => setComAcoes(null), []));

  const achar = (id: number | null) => dia && [...dia.lista, ...dia.anteriores].find((visita) => visita.id === id);
  const etapa = (visita: VisitaDaJornada) => etapaDe(visita, dia?.aCaminho?.os);
  const fone = (visita: VisitaDaJornada) => (dia ? foneDe(visita, dia) : null);
  const opcoes = (visita: VisitaDaJornada) => opcoesContato(visita, etapa(visita), fone(visita), agora);
  const abrirOs = (id: number | undefined, onde?: Pick<Parametros['OSDetail'], 'aba' | 'secao'>) => {
    if (id) abrir('OSDetail', { id, ...onde, voltarPara });
  };

  const navegacao = useNavegacaoAtendimento({
    idsRemotos: false,
    rotaPropria: true,
    podeOs: quem.podeOs,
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
      minutosViagem: await minutosAte(visita),
      atraso: chave === 'atraso',
    });
    await abrirWhatsApp(numero, texto);
  }

  function agir(visita: VisitaDaJornada, acao: AcaoDeContato) {
    setComAcoes(null);
    if (acao === 'mapa') abrirRota(Number(visita.latitude) || null, Number(visita.longitude) || null, visita.local);
    else if (acao === 'os') abrirOs(visita.os_local_id);
    else void avisarCliente(visita, acao);
  }

  const daFolha = achar(comAcoes);
  const folhas = (
    <>
      <ResultadoVisitaModal
        visible={!!aEncerrar}
        visita={aEncerrar}
        onClose={() => encerrar(null)}
        onSalvo={recarregar}
      />
      {navegacao.elementos}
      {dia && daFolha && (
        <EscolhaSheet
          visible
          titulo="Ações do atendimento"
          subtitulo={nomesDe(daFolha, dia).titulo}
          opcoes={opcoes(daFolha)}
          onSelect={(acao) => agir(daFolha, acao)}
          onClose={() => setComAcoes(null)}
        />
      )}
    </>
  );

  const passos = { sair: sair.executar, chegar: chegar.executar, encerrar, feita: () => undefined };
  return {
    acesso,
    operacao,
    carga,
    folhas,
    achar,
    etapa,
    fone,
    opcoes,
    abrirOs,
    encerrar,
    prontidaoAberta,
    /** While the guidance runs, it is all that the screen shows. */
    guia: navegacao.tela,
    chegar: chegar.executar,
    acaoPrincipal: (visita: VisitaDaJornada) => passos[etapa(visita)](visita),
    preparar: (id: number) => abrir('OSPreparacao', { id, voltarPara }),
    mostrarAcoes: ({ id }: VisitaDaJornada) => setComAcoes(id),
    alternarProntidao: () => setProntidaoAberta(!prontidaoAberta),
  };
}

export type Jornada = ReturnType<typeof useJornada>;
