import { useRef, useState } from 'react';
import { comLimite } from '@/core/comLimite';
import { getDb } from '@/core/db/conexao';
import { comVirgula, numOuNull } from '@/core/numeros';
import { fraseDaFalha } from '@/core/session/recusa';
import { push } from '@/core/sync/envio/push';
import { umaVez } from '@/core/umaVez';
import { alertar } from '@/platform/alertas';
import { useFormulario } from '@/ui/campos/useFormulario';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import type { ItemEscolhido } from '../picker/consultas';
import { useAutor } from '../useAutor';
import {
  type AjusteDoComponente,
  adicionarItem,
  alterarItem,
  buscarKit,
  type Cabecalho,
  componentesDoKit,
  criarKit,
  type Kit,
  removerItem,
  salvarCabecalho,
} from './kits';
import { calcularPrecosKit } from './precos';

export type DadosDoKit = Cabecalho & { markup: string; fechado: string };

const politicaDe = ({ markup, fechado }: DadosDoKit) => ({
  markup_percent: numOuNull(markup),
  preco_fixo_total: numOuNull(fechado),
});

/** With a weak signal, the user's first component does not wait longer than this for the kit's push. */
const ESPERA_PELO_SERVICO_MS = 2000;

/** A kit being edited. Its header is a form until it is saved; its components are stored at every change. */
export function useKit(inicial: Kit | undefined) {
  const { empresaId, podeVerValores } = useAutor();
  const form = useFormulario<DadosDoKit>({
    nome: inicial?.nome ?? '',
    descricao: inicial?.descricao ?? '',
    tipo: inicial?.tipo === 'produto' ? 'produto' : 'servico',
    markup: comVirgula(inicial?.markup_percent),
    fechado: comVirgula(inicial?.preco_fixo_total),
  });
  const { dados } = form;
  const id = useRef(inicial?.id);
  const escrita = useRef<Promise<unknown>>(undefined);
  /** What the kit's row was filled with: the form's changes are measured by it. */
  const gravado = useRef<DadosDoKit>(form.aoAbrir);

  const carga = useCarga(async (bd) => {
    await escrita.current; // or a field would get back the digits that it had before
    if (!id.current) return { kit: null, componentes: [] };
    const componentes = await componentesDoKit(bd, id.current);
    return {
      kit: await buscarKit(bd, id.current),
      componentes: componentes.map((um) => ({ ...um, modo_preco: um.modo_preco || 'catalogo' })),
    };
  });
  const { kit = inicial, componentes = [] } = carga.dados ?? {};
  const politica = politicaDe(dados);

  /** The kit's row is made when something first needs it, and sent at once: its image needs the service's id. */
  const [garantirKit] = useState(() =>
    umaVez(async (cabecalho: Cabecalho, empresa: number) => {
      if (!id.current) {
        id.current = await criarKit(await getDb(), cabecalho, empresa);
        const { nome, descricao, tipo } = cabecalho;
        gravado.current = { ...gravado.current, nome, descricao, tipo };
        await comLimite(push(), ESPERA_PELO_SERVICO_MS).catch(() => undefined);
      }
      return id.current;
    }),
  );

  const adicionar = useAcao(
    async (item: ItemEscolhido) => {
      if (!id.current && !dados.nome.trim()) return alertar('Dê um nome ao kit antes de adicionar itens.');
      const tipo = await adicionarItem(await getDb(), await garantirKit(dados, empresaId), item, podeVerValores);
      if (tipo) {
        form.mudar({ tipo });
        gravado.current = { ...gravado.current, tipo };
      }
      await carga.recarregar();
    },
    { porLinha: (item) => item.id },
  );

  const remover = useAcao(
    async (componente: number) => {
      await removerItem(await getDb(), componente);
      await carga.recarregar();
    },
    { porLinha: (componente) => componente },
  );

  function alterar(componente: number, ajuste: AjusteDoComponente) {
    carga.mudar((antes) => ({
      ...antes,
      componentes: antes.componentes.map((um) => (um.id === componente ? { ...um, ...ajuste } : um)),
    }));
    escrita.current = getDb()
      .then((bd) => alterarItem(bd, componente, ajuste))
      .catch((erro: unknown) => alertar('Erro', fraseDaFalha(erro)));
    void carga.recarregar();
  }

  async function gravar() {
    const kitId = await garantirKit(dados, empresaId);
    const comPrecos = (form: DadosDoKit) => ({ ...form, ...(podeVerValores && politicaDe(form)) });
    await salvarCabecalho(await getDb(), kitId, comPrecos(dados), comPrecos(gravado.current));
    gravado.current = dados;
  }

  const precos = calcularPrecosKit(politica, componentes);
  return { form, kit, componentes, precos, carga, adicionar, remover, alterar, gravar };
}
