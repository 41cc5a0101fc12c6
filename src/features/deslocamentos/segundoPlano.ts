import { paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { getStoredUser } from '@/core/session/login';
import { lerRecusa } from '@/core/session/recusa';
import { emFila } from '@/core/umaVez';
import { alertar } from '@/platform/alertas';
import { type Leitura, pedirSegundoPlano, permissaoDeSegundoPlano, RITMOS } from '@/platform/localizacao';
import { iniciarTarefa, pararTarefa, tarefaAtiva } from '@/platform/tarefaLocalizacao';
import { confirmar } from '@/ui/folhas/confirmar';
import { inserirPonto, type Medicao, metrosInteiros, ultimoPonto } from './pontos';
import { aguardarReconciliacao, type DeslocamentoAtivo, deslocamentoAtivo } from './registros';
import { deveEncerrarLocalmente, deveGravarPonto, podeColetar } from './regras';

// Positions while the phone is in the pocket: one task, for a travel or for a work shift.

export const TAREFA_DESLOCAMENTO = 'zezozoruza-deslocamento';

const PERFIS = {
  deslocamento: {
    ritmo: 'trajeto',
    notificationTitle: 'Deslocamento em andamento',
    notificationBody: 'Sua localização está sendo compartilhada até você tocar em "Cheguei".',
  },
  operacional: {
    ritmo: 'economico',
    notificationTitle: 'Atividade em andamento',
    notificationBody: 'Sua localização está sendo compartilhada com a gestão enquanto você estiver em atividade.',
  },
} as const;

type Perfil = keyof typeof PERFIS;

let perfilAtual: Perfil = 'deslocamento';

/** The one started last, also after its updates have stopped. */
export const perfilDaColeta = () => perfilAtual;

export const backgroundAtivo = () => tarefaAtiva(TAREFA_DESLOCAMENTO).catch(() => false);

/** In the order asked: a start that is still under way must not outlast the stop that came after it. */
const trocar = emFila((troca: () => Promise<boolean>) => troca().catch(() => false));

export async function pararBackground() {
  await trocar(() => pararTarefa(TAREFA_DESLOCAMENTO).then(() => true));
}

/** Tells whether the updates run in this profile then. It never asks the user. */
export const iniciarBackground = (perfil: Perfil = 'deslocamento') =>
  trocar(async () => {
    if (!(await permissaoDeSegundoPlano()).granted) return false;
    if ((await backgroundAtivo()) && perfilAtual === perfil) return true;
    await pararTarefa(TAREFA_DESLOCAMENTO).catch(() => undefined); // starting replaces them anyway
    perfilAtual = perfil;
    const { ritmo, ...aviso } = PERFIS[perfil];
    await iniciarTarefa(TAREFA_DESLOCAMENTO, {
      ...RITMOS[ritmo],
      pausesUpdatesAutomatically: false,
      foregroundService: { ...aviso, notificationColor: '#00B7C2' },
    });
    return true;
  });

export async function pedirPermissaoBackground() {
  try {
    const { granted, canAskAgain } = await permissaoDeSegundoPlano();
    if (granted) return true;
    const quer = await confirmar(
      'Registrar o trajeto com o app fechado',
      'Para o trajeto continuar quando você guardar o celular, o Android precisa da permissão "Permitir o tempo todo".\n\n' +
        'O registro começa ao iniciar o deslocamento e termina quando você toca em "Cheguei".',
      { sim: 'Permitir', nao: 'Agora não' },
    );
    if (!quer) return false;
    if (canAskAgain) return await pedirSegundoPlano();
    alertar(
      'Permissão bloqueada',
      'Abra as configurações do aparelho, vá em Localização e escolha "Permitir o tempo todo".',
    );
    return false;
  } catch {
    return false;
  }
}

/** Starts the updates, asking for the permission where it lacks. By the time of the answer they may not be wanted. */
export async function iniciarComPermissao(perfil: Perfil, aindaVale = () => true) {
  if (await iniciarBackground(perfil)) return;
  if (aindaVale() && (await pedirPermissaoBackground()) && aindaVale()) await iniciarBackground(perfil);
}

export const medicaoDe = ({ coords, timestamp }: Leitura): Medicao => ({
  lat: coords.latitude,
  lng: coords.longitude,
  t: timestamp || Date.now(),
  precisao: coords.accuracy,
  velocidade: coords.speed,
});

async function gravarLote(bd: Banco, viagem: DeslocamentoAtivo, lote: readonly Medicao[]) {
  const id = viagem.apontamentoLocalId;
  const expiraEmMs = paraMs(viagem.expira_em);
  if (deveEncerrarLocalmente({ agoraMs: Date.now(), expiraEmMs })) {
    await aguardarReconciliacao(bd, id);
    return pararBackground();
  }
  let ultimo = await ultimoPonto(bd, id);
  for (const novo of lote) {
    if (!podeColetar(novo.t, expiraEmMs) || !deveGravarPonto({ novo, ultimo })) continue;
    await inserirPonto(bd, id, novo, 'background').catch(() => undefined); // the next one may be stored
    ultimo = novo;
  }
}

async function informarPosicao({ lat, lng, precisao, t }: Medicao) {
  const posicao = { lat, lng, precisao_m: metrosInteiros(precisao), registrado_em: new Date(t).toISOString() };
  const resposta = await api.post<{ erro?: string }>('/atividade/posicao', posicao).then(
    ({ data }) => data,
    (erro) => lerRecusa(erro).corpo,
  );
  if (resposta?.erro === 'sem_atividade_ativa') await pararBackground();
}

/** The task's work. The phone may have started the app only for this: then no screen has restored the session. */
export async function receberPosicoes(leituras: readonly Leitura[]) {
  const lote = leituras.map(medicaoDe);
  const ultima = lote.at(-1);
  if (!ultima) return;
  try {
    const bd = await getDb();
    const usuario = useAppStore.getState().user ?? (await getStoredUser());
    const viagem = usuario && (await deslocamentoAtivo(bd, usuario.id));
    if (viagem) await gravarLote(bd, viagem, lote);
    else if (usuario && perfilAtual === 'operacional') await informarPosicao(ultima);
    else await pararBackground();
  } catch {
    // Nobody is there to be told; the next batch is tried afresh.
  }
}
