import type { Registro } from '@service/base/armazem';
import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { novaChavePublica } from './paginas';

const trechoDe = (os: Registro) => ({
  os_id: os.id,
  tecnico_nome: os.tecnico_nome,
  id_tecnico: os.tecnico_id,
  origem: 'app',
});

/** Work that takes more than a day. On the first of these orders somebody is at it now. */
function semearEmAndamento({ ordens, gravar }: Demo) {
  for (const [i, os] of ordens.filter(({ status }) => status === 'em_andamento').entries()) {
    const trabalho = { ...trechoDe(os), tipo: 'trabalho' };
    gravar('os_apontamentos', {
      ...trabalho,
      inicio: momento(-1, '17:00'),
      fim: momento(-1, '19:30'),
      horas_calc: 2.5,
    });
    if (i === 0) gravar('os_apontamentos', { ...trabalho, inicio: new Date(Date.now() - 40 * 60_000).toISOString() });
  }
}

/** The concluded orders get what a day's work leaves behind: hours, a serial number, a payment and a rating. */
function semearConcluidas({ armazem, gravar }: Demo) {
  const concluidas = armazem.listar(EMPRESA_DEMO, 'os').filter(({ status }) => status === 'concluida');
  for (const [i, os] of concluidas.entries()) {
    const conclusao = Date.parse(String(os.data_conclusao));
    const antes = (minutos: number) => new Date(conclusao - minutos * 60_000).toISOString();
    const trecho = trechoDe(os);
    gravar('os_apontamentos', {
      ...trecho,
      tipo: 'deslocamento',
      inicio: antes(130),
      fim: antes(100),
      horas_calc: 0.5,
      distancia_m: 8400 + 2100 * (i % 5),
    });
    gravar('os_apontamentos', { ...trecho, tipo: 'trabalho', inicio: antes(95), fim: antes(5), horas_calc: 1.5 });
    if (String(os.titulo).startsWith('Câmeras'))
      gravar('os_equipamentos', {
        os_id: os.id,
        tipo: 'camera',
        marca: 'Vigilux',
        modelo: 'VX-220 Dome',
        numero_serie: `VX22${4810 + i}`,
        garantia_meses: 12,
        local_instalacao: 'Entrada principal',
      });
    const avaliada = { avaliacao_nota: 5, avaliacao_comentario: 'Chegaram no horário e deixaram tudo limpo.' };
    const paga = { valor_recebido: os.valor_final, forma_pagamento: 'pix', atualizado_em: antes(-3) };
    gravar('os', { ...os, avaliacao_hash: novaChavePublica(), ...(i % 5 === 0 && { ...avaliada, ...paga }) });
  }
}

export function semearOrdens(demo: Demo) {
  semearEmAndamento(demo);
  semearConcluidas(demo);
}
