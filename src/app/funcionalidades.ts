import { alteracoesPendentes } from '@/features/alteracoesPendentes/rotas';
import { busca } from '@/features/busca/rotas';
import { clientes } from '@/features/clientes/rotas';
import { equipamentos } from '@/features/equipamentos/rotas';
import { ferramentas } from '@/features/ferramentas/rotas';
import { garantias } from '@/features/garantias/rotas';
import { inicio } from '@/features/inicio/rotas';
import { login } from '@/features/login/rotas';
import { notificacoes } from '@/features/notificacoes/rotas';
import { perfil } from '@/features/perfil/rotas';
import type { Funcionalidade } from '@/ui/navegacao/rotas';

/** Every feature of the app; each registers its screens in its own `rotas.ts`. */
export const funcionalidades: Funcionalidade[] = [
  login,
  inicio,
  busca,
  clientes,
  equipamentos,
  garantias,
  notificacoes,
  alteracoesPendentes,
  perfil,
  ferramentas,
];
