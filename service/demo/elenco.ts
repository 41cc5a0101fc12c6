/*
 * Seeds the demo company from start to end and returns the records that further demo parts build
 * on. The order of calls matters: clients, technicians and catalogue items come first because
 * quotes and orders point to them, and finances come last because receipts are made from those
 * quotes and orders. The writes made through `gravar` go to the demo company, while the operator
 * is stored separately.
 */
import type { Armazem } from '@service/base/armazem';
import { criarConta } from '@service/base/contas';
import { lerFormularioDaEmpresa } from '@service/features/login/cadastro';
import { novoNumeroDeRecibo } from '@service/features/recibos/regras';
import { semearCampo } from './campo';
import { semearCatalogo } from './catalogo';
import { comDigitos, semearClientes } from './clientes';
import { EQUIPE_DEMO, semearEquipe } from './equipe';
import { semearFinancas } from './financas';
import { semearOperador } from './operador';
import { semearPassado } from './passado';
import { criarSemeador, EMPRESA_DEMO } from './semeador';
import { semearVendas } from './vendas';

export const SENHA_DEMO = 'brovela123';

/** A small company in Minas Gerais, in the middle of its week. */
export function semearElenco(armazem: Armazem) {
  const gravar = criarSemeador(armazem);
  const { empresa } = lerFormularioDaEmpresa({
    tipo_pessoa: 'pj',
    documento: comDigitos('482137650001'),
    razao_social: 'Duarte Soluções Técnicas Ltda',
    nome_fantasia: 'Duarte Soluções Técnicas',
    cep: '30140170',
    logradouro: 'Rua dos Ipês',
    numero: '210',
    bairro: 'Savassi',
    cidade: 'Belo Horizonte',
    estado: 'MG',
  });
  armazem.gravarAjuste(EMPRESA_DEMO, 'empresa', {
    id: EMPRESA_DEMO,
    ...empresa,
    telefone: '(31) 3222-4410',
    whatsapp: '(31) 98877-4410',
    email: 'contato@demo.com.br',
    slogan: 'Energia, segurança e conforto',
  });
  for (const usuario of EQUIPE_DEMO) {
    // `is_admin` stands before the spread so that a user's own value wins; `ativo` stands after it
    // and holds for each of them. The account below takes the same id as the user record.
    gravar('usuarios', { is_admin: false, ...usuario, ativo: true });
    criarConta(armazem, { id: usuario.id, empresa: EMPRESA_DEMO, email: usuario.email, senha: SENHA_DEMO });
  }
  semearOperador(armazem, SENHA_DEMO);
  const tecnicos = semearEquipe(gravar);
  const clientes = semearClientes(gravar);
  const itens = semearCatalogo(gravar);
  const orcamentos = semearVendas(gravar, clientes, itens);
  const ordens = semearCampo(gravar, clientes, tecnicos, itens);
  const passadas = semearPassado(gravar, clientes, tecnicos, itens);
  // The number is passed as a function, so that `semearFinancas` asks for a new one at each
  // receipt instead of sharing one.
  semearFinancas(gravar, clientes, { orcamentos, ordens, passadas }, () => novoNumeroDeRecibo(armazem, EMPRESA_DEMO));
  return { armazem, gravar, tecnicos, clientes, itens, orcamentos, ordens, passadas };
}

/** The records on which every feature's part of the demo builds. */
export type Demo = ReturnType<typeof semearElenco>;
