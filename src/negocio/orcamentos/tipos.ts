import type { CamposDoTotal } from './totais';

type Texto = string | null;

/** What is enough to name a quote: here, at the service and to its client. */
export type OrcamentoCitado = {
  id: number;
  server_id: number | null;
  numero: Texto;
  cliente_nome: Texto;
  referencia: Texto;
};

/** A row of `orcamentos`, as far as screens read it. */
export type Orcamento = OrcamentoCitado &
  CamposDoTotal & {
    status: Texto;
    total: number | null;
    cliente_id: number | null;
    cliente_nome_snapshot: Texto;
    cliente_bairro_snapshot: Texto;
    cliente_cidade_snapshot: Texto;
    cliente_estado_snapshot: Texto;
    usuario_criador_nome: Texto;
    categoria: Texto;
    taxa_descricao: Texto;
    clausulas: Texto;
    validade: Texto;
    data_emissao: Texto;
    criado_em: Texto;
    prazo_execucao: Texto;
    garantia: Texto;
    garantia_configurada: number | null;
    observacoes: Texto;
    anotacoes: Texto;
    conta_bancaria_id: number | null;
    projeto_2d_id: number | null;
    pacote_aprovado_id: number | null;
    pacote_aprovado_nome: Texto;
    link_gerado_em: Texto;
    visto_count: number | null;
    visitantes_count: number | null;
    visto_segundos: number | null;
  };

/** A row of `orcamento_itens`: a line, or with `opcional` an offer. */
export type Item = {
  id: number;
  tipo: Texto;
  descricao: Texto;
  unidade: Texto;
  quantidade: number | null;
  preco_unit: number | null;
  total: number | null;
  pacote_id: number | null;
  opcional: number | null;
  aceito: number | null;
  opcional_tipo: Texto;
  opcional_sob_consulta: number | null;
};

/** One of the alternatives between which the client chooses. */
export type Versao = { id: number; nome: Texto; recomendado: number | null };
