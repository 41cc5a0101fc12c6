import type { Armazem } from './armazem';
import { criarConta } from './contas';
import { semearAvisos } from './demo/avisos';
import { semearCampo } from './demo/campo';
import { semearCatalogo } from './demo/catalogo';
import { comDigitos, semearClientes } from './demo/clientes';
import { semearEquipe, USUARIOS_DEMO } from './demo/equipe';
import { semearFinancas } from './demo/financas';
import { semearPosVenda } from './demo/posVenda';
import { criarSemeador, EMPRESA_DEMO } from './demo/semeador';
import { semearVendas } from './demo/vendas';
import { novoNumeroDeRecibo } from './sync/regras/recibos';

export { EMPRESA_DEMO, USUARIOS_DEMO };
export const SENHA_DEMO = 'brovela123';

/** A small company in Minas Gerais, in the middle of its month. */
export function semearDemo(armazem: Armazem) {
  const gravar = criarSemeador(armazem);
  armazem.gravarAjuste(EMPRESA_DEMO, 'empresa', {
    id: EMPRESA_DEMO,
    nome: 'Duarte Soluções Técnicas',
    nome_fantasia: 'Duarte Soluções Técnicas',
    razao_social: 'Duarte Soluções Técnicas Ltda',
    cnpj: comDigitos('482137650001'),
    telefone: '(31) 3222-4410',
    whatsapp: '(31) 98877-4410',
    email: 'contato@demo.com.br',
    endereco: 'Rua dos Ipês, 210 - Savassi, Belo Horizonte/MG',
    cidade: 'Belo Horizonte',
    estado: 'MG',
    slogan: 'Energia, segurança e conforto',
  });
  for (const usuario of USUARIOS_DEMO) {
    gravar('usuarios', { is_admin: false, ...usuario, ativo: true });
    criarConta(armazem, { id: usuario.id, empresa: EMPRESA_DEMO, email: usuario.email, senha: SENHA_DEMO });
  }
  const tecnicos = semearEquipe(gravar);
  const clientes = semearClientes(gravar);
  const itens = semearCatalogo(gravar);
  const orcamentos = semearVendas(gravar, clientes, itens);
  const ordens = semearCampo(gravar, clientes, tecnicos, itens);
  semearFinancas(gravar, clientes, { orcamentos, ordens }, () => novoNumeroDeRecibo(armazem, EMPRESA_DEMO));
  semearPosVenda(gravar, clientes);
  semearAvisos(armazem, clientes);
}
