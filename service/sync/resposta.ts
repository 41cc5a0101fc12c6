import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { criarAlcance, ehProprietario, permissoesDe, pode, tecnicoDe } from '@service/base/direitos';
import { existe } from './colunas';
import { REGRAS } from './regras';
import { TABELAS } from './tabelas';

export type Pedido = {
  /** The time of the last synchronisation, or an empty text for everything. */
  desde: string;
  /** Quotes to send whole, whatever changed. */
  reconciliar?: readonly number[];
  /** Whether to tell which records are still in reach. */
  vigentes?: boolean;
};

/** More sections for the answer, from a feature of its own. */
export type Secoes = (pedido: { armazem: Armazem; conta: Conta; desde: string }) => Record<string, unknown>;

/** A record as phones receive it, without the columns that this user may not see. */
export function mostrar(tabela: string, registro: Registro, empresa_id: number, escondidos: readonly string[]) {
  const campos = Object.entries(registro).filter(([campo]) => existe(tabela, campo) && !escondidos.includes(campo));
  return {
    ...Object.fromEntries(campos),
    ...(existe(tabela, 'empresa_id') && { empresa_id }),
    ...REGRAS[tabela]?.apresentar?.(registro),
  };
}

/** Everything that changed for this user since a time. */
export function montarResposta(
  armazem: Armazem,
  conta: Conta,
  pedido: Pedido,
  extras: readonly Secoes[] = [],
): Record<string, unknown> {
  const { empresa } = conta;
  const last_sync = armazem.agora();
  // New rights may bring records into reach that changed long ago.
  const meus = [armazem.situacao(empresa, 'usuarios', conta.id)?.versao];
  const tecnico = tecnicoDe(armazem, conta);
  if (tecnico) meus.push(armazem.situacao(empresa, 'tecnicos', tecnico.id)?.versao);
  const desde = meus.some((versao) => versao && versao > pedido.desde) ? '' : pedido.desde;

  const alcance = criarAlcance(armazem, conta);
  const verValores = pode(conta, 'valores_ver');
  const resposta: Record<string, unknown> = {};
  const enviados = new Map<string, number[]>();

  const mudados = (tabela: string): Registro[] => {
    const registros = armazem.listar(empresa, tabela, desde);
    if (tabela !== 'orcamentos') return registros;
    const presentes = new Set(registros.map(({ id }) => id));
    const pedidos = (pedido.reconciliar ?? []).filter((id) => !presentes.has(id));
    return [...registros, ...pedidos.flatMap((id) => armazem.ler(empresa, tabela, id) ?? [])];
  };
  const excluidos = (tabela: string): number[] => {
    const ids = armazem.excluidos(empresa, tabela, desde);
    if (tabela !== 'orcamentos') return ids;
    // Who asks for a quote that is gone learns of it, however long ago that was.
    return [...new Set([...ids, ...(pedido.reconciliar ?? []).filter((id) => !armazem.ler(empresa, tabela, id))])];
  };

  for (const [tabela, regra] of Object.entries(TABELAS)) {
    if (!alcance.usa(tabela)) {
      // Of other lost modules the phone drops the records by itself, or as `ids_vigentes` lacks them.
      if (regra.modulo === 'agenda' && regra.secaoExcluidos && desde !== pedido.desde)
        resposta[regra.secaoExcluidos] = armazem.listar(empresa, tabela).map(({ id }) => id);
      continue;
    }
    if (regra.secaoExcluidos) resposta[regra.secaoExcluidos] = excluidos(tabela);
    let registros: Registro[];
    if (regra.pai?.completo) {
      const pais = enviados.get(regra.pai.tabela) ?? [];
      if (pais.length === 0) continue;
      registros = armazem.filhos(empresa, tabela, pais);
    } else {
      if (regra.completo && !armazem.mudou(empresa, tabela, desde)) continue;
      registros = regra.completo ? armazem.listar(empresa, tabela) : mudados(tabela);
      registros = registros.filter((registro) => alcance.ve(tabela, registro));
    }
    enviados.set(
      tabela,
      registros.map(({ id }) => id),
    );
    const escondidos = verValores ? [] : (regra.valores ?? []);
    const lapides = regra.lapides ? armazem.excluidos(empresa, tabela, desde) : [];
    resposta[tabela] = [
      ...registros.map((registro) => mostrar(tabela, registro, empresa, escondidos)),
      ...lapides.map((id) => ({ id, deleted_at: last_sync })),
    ];
  }
  resposta.os_fotos_completas_os_ids = enviados.get('os') ?? [];
  // Without these, a phone cannot tell a record that lost its last line from one whose lines did not come.
  resposta.os_completas_ids = enviados.get('os') ?? [];
  resposta.catalogo_completos_ids = enviados.get('catalogo') ?? [];
  resposta.kits_completos_ids = enviados.get('kits') ?? [];

  const { empresa: dadosDaEmpresa, ...ajustes } = armazem.ajustes(empresa, desde);
  for (const secao of ['taxas_cartao', 'pdf_layout', 'agenda_config', 'rota_config'])
    if (secao in ajustes) resposta[secao] = ajustes[secao];
  if (resposta.rota_config && !verValores) {
    const { preco_combustivel: _preco, custo_hora_padrao: _custo, ...rota } = resposta.rota_config as Registro;
    resposta.rota_config = rota;
  }
  if (dadosDaEmpresa) resposta.empresa = dadosDaEmpresa;

  // Of these kinds the phone learns in no other way that one is gone.
  const sumiu = ['recibos', 'contratos'].some((tabela) => armazem.excluidos(empresa, tabela, desde).length > 0);
  if (pedido.vigentes || sumiu || desde !== pedido.desde) {
    // Without its list, a kind that the user may no longer see would stay on the phone.
    const tabelas = Object.entries(TABELAS).filter(([, { vigente }]) => vigente);
    resposta.ids_vigentes = Object.fromEntries(
      tabelas.map(([tabela]) => [
        tabela,
        armazem
          .listar(empresa, tabela)
          .filter((registro) => alcance.ve(tabela, registro))
          .map(({ id }) => id),
      ]),
    );
  }

  for (const secoes of extras) Object.assign(resposta, secoes({ armazem, conta, desde }));
  return {
    ...resposta,
    minhas_permissoes: permissoesDe(conta),
    meus_escopos: conta.usuario.escopos ?? {},
    sou_proprietario: ehProprietario(conta),
    pode_ver_valores: verValores,
    ver_deslocamento_equipe: pode(conta, 'equipe_gerenciar'),
    pode_aplicar_desconto: conta.usuario.desconto_aplicar !== false,
    desconto_maximo_pct: conta.usuario.desconto_maximo_pct ?? null,
    last_sync,
  };
}
