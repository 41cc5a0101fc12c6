import { PLATAFORMA } from '@service/base/correio';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { haDias, nomeDaEmpresa, numerosDasEmpresas } from '@service/features/plataforma/cadastros';
import { promover } from './programa';

const MENSALIDADE = 99;

/** Who was referred, the stage, how many months were paid and how many days ago the last one. */
type Indicada = [nome: string, fase: string, meses: number, dias: number, suspeita?: boolean];

const AFILIADOS: [empresa: number, cliques: number, indicadas: Indicada[]][] = [
  [
    EMPRESA_DEMO,
    148,
    [
      ['Casa Viva Automação', 'aguardando_pagamento', 0, 6],
      ['Fibra Norte', 'comissionando', 2, 3],
      ['Vigia Segurança', 'comissionando', 5, 12],
      ['Polar Climatização', 'comissionando', 3, 9],
      ['Portões Andrade', 'cancelada', 0, 95],
      ['Kuhn Elétrica', 'encerrada', 12, 45],
    ],
  ],
  [
    901,
    61,
    [
      ['Luz do Vale Solar', 'comissionando', 2, 15],
      ['Sol de Minas Serviços', 'comissionando', 1, 10, true],
    ],
  ],
];

export function semearAfiliados({ armazem }: Demo) {
  const empresas = numerosDasEmpresas(armazem);
  for (const [empresa, cliques, indicadas] of AFILIADOS) {
    const id_afiliado = promover(armazem, empresa, cliques).id;
    indicadas.forEach(([empresa_nome, fase, meses, dias, suspeita_fraude = false], i) => {
      const { id } = armazem.gravar(PLATAFORMA, 'afiliado_indicacoes', {
        id_afiliado,
        empresa_nome,
        fase,
        suspeita_fraude,
        id_indicada: empresas.find((numero) => nomeDaEmpresa(armazem, numero) === empresa_nome),
        origem: i % 2 ? 'cupom' : 'link',
        data_signup: haDias(dias + meses * 30),
      });
      for (let mes = 1; mes <= meses; mes++) {
        const idade = dias + (meses - mes) * 30;
        armazem.gravar(PLATAFORMA, 'afiliado_comissoes', {
          id_indicacao: id,
          mes_do_ciclo: mes,
          mes_referencia: haDias(idade).slice(0, 7),
          valor_comissao: (MENSALIDADE * (mes <= 3 ? 30 : 10)) / 100,
          status: idade > 30 ? 'paga' : 'pendente',
          disponivel_em: haDias(idade - 7).slice(0, 10),
        });
      }
    });
  }
}
