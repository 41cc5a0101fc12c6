import type { Armazem } from '@service/base/armazem';
import { conversaEntre, guardarMensagem } from '../chat';
import { ha } from './gente';
import { type Cena, imagemDaDemo } from './imagens';

/** Author, minutes ago, and a text or a picture; a text may answer the message before it. */
type Fala = [autor: number, minutos: number, conteudo: string | { foto: Cena }, responde?: true];

/** Marina's conversations, with how many of the last messages she has not read. */
const CONVERSAS: [com: number, naoLidas: number, falas: Fala[]][] = [
  [
    8,
    0,
    [
      [1, 13_000, 'Jussara, você atende BH? Um cliente meu quer trocar três splits.'],
      [8, 12_950, 'Só Campinas e região, mas te indico um colega de confiança.'],
    ],
  ],
  [
    7,
    0,
    [
      [7, 1560, 'Marina, tenho um condomínio em Contagem com 32 câmeras. Topa dividir a obra?'],
      [1, 1540, 'Topo! Ficamos com a infraestrutura e a elétrica.', true],
      [7, 1530, 'Fechado. Marco a visita para a semana que vem.'],
    ],
  ],
  [
    6,
    2,
    [
      [1, 190, 'Elisa, a concessionária pediu o diagrama unifilar de novo. Já aconteceu com você?'],
      [6, 182, 'Várias vezes. Quase sempre falta a corrente do disjuntor de entrada.'],
      [1, 178, 'Era isso mesmo, obrigada!', true],
      [6, 26, { foto: 'solar' }],
      [6, 25, 'Entregamos essa hoje: 12 kWp em Sete Lagoas.'],
    ],
  ],
];

export function semearConversas(armazem: Armazem) {
  for (const [com, naoLidas, falas] of CONVERSAS) {
    const conversa_id = conversaEntre(armazem, 1, com);
    let anterior: number | null = null;
    for (const [i, [autor_id, minutos, conteudo, responde]] of falas.entries())
      anterior = guardarMensagem(armazem, {
        conversa_id,
        autor_id,
        criado_em: ha(minutos),
        lida: i < falas.length - naoLidas,
        ...(typeof conteudo === 'string'
          ? { corpo: conteudo }
          : { tipo: 'imagem', anexo_url: imagemDaDemo(armazem, conteudo.foto) }),
        resposta_id: responde ? anterior : null,
      }).id;
  }
}
