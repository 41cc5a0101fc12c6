/** The editor page's main script: it opens the drawing and plugs the page's parts together. */
import { Comodos } from '@/engenharia/geometria/comodos';
import { MotorParedes } from '@/engenharia/geometria/motorParedes';
import { fmt } from '@/ui/textos/formatos';
import { instalarDesenho2D } from './desenho2d';
import { instalarEletrica } from './eletrica';
import { instalarEmissao } from './emissao';
import { instalarEstrutura } from './estrutura/instalar';
import { instalarImportacao } from './importar';
import { instalarIvrena } from './ivrena';
import { instalarBarraRapida } from './moldura/barraRapida';
import { instalarFerramentas } from './moldura/ferramentas';
import { instalarTeclado } from './moldura/teclado';
import { instalarTopo } from './moldura/topo';
import { instalarToqueDuplo } from './moldura/toqueDuplo';
import { carregar, desenho, estaBloqueado } from './nucleo/estado';
import { atender, pagina, publicar } from './nucleo/ponte';
import { instalarSalvamento, setDirty } from './nucleo/salvar';
import { instalarGestos } from './planta/gestos';
import { enviarInstantaneo } from './planta/legendas';
import { cv, fitView, instalarTela } from './planta/tela';
import { draw, paraTela } from './planta/vista';
import { avisar, confirmar } from './ui/avisos';
import { closeSheet } from './ui/folhas';
import { instalarVisao3D } from './visao3d/instalar';
import { instalarVistas } from './vistas/instalar';

carregar(pagina.PARTIDA.desenho, pagina.PARTIDA.bloqueado);

// Each part registers its elements, tools and actions; the frame then shows what is there.
instalarDesenho2D();
instalarEstrutura();
instalarVisao3D();
instalarVistas();
instalarEletrica();
instalarEmissao();
instalarImportacao();
instalarIvrena();

instalarTopo();
instalarFerramentas();
instalarBarraRapida();
instalarTela();
instalarGestos(cv);
instalarTeclado();
instalarToqueDuplo();

instalarSalvamento({
  avisar,
  aoSalvar: enviarInstantaneo,
  aoRecuperar: fitView,
  perguntar({ em, avancou }) {
    const quando = em ? ` em ${fmt.datetime(em)}` : '';
    const aviso = '\n\nAtenção: o projeto foi alterado depois disso. Recuperar troca o desenho atual por essa cópia.';
    const texto = `Este aparelho guardou alterações que não chegaram a ser salvas${quando}.${avancou ? aviso : ''}`;
    return confirmar({ titulo: 'Recuperar o desenho?', texto, sim: 'Recuperar', nao: 'Descartar' });
  },
});

atender({ draw });
publicar({ setDirty, closeSheet, paraTela, MotorParedes, Comodos });
Object.defineProperties(globalThis, { ST: { get: desenho }, BLOQUEADO: { get: estaBloqueado } });
