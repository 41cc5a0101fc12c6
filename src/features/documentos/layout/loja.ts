import { create } from 'zustand';
import { configGet, configSet } from '@/core/db/config';
import { soMudados } from '@/core/db/diferencas';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { criarAdiados } from '@/core/session/adiado';
import { aoEncerrarSessao, epocaAtual } from '@/core/session/sessao';
import { push } from '@/core/sync/envio/push';
import { naVez, vigiarEnvios } from '@/core/sync/envio/vez';
import { trabalhoDaSessao } from '@/core/sync/trabalho';
import { ENDERECO, enqueuePdfLayout, enviarSobreAtual, pdfLayoutPendente } from './fila';
import {
  alinharGemeos,
  alternarBloco,
  type Layout,
  normalizarGemeos,
  ordemDosBlocos,
  PDF_LAYOUT_DEFAULT,
} from './layout';

// The company's layout and those of single quotes: in memory, on the phone, and on their way to the service.

const ENTIDADE = 'pdf_layout_config';

type Entrada = {
  config: Layout;
  hasOverride: boolean;
  /** Whether changes also go to the company's layout: at first, while the quote has none of its own. */
  salvarComoModelo: boolean;
  /** What was changed here since the service last gave or took the layout. */
  mudadas?: readonly string[];
};
type Resposta = Layout & { has_override?: unknown; salvar_como_modelo?: unknown };
export type Destino = 'sem_base' | 'enviado' | 'na_fila';

export const useLayouts = create<Record<string, Entrada | undefined>>(() => ({}));
/** How many sends of each key are under way. */
export const useEnviosDeLayout = create<Record<string, number | undefined>>(() => ({}));
const adiados = criarAdiados(800);
aoEncerrarSessao(() => useLayouts.setState({}, true));

const SEM_LAYOUT: Entrada = { config: PDF_LAYOUT_DEFAULT, hasOverride: false, salvarComoModelo: true };
export const estadoDaChave = (entrada?: Entrada) => ({ ...SEM_LAYOUT, ...entrada, hidratado: entrada !== undefined });

/** @param orcamentoId The service's id of a quote; null for the company's layout. */
export function lojaDeLayout(orcamentoId: number | null) {
  const chave = String(orcamentoId ?? 'global');
  const noAparelho = `${ENTIDADE}_${chave}`;
  const doOrcamento = orcamentoId ? { orcamento_id: orcamentoId } : {};
  const atual = () => useLayouts.getState()[chave];
  const contar = (mais: number) => useEnviosDeLayout.setState((envios) => ({ [chave]: (envios[chave] ?? 0) + mais }));

  function guardar(entrada: Entrada) {
    useLayouts.setState({ [chave]: entrada });
    trabalhoDaSessao()
      .then(({ bd }) => configSet(bd, noAparelho, JSON.stringify(entrada)))
      .catch(() => undefined); // the memory still has it, and the service will
  }

  async function lerDoAparelho() {
    if (atual()) return;
    const epoca = epocaAtual();
    const { bd } = await trabalhoDaSessao();
    const copia = lerJson(await configGet(bd, noAparelho));
    if (atual() || epoca !== epocaAtual() || !ehRegistro(copia) || !ehRegistro(copia.config)) return;
    const [hasOverride, salvarComoModelo] = [Boolean(copia.hasOverride), Boolean(copia.salvarComoModelo)];
    const mudadas = Array.isArray(copia.mudadas) ? copia.mudadas.map(String) : [];
    useLayouts.setState({
      [chave]: { config: normalizarGemeos(copia.config), hasOverride, salvarComoModelo, mudadas },
    });
    // The app ended before it could send or queue them.
    if (mudadas.length > 0 && !(await pdfLayoutPendente(bd, orcamentoId))) adiados.adiar(chave, save);
  }

  /** Takes the service's layout, unless this phone has a newer one. */
  async function renovar() {
    const antes = atual();
    const cruzou = vigiarEnvios(ENTIDADE);
    const { bd, api } = await trabalhoDaSessao();
    if (adiados.espera(chave) || (await pdfLayoutPendente(bd, orcamentoId))) return;
    const { data } = await api.get<Resposta>(ENDERECO, { params: doOrcamento });
    if (atual() !== antes || (antes && cruzou())) return;
    const { has_override, salvar_como_modelo = !has_override, ...recebido } = data;
    guardar({
      config: normalizarGemeos({ ...estadoDaChave(antes).config, ...recebido, order: ordemDosBlocos(recebido.order) }),
      hasOverride: Boolean(has_override),
      salvarComoModelo: Boolean(salvar_como_modelo),
    });
  }

  async function save(): Promise<Destino> {
    adiados.cancelar(chave);
    const entrada = atual();
    if (!entrada) return 'sem_base';
    guardar(entrada); // a pull may have replaced the phone's copy during the pause
    const corpo = { ...entrada.config, ...doOrcamento, salvar_como_modelo: entrada.salvarComoModelo };
    const sessao = trabalhoDaSessao();
    contar(1);
    try {
      const destino = await naVez(ENTIDADE, async () => {
        const { bd, api } = await sessao;
        const haAnterior = await pdfLayoutPendente(bd, orcamentoId);
        const { mudadas = [] } = entrada;
        const aceito = !haAnterior && (await enviarSobreAtual(api, corpo, mudadas).catch(() => undefined));
        if (aceito) {
          const { salvar_como_modelo: _modelo, orcamento_id: _orcamento, ...config } = aceito as Layout & Registro;
          if (atual() === entrada) guardar({ ...entrada, config: normalizarGemeos(config), mudadas: [] });
          return 'enviado';
        }
        await enqueuePdfLayout(bd, orcamentoId, { ...corpo, _mudadas: mudadas });
        return haAnterior ? 'atras' : 'na_fila';
      });
      if (destino !== 'atras') return destino;
      // It stands behind an older change, which must not arrive last.
      await push().catch(() => undefined);
      return (await pdfLayoutPendente((await sessao).bd, orcamentoId)) ? 'na_fila' : 'enviado';
    } finally {
      contar(-1);
    }
  }

  function mudar(mudanca: (config: Layout) => Layout, comoModelo?: boolean) {
    const entrada = atual();
    if (!entrada) return false;
    const config = mudanca(entrada.config);
    const mudadas = [...(entrada.mudadas ?? []), ...Object.keys(soMudados(ENTIDADE, config, entrada.config))];
    guardar({
      ...entrada,
      config,
      mudadas: [...new Set(mudadas)],
      salvarComoModelo: comoModelo ?? entrada.salvarComoModelo,
    });
    adiados.adiar(chave, save);
    return true;
  }

  return {
    chave,
    lerDoAparelho,
    renovar,
    save,
    update: (mudanca: Layout, comoModelo?: boolean) =>
      mudar((config) => alinharGemeos({ ...config, ...mudanca }, mudanca), comoModelo),
    toggleBlock: (bloco: string, comoModelo?: boolean) => mudar((config) => alternarBloco(config, bloco), comoModelo),
    setSalvarComoModelo(comoModelo: boolean) {
      const aceita = mudar((config) => config, comoModelo);
      if (aceita && comoModelo) save().catch(() => undefined); // only the session's end or a broken database fails it
      return aceita;
    },
  };
}

/** Makes new quotes start with this template. */
export const salvarTemplatePadrao = async (template: string | undefined) =>
  (await trabalhoDaSessao()).api.post('/empresa/config-padrao-orcamento', { template });
