import { create } from 'zustand';

/** The signed-in user, as the session keeps it. */
export type UsuarioSessao = {
  id: number;
  nome: string;
  email: string;
  cargo: string;
  avatar_url: string | null;
  empresa_id: number;
  empresa_nome: string;
  empresa_logo: string | null;
  papel: string | null;
  /** Role as an operator of the platform. */
  acesso_plataforma?: string | null;
  permissoes: string[];
};

export type Tema = 'light' | 'dark' | 'system';
export type EscopoNotificacoes = 'todas' | 'rede';

export type ContaBancariaEscolhida = {
  id: number;
  apelido: string | null;
  banco_codigo: string | null;
  banco_nome: string | null;
  chave_pix: string | null;
};

/** The step of a guided tour on show; position and size are in window coordinates. */
export type PassoNaTela = {
  x: number;
  y: number;
  w: number;
  h: number;
  title: string;
  description: string;
  padding: number;
  /** From 1 to `total`. */
  step: number;
  total: number;
  onAdvance: () => void;
  onSkip: () => void;
};

type EstadoDaSincronizacao = {
  baixando: boolean;
  enviando: boolean;
  /** The service did not answer, or the phone is offline. */
  semConexao: boolean;
  erroDownload: string | null;
  /** ISO date-time. */
  ultimaSyncOk: string | null;
};

type Campos = {
  /**
   * Published only once the session is stored and the database is ready for this user. At a start, whoever entered last is
   * published before it is open.
   */
  user: UsuarioSessao | null;
  /** True exactly while there is a user. */
  isAuthenticated: boolean;
  isSyncing: boolean;
  /** ISO date-time of the last complete pull. */
  lastSyncAt: string | null;
  theme: Tema;
  primeiroLogin: boolean;
  notifSheetOpen: boolean;
  notifEscopo: EscopoNotificacoes;
  /** The quotes stack is mounted afresh whenever this changes. */
  orcamentosKey: number;
  /** The account picked on the bank accounts screen, until the quote editor takes it. */
  pendingContaBancaria: ContaBancariaEscolhida | null;
  coachMark: PassoNaTela | null;
  /** Name of the company that a platform operator is simulating: nothing may be sent meanwhile. */
  simulandoEmpresa: string | null;
  /** The home screen repeats its first full synchronisation. */
  needsForceSync: boolean;
  syncEstado: EstadoDaSincronizacao;
};

type Acoes = {
  setUser(user: UsuarioSessao | null): void;
  setIsSyncing(valor: boolean): void;
  setLastSyncAt(valor: string | null): void;
  setTheme(valor: Tema): void;
  setPrimeiroLogin(valor: boolean): void;
  /** Without a scope, opening keeps the current one and closing goes back to "todas". */
  setNotifSheetOpen(aberta: boolean, escopo?: EscopoNotificacoes): void;
  incOrcamentosKey(): void;
  setPendingContaBancaria(conta: ContaBancariaEscolhida | null): void;
  setCoachMark(passo: PassoNaTela | null): void;
  setSimulandoEmpresa(empresa: string | null): void;
  setNeedsForceSync(valor: boolean): void;
  /** Changes the given fields and keeps the others. */
  setSyncEstado(mudancas: Partial<EstadoDaSincronizacao>): void;
  /** The last step of a session's end. The theme and the notification scope stay. */
  logout(): void;
};

const DA_SESSAO: Omit<Campos, 'theme' | 'notifEscopo'> = {
  user: null,
  isAuthenticated: false,
  isSyncing: false,
  lastSyncAt: null,
  primeiroLogin: false,
  notifSheetOpen: false,
  orcamentosKey: 0,
  pendingContaBancaria: null,
  coachMark: null,
  simulandoEmpresa: null,
  needsForceSync: false,
  syncEstado: { baixando: false, enviando: false, semConexao: false, erroDownload: null, ultimaSyncOk: null },
};

export const useAppStore = create<Campos & Acoes>()((set) => ({
  ...DA_SESSAO,
  theme: 'light',
  notifEscopo: 'todas',
  setUser: (user) => set({ user, isAuthenticated: user !== null }),
  setIsSyncing: (isSyncing) => set({ isSyncing }),
  setLastSyncAt: (lastSyncAt) => set({ lastSyncAt }),
  setTheme: (theme) => set({ theme }),
  setPrimeiroLogin: (primeiroLogin) => set({ primeiroLogin }),
  setNotifSheetOpen: (notifSheetOpen, escopo) =>
    set((antes) => ({ notifSheetOpen, notifEscopo: escopo ?? (notifSheetOpen ? antes.notifEscopo : 'todas') })),
  incOrcamentosKey: () => set((antes) => ({ orcamentosKey: antes.orcamentosKey + 1 })),
  setPendingContaBancaria: (pendingContaBancaria) => set({ pendingContaBancaria }),
  setCoachMark: (coachMark) => set({ coachMark }),
  setSimulandoEmpresa: (simulandoEmpresa) => set({ simulandoEmpresa }),
  setNeedsForceSync: (needsForceSync) => set({ needsForceSync }),
  setSyncEstado: (mudancas) => set((antes) => ({ syncEstado: { ...antes.syncEstado, ...mudancas } })),
  logout: () => set(DA_SESSAO),
}));
