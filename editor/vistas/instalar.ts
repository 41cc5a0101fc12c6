/** Technical views: plans, sections and elevations, each for a sheet of its own. */
import { DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import { registrarPaginas } from '../emissao/paginas';
import { registrarFerramenta } from '../ferramentas/ferramenta';
import { publicar } from '../nucleo/ponte';
import { registrarAcao } from '../paineis/mais';
import { registrarPintor } from '../planta/pintura';
import { ICONES } from '../ui/icones';
import { CORTE, MARCAS_DOS_CORTES, VISTA } from './ferramentas';
import { paginasDasVistas } from './paginas';
import { abrirVistas } from './painel';

export function instalarVistas() {
  const nome = 'Vistas e folhas';
  const icone = ICONES.vistas;
  const abrir = () => abrirVistas();
  registrarFerramenta(CORTE, VISTA, { id: 'vistas', nome, icone, grupo: 'vistas', soLeitura: true, acionar: abrir });
  registrarAcao({ secao: 'Projeto', texto: nome, nota: 'Cortes, fachadas e plantas em escala', icone, fazer: abrir });
  registrarPintor(MARCAS_DOS_CORTES);
  registrarPaginas(paginasDasVistas);
  publicar({ DocumentacaoH });
}
