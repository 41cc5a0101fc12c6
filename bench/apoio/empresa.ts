import type { Armazem } from '@service/base/armazem';
import { EMPRESA_DEMO } from '@service/demo';
import { diaCivilISO, somarDias } from '@/core/datas';
import type { Registro } from '@/core/db/linhas';

// A company that has made five orders a day for three years. Its first records are today's, so a small company is the
// beginning of a large one, and their lists start with rows of the same kind.

export const EMPRESA_GRANDE = {
  clientes: 5000,
  catalogo: 5000,
  orcamentos: 5000,
  os: 5000,
  agenda_visitas: 10_000,
  recibos: 20_000,
};

export type Tamanho = typeof EMPRESA_GRANDE;

export const EMPRESA_PEQUENA: Tamanho = {
  clientes: 30,
  catalogo: 30,
  orcamentos: 30,
  os: 30,
  agenda_visitas: 30,
  recibos: 30,
};

const NOMES = ['Ana', 'Bruno', 'Célia', 'Davi', 'Érica', 'Fábio', 'Gilda', 'Hélio', 'Íris', 'João', 'Lúcia', 'Mauro'];
const RAMOS = ['Câmeras', 'Elétrica', 'Solar', 'Climatização', 'Fibra óptica'];
const DESFECHOS = ['aprovado', 'aprovado', 'recusado', 'aprovado', 'enviado', 'aprovado', 'aprovado', 'cancelado'];
const EM_CURSO = ['rascunho', 'aguardando_aprovacao', 'aprovado', 'enviado'];
const TECNICOS = ['Cícero Batista', 'Tainá Ribeiro'];

const um = (lista: readonly string[], n: number) => lista[n % lista.length];
const id = (n: number) => 1001 + n;
const numero = (n: number) => String(id(n)).padStart(5, '0');
const haDias = (dias: number) => somarDias(diaCivilISO(), -Math.floor(dias));
const instante = (dias: number, n: number) => `${haDias(dias)}T12:${59 - (n % 50)}:00.000Z`;
const valor = (n: number) => 180 + ((n * 7919) % 4800);
const nome = (n: number) => `${um(NOMES, n)} Moreira ${n}`;
const celular = (n: number) => `(31) 98${100 + (n % 900)}-${1000 + n}`;
const ENDERECO = { endereco: 'Rua dos Ipês', bairro: 'Savassi', cidade: 'Belo Horizonte', estado: 'MG' };

/** How long ago an order was due: today, then by turns the two weeks ahead and behind, then ever further back. */
function idadeDaOs(n: number) {
  const dia = Math.floor(n / 5);
  if (dia > 28) return dia - 14;
  return dia % 2 ? -(dia + 1) / 2 : dia / 2;
}

/** One in a hundred was never closed. */
const osAberta = (n: number) => idadeDaOs(n) <= 0 || n % 100 === 99;

