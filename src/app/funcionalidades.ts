import { acesso } from '../features/acesso/rotas';
import { busca } from '../features/busca/rotas';
import { clientes } from '../features/clientes/rotas';
import { equipamentos } from '../features/equipamentos/rotas';
import { ferramentas } from '../features/ferramentas/rotas';
import { garantias } from '../features/garantias/rotas';
import { inicio } from '../features/inicio/rotas';
import { notificacoes } from '../features/notificacoes/rotas';
import { pendencias } from '../features/pendencias/rotas';
import { perfil } from '../features/perfil/rotas';
import type { Funcionalidade } from '../ui/rotas';

/** Every feature of the app; each registers its screens in its own `rotas.ts`. */
export const funcionalidades: Funcionalidade[] = [
  acesso,
  inicio,
  busca,
  clientes,
  equipamentos,
  garantias,
  notificacoes,
  pendencias,
  perfil,
  ferramentas,
];
