import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { positivo, vazio } from '@/engenharia/motores/numeros';
import { fasesPedidas, type No, somaGrupos } from './arvore';
import { CAT_DEMANDA, CATEGORIAS } from './demanda';
import type { Instalacao } from './instalacao';
import { fdValido } from './pontos';
import type { QuadroGeral, QuadroResultado } from './resultado';

function motoresAcimaDoLimite(nos: readonly No[], { perfil, entradaPerfil }: Instalacao): Alerta[] {
  if (!entradaPerfil || entradaPerfil.fora) return [];
  const { tipo } = entradaPerfil;
  const limite = perfil?.limiteMotorDireto?.(tipo);
  if (!limite) return [];
  return (somaGrupos(nos).d?.itens ?? [])
    .filter(({ cv }) => cv !== null && cv > limite)
    .map(({ cv }) =>
      alerta(
        'revisar',
        `Motor de ${cv} CV acima do limite de ${limite} CV em partida direta para o fornecimento ${tipo} (ND 5.1 Tabela 6): confira o dispositivo de partida`,
      ),
    );
}

/** Alerts of the installation as a whole. */
export function alertasGerais(
  nos: readonly No[],
  geral: QuadroGeral | null,
  semCircuito: { n: number; P: number },
  comSolar: boolean,
  inst: Instalacao,
): Alerta[] {
  const { CE, perfil, entradaPerfil, proposta } = inst;
  const alertas = CE.erros.map((t) => alerta('invalido', t));
  const avisar = (n: Alerta['n'], t: string) => alertas.push(alerta(n, t));
  for (const cat of CATEGORIAS) {
    const fator = CE[`fd_${cat}`];
    if (!vazio(fator) && !fdValido(fator)) {
      avisar('invalido', `Fator de demanda de ${CAT_DEMANDA[cat]} inválido: ignorado, vale o automático`);
    }
  }
  if (CE.redePresumida) {
    avisar('estimado', `Tensão da rede presumida em ${CE.fn}/${CE.ff} V: confirme a tensão da distribuidora`);
  }
  if (semCircuito.n > 0) {
    const W = Math.round(semCircuito.P);
    avisar('pendente', `${semCircuito.n} ponto(s) sem circuito ficaram fora da conta (${W} W)`);
  }
  if (!perfil && geral?.entrada.semDim && geral.demanda > 0) {
    avisar('invalido', 'Entrada não dimensionável: carga acima das tabelas');
  }
  const temLinhas = nos.some((no) => no.quadro.linhas.length > 0);
  if (entradaPerfil && temLinhas) alertas.push(...entradaPerfil.avisos);
  if (!temLinhas && !comSolar) avisar('pendente', 'Nenhum circuito com carga para calcular');
  const pedidas = fasesPedidas(nos);
  if (proposta && proposta < pedidas) {
    avisar('invalido', `A alimentação proposta de ${proposta} fase(s) não atende circuito que pede ${pedidas} fases`);
  }
  alertas.push(...motoresAcimaDoLimite(nos, inst));
  return alertas;
}

/** Data that the professional still has to supply or confirm. It changes no grade. */
export function dadosPendentes(quadros: readonly QuadroResultado[], { CE, perfil }: Instalacao): string[] {
  const textos: string[] = [];
  if (!perfil) textos.push('Distribuidora não escolhida');
  if (!CE.aterramento) textos.push('Tipo de aterramento não informado');
  if (positivo(CE.iccOrigem) === null) {
    textos.push('Corrente de curto na origem não informada: curto presumido não calculado');
  }
  for (const { e, nome, linhas } of quadros) {
    if (e.dr === false && linhas.length > 0) {
      textos.push(`${nome} sem DR: confira os circuitos que exigem DR de 30 mA`);
    }
  }
  const presumidas = quadros.flatMap((q) => q.linhas).filter((l) => l.curvaPresumida).length;
  if (presumidas > 0) textos.push(`${presumidas} circuito(s) com curva C presumida`);
  if (quadros.some(({ prot }) => prot.dps && !prot.dps.informado)) {
    textos.push('Classe, tensão e corrente do DPS a conferir');
  }
  textos.push(
    'Verificação térmica do condutor em curto-circuito não calculada: depende do tempo de atuação do dispositivo',
  );
  return textos;
}