function registros(tamanho: Tamanho): Record<keyof Tamanho, (n: number) => Registro> {
  const cliente = (n: number) => {
    const qual = (n * 7) % tamanho.clientes;
    return { cliente_id: id(qual), cliente_nome: nome(qual) };
  };
  const tecnico = (n: number) => ({ tecnico_id: 1 + (n % 2), duracao_prevista_min: 60 });
  return {
    clientes: (n) => ({
      nome: nome(n),
      tipo: n % 4 ? 'pf' : 'pj',
      celular: celular(n),
      email: `cliente${n}@exemplo.com.br`,
      ...ENDERECO,
      numero: `${n}`,
      cep: '30140-060',
      origem: 'indicacao',
      status: 'ativo',
      criado_em: instante(n / 5, n),
      atualizado_em: instante(n / 5, n),
    }),
    catalogo: (n) => ({
      tipo: n % 5 ? 'produto' : 'servico',
      descricao: `Peça ${(n * 7919) % tamanho.catalogo}`,
      codigo: `P-${n}`,
      marca: `Marca ${n % 40}`,
      categoria: um(RAMOS, n),
      unidade: 'un',
      preco: 20 + n,
      custo: 10 + n,
      ativo: 1,
      controla_estoque: 1,
      estoque_atual: n % 30,
      estoque_minimo: 2,
      atualizado_em: instante(n / 5, n),
    }),
    orcamentos: (n) => ({
      numero: `ORC-${numero(n)}`,
      status: um(n < 150 ? EM_CURSO : DESFECHOS, n),
      ...cliente(n),
      referencia: `Proposta ${n}`,
      categoria: um(RAMOS, n),
      tipo_servico: 'instalacao',
      subtotal: 4 * valor(n),
      total: 4 * valor(n),
      desconto: 0,
      validade: haDias(n / 5 - 15),
      validade_dias: 15,
      prazo_execucao: '5 dias úteis',
      meios_pagamento: 'PIX, cartão de crédito, boleto',
      garantia: '12 meses para equipamentos, 90 dias para a instalação',
      data_emissao: haDias(n / 5),
      usuario_criador_id: 2,
      usuario_criador_nome: 'Rafael Nogueira',
      criado_em: instante(n / 5, n),
      atualizado_em: instante(n / 5, n),
    }),
    os: (n) => ({
      numero: `OS-${numero(n)}`,
      titulo: `Serviço ${n}`,
      descricao: 'Levar escada e materiais de fixação.',
      status: osAberta(n) ? 'agendada' : 'concluida',
      tipo: 'instalacao',
      prioridade: 'normal',
      ...cliente(n),
      cliente_telefone: celular(n),
      ...ENDERECO,
      ...tecnico(n),
      tecnico_nome: um(TECNICOS, n),
      valor: valor(n),
      valor_final: valor(n),
      valor_recebido: osAberta(n) || n % 40 === 0 ? 0 : valor(n),
      ...(um(DESFECHOS, n) === 'aprovado' && { id_orcamento: id(n), orcamento_id: id(n) }),
      data_prevista: haDias(idadeDaOs(n)),
      hora_prevista: `1${n % 5}:00`,
      criado_em: instante(n / 5 + 3, n),
      data_conclusao: osAberta(n) ? null : instante(idadeDaOs(n), n),
    }),
    agenda_visitas(n) {
      const os = Math.floor(n / 2);
      const hora = 8 + (n % 10);
      return {
        origem_tipo: 'os',
        origem_id: id(os),
        titulo: `Serviço ${os}`,
        ...cliente(os),
        ...tecnico(os),
        local: 'Rua dos Ipês, 40',
        data: haDias(idadeDaOs(os)),
        dia_inteiro: 0,
        auxiliares_json: '[]',
        janela_inicio: `${hora}:00`.padStart(5, '0'),
        janela_fim: `${hora}:50`.padStart(5, '0'),
        status: osAberta(os) ? 'agendado' : 'concluido',
        criado_em: instante(os / 5 + 3, n),
        resultado_visita_json: osAberta(os) ? null : '{"resultado":"realizado"}',
      };
    },
    recibos(n) {
      const aberto = n < 600 ? n % 4 === 0 : n % 200 === 0;
      return {
        numero: `REC-${numero(n)}`,
        ...cliente(n),
        cliente_telefone: celular(n),
        valor: valor(n),
        cliente_endereco: 'Rua dos Ipês, Savassi, Belo Horizonte, MG',
        id_orcamento: id(Math.floor(n / 4)),
        referencia: `Parcela ${1 + (n % 4)}`,
        forma_pagamento: 'PIX',
        template_pdf: 'formal',
        status_recibo: aberto ? (n < 600 ? 'a_receber' : 'em_atraso') : 'recebido',
        data_emissao: haDias(n / 20),
        data_pagamento: aberto ? null : haDias(n / 20),
        criado_em: instante(n / 20, n),
      };
    },
  };
}

/** Each quote has four lines, and every fifth one two versions. */
function gravarPartesDoOrcamento(gravar: (tabela: string, registro: Registro) => { id: number }, n: number) {
  const orcamento_id = id(n);
  const versoes = (n % 5 ? [] : ['Essencial', 'Completa']).map((nome, ordem) =>
    gravar('orcamento_pacotes', { orcamento_id, nome, ordem, recomendado: ordem }),
  );
  for (let ordem = 0; ordem < 4; ordem++)
    gravar('orcamento_itens', {
      orcamento_id,
      pacote_id: versoes[ordem]?.id ?? null,
      catalogo_id: id(ordem),
      ordem,
      unidade: 'un',
      tipo: ordem % 2 ? 'produto' : 'servico',
      descricao: `Peça ${ordem}`,
      quantidade: 1,
      opcional: 0,
      aceito: 0,
      preco_unit: valor(n),
      desconto: 0,
      total: valor(n),
    });
}

/** Gives the demo company exactly so many main records, in place of its own. */
export const encherEmpresa = (armazem: Armazem, tamanho: Tamanho) =>
  armazem.transacao(() => {
    const gravar = (tabela: string, registro: Registro) => armazem.gravar(EMPRESA_DEMO, tabela, registro);
    for (const [tabela, registro] of Object.entries(registros(tamanho))) {
      for (const daDemo of armazem.listar(EMPRESA_DEMO, tabela)) armazem.excluir(EMPRESA_DEMO, tabela, daDemo.id);
      for (let n = 0; n < tamanho[tabela as keyof Tamanho]; n++) gravar(tabela, { ...registro(n), id: id(n) });
    }
    for (let n = 0; n < tamanho.orcamentos; n++) gravarPartesDoOrcamento(gravar, n);
  });
