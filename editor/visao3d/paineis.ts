/** The sheets of the 3D view: the sun and the floors. */
import { posicaoSol } from '@/engenharia/geometria/sol';
import { curto } from '../modelo/medidas';
import { numaVolta } from '../modelo/plano';
import { andarAtual, desenho, irParaAndar } from '../nucleo/estado';
import { botao, campoLista, campoMarcar, campoNumero, ladoALado } from '../ui/campos';
import { campoDe, h } from '../ui/dom';
import type { Sessao } from './sessao';

const MESES = 'jan. fev. mar. abr. mai. jun. jul. ago. set. out. nov. dez.'
  .split(' ')
  .map((nome, i) => [i + 1, nome] as const);
const livre = { livre: true };

export function painelDoSol(sessao: Sessao) {
  const { sol, latitude, mes, hora } = sessao.visao;
  const { altitude } = posicaoSol(latitude, mes, hora);
  const relogio = `${Math.floor(hora)}h${String((hora % 1) * 60).padStart(2, '0')}`;
  const oninput = (e: Event) => sessao.mudar({ sol: true, hora: Number(campoDe(e).value) }, 'hora');
  return [
    h(
      'label.campo',
      null,
      h('span', null, `Hora solar: ${relogio} · ${altitude > 0 ? `sol a ${curto(altitude, 0)}°` : 'noite'}`),
      h('input', { type: 'range', min: 5, max: 19, step: 0.25, value: hora, 'aria-label': 'Hora solar', oninput }),
    ),
    ladoALado(
      campoLista('Mês', mes, MESES, (novo) => sessao.mudar({ sol: true, mes: novo }), livre),
      campoNumero('Latitude (°)', latitude, (nova) => sessao.mudar({ sol: true, latitude: nova }), {
        ...livre,
        min: -90,
        max: 90,
      }),
      campoNumero('Norte (°)', desenho().norte ?? 0, (norte) => (desenho().norte = numaVolta(norte)), { max: 360 }),
    ),
    campoMarcar('Iluminar com o sol desta hora', sol, (sim) => sessao.mudar({ sol: sim }), livre),
  ];
}

export function painelDosAndares(sessao: Sessao) {
  const { andaresOcultos } = sessao.visao;
  const { andares } = desenho();
  const linhas = andares.map(({ uid, nome }, i) => {
    const outros = andaresOcultos.filter((oculto) => oculto !== uid);
    const mostrar = (sim: boolean) => sessao.mudar({ andaresOcultos: sim ? outros : [...outros, uid] });
    const entrar = () => {
      irParaAndar(uid);
      sessao.mudar({ andaresOcultos: andares.slice(i + 1).map((acima) => acima.uid), telhado: false });
    };
    const explicacao = uid === andarAtual().uid ? 'O passeio começa aqui' : undefined;
    return h(
      'div.sb',
      null,
      h('b', null, campoMarcar(nome, !andaresOcultos.includes(uid), mostrar, { ...livre, explicacao })),
      h('button', { 'aria-label': `Ver ${nome} por dentro`, onclick: entrar }, 'Ver por dentro'),
    );
  });
  return [linhas.reverse(), botao('Mostrar tudo', () => sessao.mudar({ andaresOcultos: [], telhado: true }))];
}
