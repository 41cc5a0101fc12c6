/** What the app knows of one kind of record. What is not said is the same for all. */
export interface Declaracao {
  /** What people call one such record. */
  rotulo?: string;
  /** Without this module's permission, its rows leave the phone. */
  modulo?: string;
  /** Its rows have a way of their own to the service: nobody looks for edited ones that no queued change carries. */
  acompanhada?: false;
  /** Its queued changes never travel in a batch: the feature sends each by a way of its own (`app/envios.ts`). */
  sozinha?: true;
  /**
   * The table's columns with their SQL types; a kind of change without rows has none. They only grow: append a new one at
   * the end, and the phones that have the table already get it at their next start. Nothing is renamed, moved or removed.
   * No row removes another: links between tables are plain numbers.
   */
  colunas?: Readonly<Record<string, string>>;
  /**
   * Name of the index: the columns that it covers. A file knows an index by its name, so a changed one needs another. One
   * with a condition serves only the queries that spell it the same way.
   */
  indices?: Readonly<Record<string, string>>;
  /** The fields of which two people's edits are compared one by one, with their names for the user, as forms order them. */
  campos?: Readonly<Record<string, string>>;
  /** Fields that forms send too, but that are not worth a question: the last edit counts. */
  semComparar?: readonly string[];
  /**
   * Fields that mean something only together: one person's street with another's number is nobody's address, and one's
   * day with another's hour nobody's appointment.
   */
  juntos?: readonly (readonly string[])[];
  /** An edit sends all that its form holds: the service may blank what is left out. */
  inteiro?: true;
  /** Rows that are made here and at the service need it. */
  identidade?: Identidade;
}

export type Familia = Readonly<Record<string, Declaracao>>;

/** How records of one table keep their identity between this phone and the service. What is not said is the same for all. */
export interface Identidade {
  /**
   * Columns that hold local ids, with the table whose rows they name. In a record from the service they hold the
   * service's ids. The first one is the parent: a record without it on this phone is not stored.
   */
  refs?: Readonly<Record<string, string>>;
  /** References that may well be empty or name nothing on this phone: none of them is a parent. */
  semPai?: true;
  /** Rows made here count upwards, as people expect of lists, but far above the service's ids; else downwards from -1. */
  crescente?: true;
  /** Rows made here take minus the time in milliseconds: no other phone's have the same. */
  porTempo?: true;
  /** Key under which a queued change names a row that the service does not know yet. Without one, the change waits. */
  marcador?: string;
  /** Keys under which a queued change names a row that the service knows; `id` unless said. */
  chaves?: readonly string[];
  /** A queued change that carries this key and no id names its record by it. */
  porChave?: string;
  /** Its name in the `id_map` of a push's answer, where that differs from the table's. */
  nomeNoMapa?: string;
  /** Creations that an older app queued without a key get one of this kind, which keeps them from being made twice. */
  chaveDeCriacao?: 'cliente-legado' | 'catalogo';
  /** Columns by which a pull recognises a row made here that the service confirmed without naming it. */
  identifica?: readonly string[];
  /** References that a queued change takes from the row as it is when the change leaves. */
  atuais?: readonly string[];
  /** Columns that only this phone fills. */
  locais?: readonly string[];
  /** Columns that the service may not keep: what it sends empty leaves the phone's value. */
  seCheias?: readonly string[];
  /** Columns that a row must have though the service may send none, with what stands there then. */
  seVazias?: Readonly<Record<string, string>>;
  /** How the settings begin that keep what is typed on a record's screens until it is saved; they end with its local id. */
  rascunhos?: readonly string[];
  /** Columns of which no two rows hold the same values. */
  unicas?: readonly string[];
  /** Its rows belong to what people edit as one: while the parent has unsent changes, they stay as they are. */
  doPai?: true;
  /** Columns that a trigger changes when others change: they are written last. */
  porUltimo?: readonly string[];
  /** What else follows when the service names a row (`$local`, `$servico`). */
  aoNomear?: readonly string[];
  /** What else follows when the service confirms a change of a row (`$local`). */
  aoConfirmar?: readonly string[];
}

type ValorDe<Tipo extends string> = Tipo extends `TEXT${string}` ? string : number;

/** A row of a declared table. */
export type LinhaDe<Tabela extends { colunas: Readonly<Record<string, string>> }> = {
  [Coluna in keyof Tabela['colunas']]:
    | ValorDe<Tabela['colunas'][Coluna]>
    | (Tabela['colunas'][Coluna] extends `${string} ${'NOT NULL' | 'PRIMARY KEY'}${string}` ? never : null);
};
