import type { Armazem } from '@service/base/armazem';
import { mudarSituacao } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { mudarPerfil } from '../membros';
import { retratoDaDemo } from './imagens';

const UM_DIA = 24 * 60;

/** So many minutes ago. */
export const ha = (minutos: number) => new Date(Date.now() - minutos * 60_000).toISOString();

/**
 * The other companies of the network, with the days since each signed up. Their people have no password: nobody signs
 * in as them.
 */
const EMPRESAS = [
  [901, 'Sol de Minas Energia', 'Sete Lagoas', 'MG', 320],
  [902, 'Vigia Segurança', 'Contagem', 'MG', 162],
  [903, 'Polar Climatização', 'Campinas', 'SP', 99],
  [904, 'Fibra Norte', 'Recife', 'PE', 63],
  [905, 'Kuhn Elétrica', 'Joinville', 'SC', 405],
  [906, 'Casa Viva Automação', 'Goiânia', 'GO', 6],
] as const;

export const GENTE = [
  [6, 901, 'Elisa Prates', 'Engenheira eletricista', 'referencia', 'solar', 'Projeto e homologo usinas há nove anos.'],
  [7, 902, 'Davi Queiroz', 'Técnico de CFTV', 'especialista', 'cftv', 'Câmera boa é a que grava quando precisa.'],
  [8, 903, 'Jussara Melo', 'Refrigerista', 'colaborador', 'climatizacao', 'Split, VRF e câmara fria. Vácuo sempre.'],
  [9, 904, 'Wesley Arruda', 'Técnico de fibra', 'especialista', 'redes', 'Fusão, OTDR e rack arrumado.'],
  [10, 905, 'Ivo Kuhn', 'Eletricista', 'moderador', 'eletrica', 'Trinta anos de quadro de comando.'],
  [11, 906, 'Lívia Sampaio', 'Integradora', 'colaborador', 'automacao', 'Casas que funcionam sem internet.'],
  [12, 901, 'Tiago Fontes', 'Instalador solar', 'novato', 'solar', ''],
  [13, 902, 'Nara Bittencourt', 'Técnica de alarmes', 'novato', 'alarme', 'Alarme e cerca na Grande BH.'],
  [14, 903, 'Osmar Teles', 'Mecânico de refrigeração', 'novato', 'refrigeracao', ''],
  [15, 904, 'Keila Ramos', 'Analista de redes', 'colaborador', 'redes', 'Wi-Fi para hotel e escola.'],
  [16, 905, 'Bruno Zanella', 'Eletricista predial', 'novato', 'eletrica', ''],
  [17, 906, 'Caetano Luz', 'Instalador', 'novato', 'acesso', 'Portões, fechaduras e interfones.'],
] as const;

/** Whom each one follows. Marina (1) and 2, 3, 6, 7, 8 follow each other; 9 and 13 wait for her to follow back. */
const SEGUEM: Record<number, number[]> = {
  1: [2, 3, 6, 7, 8, 10],
  2: [1, 3, 6],
  3: [1, 2, 7, 10],
  6: [1, 7, 10, 12],
  7: [1, 3, 6, 9, 13],
  8: [1, 6, 14],
  9: [1, 7, 15],
  10: [6, 16],
  11: [6, 9, 10],
  12: [6, 10],
  13: [1, 7],
  15: [9, 11],
};

export function semearGente(armazem: Armazem) {
  for (const [id, nome, cidade, estado, dias] of EMPRESAS) {
    armazem.gravarAjuste(id, 'empresa', {
      id,
      nome,
      nome_fantasia: nome,
      endereco_cidade: cidade,
      endereco_uf: estado,
    });
    mudarSituacao(armazem, id, { created_at: ha(dias * UM_DIA) });
    GENTE.filter(([, empresa]) => empresa === id).forEach(([usuario, , nome, cargo, selo, area, bio], i) => {
      const criado_em = ha((dias * UM_DIA) / (i + 1));
      const avatar_url = bio ? retratoDaDemo(armazem, usuario) : null;
      const papel = i === 0 ? 'administrador' : 'tecnico';
      armazem.gravar(id, 'usuarios', {
        id: usuario,
        nome,
        cargo,
        papel,
        proprietario: i === 0,
        ativo: true,
        criado_em,
        avatar_url,
      });
      armazem.gravarAjuste(PLATAFORMA, `selo:${usuario}`, selo);
      const capa_cor = ['laranja', 'grafite', 'azul', 'roxo', 'verde'][usuario % 6] ?? 'ciano';
      mudarPerfil(armazem, usuario, { bio, cidade, estado, capa_cor, especialidades: [area], apresentado: true });
    });
  }
  // The fourth of the demo's users has yet to be welcomed.
  for (const usuario of [1, 2, 3])
    mudarPerfil(armazem, usuario, {
      cidade: 'Belo Horizonte',
      estado: 'MG',
      especialidades: ['eletrica', 'cftv', 'solar'],
      apresentado: true,
    });
  for (const [de, seguidos] of Object.entries(SEGUEM))
    for (const para of seguidos)
      armazem.gravar(PLATAFORMA, 'rede_seguidores', { de: Number(de), para, criado_em: ha(9000 - Number(de) * 500) });
}
