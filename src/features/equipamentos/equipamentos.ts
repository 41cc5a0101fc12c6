type Texto = string | null;

/** A row of `equipamentos_instalados`. */
export type Equipamento = {
  id: number;
  /** The client's row on this phone. */
  id_cliente: number;
  modelo: string;
  fabricante: Texto;
  numero_serie: Texto;
  tipo: Texto;
  local_instalacao: Texto;
  /** These three are civil days. */
  data_instalacao: Texto;
  garantia_ate: Texto;
  proxima_manutencao: Texto;
  tecnico_nome: Texto;
  status: Texto;
  observacoes: Texto;
  /** The service's ids: people type them from there. */
  id_os: number | null;
  id_orcamento: number | null;
};
