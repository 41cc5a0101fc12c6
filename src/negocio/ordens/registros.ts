// The rows of a service order and of what hangs on it. Children name their order by its local id.

type Texto = string | null;
type Numero = number | null;
type Ids = { id: number; server_id: Numero };
type Filho = Ids & { os_id: number };

export type Ordem = Ids &
  Record<
    | 'numero'
    | 'status'
    | 'tipo'
    | 'prioridade'
    | 'titulo'
    | 'descricao'
    | 'obs_interna'
    | 'obs_cliente'
    | 'observacoes'
    | 'cliente_nome'
    | 'cliente_telefone'
    | 'cliente_email'
    | 'tecnico_nome'
    | 'endereco'
    | 'exec_numero'
    | 'exec_complemento'
    | 'bairro'
    | 'cidade'
    | 'estado'
    | 'contato_nome'
    | 'contato_telefone'
    | 'forma_pagamento'
    | 'data_abertura'
    | 'data_prevista'
    | 'hora_prevista'
    | 'data_conclusao'
    | 'criado_em'
    | 'atualizado_em'
    | 'notas_tecnico'
    | 'assinatura_img'
    | 'assinado_por'
    | 'assinado_em'
    | 'resultado_atendimento'
    | 'pendencia_motivo'
    | 'pendencia_obs'
    | 'origem_tipo'
    | 'origem_rotulo'
    | 'avaliacao_hash'
    | 'avaliacao_comentario',
    Texto
  > &
  Record<
    | 'cliente_id'
    | 'tecnico_id'
    | 'latitude'
    | 'longitude'
    | 'valor'
    | 'valor_final'
    | 'valor_recebido'
    | 'duracao_prevista_min'
    | 'retorno_necessario'
    | 'orcamento_id'
    | 'id_contrato'
    | 'id_recorrencia'
    | 'avaliacao_nota'
    | '_dirty',
    Numero
  >;

/** A stretch of travel or of work; it is open while `fim` is empty. */
export type Apontamento = Filho & {
  tipo: Texto;
  tecnico_nome: Texto;
  inicio: string;
  fim: Texto;
  horas_calc: Numero;
  expira_em: Texto;
  fim_motivo: Texto;
  chegada_origem: Texto;
  distancia_m: Numero;
};

export type Integrante = Filho & { usuario_id: Numero; usuario_nome: Texto; funcao: Texto };

export type Tarefa = Filho & { item: Texto; concluido: Numero; obrigatorio: Numero; ordem: Numero };

export type ItemDaOs = Filho & {
  tipo: Texto;
  descricao: Texto;
  quantidade: Numero;
  unidade: Texto;
  preco_unitario: Numero;
  total: Numero;
  executado: Numero;
  quantidade_utilizada: Numero;
  origem: Texto;
};

export type Pendencia = Filho & {
  descricao: string;
  motivo: Texto;
  status: Texto;
  retorno_data: Texto;
  agenda_visita_id: Numero;
};

export type Comentario = Filho & { texto: Texto; autor_id: Numero; autor_nome: Texto; criado_em: Texto };

export type DadosDoEquipamento = Record<
  'tipo' | 'marca' | 'modelo' | 'numero_serie' | 'local_instalacao' | 'obs',
  Texto
> & { garantia_meses: Numero };
export type EquipamentoDaOs = Filho & DadosDoEquipamento;

/** Who is signed in. */
export type Autor = { id: number; nome?: Texto };
