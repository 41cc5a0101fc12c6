import type { DiagnosticoNormalizado, TesteNormalizado } from './diagnostico/regras';
import type { ConteudoRoteiro } from './roteiros/regras';

// What the service tells about the visits of orders. All ids are the service's.

type Textos<Campo extends string> = Partial<Record<Campo, string | null>>;

/** A triage, a client's request, a diagnosis, a message or a publication. */
export type InteracaoAtendimento = {
  id: number;
  id_os: number;
  origem: 'equipe' | 'cliente';
  tipo: string;
  status: string;
} & Textos<'client_uuid' | 'dados_json' | 'decisao' | 'created_at'>;

export type DocumentoDoCatalogo = { id: number; titulo: string } & Textos<'fabricante' | 'modelo'>;

export type DocumentoAtendimento = DocumentoDoCatalogo & { id_os: number; bytes?: number | null } & Textos<
    'revisao' | 'download_url' | 'fonte_url' | 'sha256'
  >;

export type RoteiroPublicado = {
  id: number;
  hash: string;
  status: string;
  revisao: number;
  responsavel: string;
  conteudo: ConteudoRoteiro;
};

export type RevisaoRoteiro = {
  id: number;
  /** Counts the edits: a change names the one that it rests on. */
  versao: number;
  revisao: number;
  status: string;
  client_uuid: string;
  conteudo: ConteudoRoteiro;
  publicado_em?: string | null;
};

/** Something installed at the client. */
export type Ativo = { id: number } & Textos<
  'tipo' | 'fabricante' | 'modelo' | 'numero_serie' | 'local_instalacao' | 'status' | 'data_instalacao' | 'garantia_ate'
>;

export type Equipamento = Textos<'tipo' | 'marca' | 'modelo' | 'local_instalacao'>;

/** A diagnosis as it waits on this phone, with local ids. */
export type DiagnosticoNaFila = Omit<DiagnosticoNormalizado, 'testes'> & {
  tipo: 'diagnostico';
  client_uuid: string;
  ocorrido_em: string;
  testes: (TesteNormalizado & { foto_local_id?: number })[];
  equipamento_local_id: number;
  fotos_locais: number[];
  roteiro_local_snapshot?: RoteiroPublicado;
};

/** A diagnosis from the queue, or as the service registered it. */
export type DadosDoDiagnostico = Partial<
  DiagnosticoNaFila & {
    equipamento_id: number;
    evidencias: number[];
    equipamento_snapshot: Equipamento;
    ativo_snapshot: Ativo;
    roteiro_snapshot: Pick<RoteiroPublicado, 'conteudo' | 'revisao'> & { status_na_recepcao?: string };
  }
>;

export type RegistroDoHistorico = {
  id: number;
  id_os: number;
  numero: string;
  ativo_id: number;
  em: string;
  dados: DadosDoDiagnostico;
};

export type ContinuidadeAtivos = {
  id_os: number;
  ativos: Ativo[];
  historico: RegistroDoHistorico[];
  ativos_limitados?: boolean;
  historico_limitado?: boolean;
};

export type SnapshotAtendimento = Partial<{
  atendimento_snapshot_em: string;
  /** The orders whose data this user may keep on the phone. */
  atendimento_autorizados_ids: number[];
  roteiros_publicados: RoteiroPublicado[];
  roteiros_disponiveis: boolean;
  /** The orders of which this snapshot tells. */
  atendimento_os_ids: number[];
  atendimento_interacoes: InteracaoAtendimento[];
  biblioteca_atendimento: DocumentoAtendimento[];
  continuidade_ativos: ContinuidadeAtivos[];
}>;

export type Destinatario = { destinatario: string; assunto: string; disponivel: boolean; destinatario_hash: string };

/** The answer for one order: what it has beyond a snapshot is never stored. */
export type RespostaDaPreparacao = SnapshotAtendimento &
  Partial<{ catalogo: DocumentoDoCatalogo[]; roteiros_gestao: RevisaoRoteiro[]; comunicacao: Destinatario }>;

/** A row of `atendimento_pendentes`. */
export type RespostaPendente = {
  uuid: string;
  os_local_id: number;
  payload: string;
  recebido: number;
  erro: string | null;
  criado_em: string;
};
