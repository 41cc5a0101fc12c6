import type { Demo } from '@service/demo/elenco';

const BIBLIOTECA = [
  [
    'geral',
    'Objeto e Escopo',
    'Objeto',
    '{empresa} executará para {cliente} os serviços do orçamento {numero}, emitido em {data_emissao}.',
  ],
  [
    'geral',
    'Pagamento',
    'Preço e validade',
    'O valor de {total} vale até {validade}. Depois disso, os preços podem ser revistos.',
  ],
  [
    'geral',
    'Prazo e Entrega',
    'Prazo de execução',
    'O prazo de execução é {prazo_execucao}, contado da liberação do local.',
  ],
  [
    'geral',
    'Rescisão',
    'Desistência',
    'Em caso de desistência, são devidos os materiais já comprados e os serviços já feitos.',
  ],
  ['geral', 'Disposições Gerais', 'Foro', 'As partes elegem o foro de {cidade_empresa}.'],
  [
    'câmera',
    'Câmeras e alarmes',
    'Imagens e senhas',
    'As gravações e as senhas do sistema ficam sob a guarda de {cliente}.',
  ],
  [
    'solar',
    'Energia solar',
    'Homologação',
    'O prazo da concessionária para a homologação não conta no prazo de execução.',
  ],
] as const;

/** A library of clauses with names to fill in, and two favourite payment conditions. */
export function semearModelos({ gravar }: Demo) {
  for (const [i, [ramo, categoria, titulo, texto]] of BIBLIOTECA.entries())
    gravar('clausulas_biblioteca', { ramo, categoria, titulo, texto, ordem: 10 + i });
  for (const [ordem, titulo] of ['À vista em PIX', '50% de sinal + restante na conclusão'].entries())
    gravar('condicoes_pagamento_favoritas', { titulo, forma_entrada: 'PIX', ordem });
}
