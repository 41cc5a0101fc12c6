/** What a project hands out: its PDF, its memorials, its files and its technical versions. */
import { MemorialEletrico } from '@/engenharia/documentos/memorialEletrico';
import { PranchasTecnicas } from '@/engenharia/documentos/pranchasTecnicas';
import { publicar } from '../nucleo/ponte';
import { registrarAcao } from '../paineis/mais';
import { ICONES } from '../ui/icones';
import { abrirDadosFolha } from './carimbo';
import { exportarMateriais, exportarMemoriais, exportarPlanta } from './exportar';
import { memoriais } from './memoriais';
import { exportarPdf, pedirPdf } from './pdf';
import { abrirVersoes } from './versoes';

/**
 * Connects the project's outputs to the rest of the editor in a single call. It first publishes
 * the PDF request, the title block sheet and the two document builders through the bridge, then
 * registers the menu actions under the headings "Projeto" and "Exportar". The actions hold no
 * logic of their own: they open a sheet or start an export, and an empty floor or list is answered
 * there.
 */
export function instalarEmissao() {
  publicar({ pedirPdf, abrirDadosFolha, PranchasTecnicas, MemorialEletrico });
  const [projeto, exportar] = [{ secao: 'Projeto' }, { secao: 'Exportar' }] as const;
  registrarAcao(
    {
      ...projeto,
      texto: 'Memoriais',
      nota: 'Textos do projeto e o que falta para emitir',
      icone: ICONES.lapis,
      fazer: memoriais.abrir,
    },
    { ...projeto, texto: 'Versões técnicas', nota: 'Precisa de internet', icone: ICONES.cadeado, fazer: abrirVersoes },
    {
      ...exportar,
      texto: 'Exportar PDF',
      nota: 'Relatório colorido ou folhas técnicas',
      icone: ICONES.ficha,
      fazer: exportarPdf.abrir,
    },
    {
      ...exportar,
      texto: 'Planta em DXF',
      nota: 'Este andar, em milímetros, para CAD',
      icone: ICONES.planta,
      // The format is bound here because one function serves both drawing actions. The floor is
      // looked up on the click, so it is the one current at that moment.
      fazer: () => exportarPlanta('dxf'),
    },
    {
      ...exportar,
      texto: 'Planta em SVG',
      nota: 'Este andar, em 1:50',
      icone: ICONES.vistas,
      fazer: () => exportarPlanta('svg'),
    },
    { ...exportar, texto: 'Materiais em planilha (CSV)', icone: ICONES.lista, fazer: exportarMateriais },
    { ...exportar, texto: 'Memoriais em texto', icone: ICONES.texto, fazer: exportarMemoriais },
  );
}
