/*
 * Turns fixed lists of names and places into demo client records and hands them to `gravar`.
 * Nothing is random: a client's position decides its place, phone, document, origin and dates, so
 * a name put in the middle shifts the details of those after it. `comDigitos` completes the
 * generated numbers, the masks give them their written form, and the records come back in list
 * order for the seeders that pick clients by position.
 */
import { momento } from '@service/base/dias';
import { maskCNPJ, maskCPF, maskPhone } from '@/ui/textos/mascaras';
import { semAcento } from '@/ui/textos/semAcento';
import { escolher, type Gravar } from './semeador';

const PESSOAS = [
  'Ana Beatriz Moura',
  'Antônio Carlos Ferreira',
  'Bruna Tavares',
  'Caio Lacerda',
  'Dalva Rezende',
  'Eduardo Kimura',
  'Fátima Siqueira',
  'Gilberto Amorim',
  'Heloísa Brandão',
  'Ivan Prates',
  'Joana D’Ávila',
  'João Pedro Assunção',
  'Lúcia Helena Vasconcelos de Albuquerque',
  'Marcelo Teles',
  'Nádia Correia',
  'Otávio Guimarães',
  'Paula Cristina Rocha',
  'Renato Siqueira',
];
const EMPRESAS = [
  ['Padaria Pão da Serra Ltda', 'Padaria Pão da Serra'],
  ['Clínica Veterinária Bicho Solto Ltda', 'Bicho Solto'],
  ['Condomínio Edifício Jatobá', 'Edifício Jatobá'],
  ['Auto Peças Três Irmãos Ltda', 'Três Irmãos'],
  ['Colégio Semear Educação Infantil Ltda', 'Colégio Semear'],
  ['Mercado Bom Preço do Bairro Ltda', 'Bom Preço'],
  ['Pousada Recanto das Águas Ltda', 'Recanto das Águas'],
  ['Academia Movimento Certo Ltda', 'Movimento Certo'],
  ['Laticínios Vale Verde S.A.', 'Vale Verde'],
  ['Farmácia Santa Rita Ltda', 'Santa Rita'],
  ['Oficina do Zé Serviços Automotivos Ltda', 'Oficina do Zé'],
  ['Transportadora Rota Mineira Ltda', 'Rota Mineira'],
] as const;
const LUGARES = [
  ['Rua dos Ipês', 'Savassi', 'Belo Horizonte', 'MG', '30140-060', '31'],
  ['Avenida Brasil', 'Santa Efigênia', 'Belo Horizonte', 'MG', '30140-002', '31'],
  ['Rua Sete de Setembro', 'Centro', 'Contagem', 'MG', '32017-170', '31'],
  ['Alameda das Palmeiras', 'Vila da Serra', 'Nova Lima', 'MG', '34006-056', '31'],
  ['Rua Coronel Tavares', 'Boa Vista', 'Belo Horizonte', 'MG', '31060-230', '31'],
] as const;

/** Check digits of a CPF (11 digits) or CNPJ (14). */
export function comDigitos(base: string) {
  let numero = base;
  for (let i = 0; i < 2; i++) {
    // Weights count from the right, starting at 2; a CNPJ begins again at 2 after 9. The test
    // looks at `base` because `numero` is already longer in the second round, whose sum must
    // include the first digit.
    const soma = [...numero].reverse().reduce((total, digito, posicao) => {
      const peso = base.length === 9 ? posicao + 2 : (posicao % 8) + 2;
      return total + Number(digito) * peso;
    }, 0);
    // For 382114507 the sum is 185 and 1850 % 11 gives 2; with that 2 appended the sum is 220,
    // which gives 0, so the result is 38211450720. A remainder of 10 is written as 0 to stay one
    // digit.
    const resto = (soma * 10) % 11;
    numero += resto === 10 ? 0 : resto;
  }
  return numero;
}

const ORIGENS = ['indicacao', 'google', 'instagram', 'whatsapp', null];
const TAGS = ['["residencial"]', '["comercial"]', '["vip"]', '["corporativo"]', null];

/**
 * The pattern keeps only small letters and spaces, so `semAcento` has to deal with accents and
 * capitals first.
 */
const emailDe = (nome: string) =>
  `${semAcento(nome)
    .replace(/[^a-z ]/g, '')
    .split(' ')
    .slice(0, 2)
    .join('.')}@exemplo.com.br`;

/** Thirty clients: people first, then companies. */
export function semearClientes(gravar: Gravar) {
  const nomes = [...PESSOAS.map((nome) => [nome, null] as const), ...EMPRESAS];
  return nomes.map(([nome, nome_fantasia], i) => {
    const [endereco, bairro, cidade, estado, cep, ddd] = escolher(LUGARES, i);
    const documento = String(382_114_507 + i * 7_654_321).slice(0, 9);
    const celular = maskPhone(`${ddd}9${String(84_110_237 + i * 311_713).slice(0, 8)}`);
    // A trade name makes the record a company; for people `razao_social` stays null. Creation
    // moves 5 days per client and the update 1, so over thirty clients the update stays later: the
    // last has -55 and -31.
    return gravar('clientes', {
      nome,
      razao_social: nome_fantasia && nome,
      nome_fantasia,
      tipo: nome_fantasia ? 'pj' : 'pf',
      cpf_cnpj: nome_fantasia ? maskCNPJ(comDigitos(`${documento.slice(0, 8)}0001`)) : maskCPF(comDigitos(documento)),
      celular,
      celular_whatsapp: 1,
      whatsapp_numero: celular,
      email: emailDe(nome_fantasia ?? nome),
      cep,
      endereco,
      numero: String(40 + i * 17),
      bairro,
      cidade,
      estado,
      origem: escolher(ORIGENS, i),
      status: i % 9 === 8 ? 'novo_lead' : 'ativo',
      tags: escolher(TAGS, i),
      criado_em: momento(-200 + i * 5, '13:00'),
      atualizado_em: momento(-60 + i, '13:00'),
    });
  });
}
