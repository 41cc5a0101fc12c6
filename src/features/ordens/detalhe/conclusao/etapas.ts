import type { EtapaDoServico } from '@/features/ordens/servico';
import type { Ordem, Tarefa } from '@/negocio/ordens/registros';
import { obrigatoriasAbertas } from '@/negocio/ordens/regras';
import { juntar, plural } from '@/ui/textos/formatos';

export type Etapa = {
  chave: string;
  titulo: string;
  detalhe: string;
  feito: boolean;
  obrigatorio?: boolean;
  acao?: string | null;
};

type Registrado = {
  os: Pick<Ordem, 'assinado_em' | 'assinado_por'>;
  tarefas: readonly Pick<Tarefa, 'concluido' | 'obrigatorio'>[];
  fotos: readonly unknown[];
  equipamentos: readonly unknown[];
};

function doChecklist({ tarefas }: Registrado): Etapa {
  const feitas = tarefas.filter(({ concluido }) => concluido).length;
  const faltam = obrigatoriasAbertas(tarefas).length;
  const resto =
    faltam > 0
      ? `; ${plural(faltam, 'obrigatória')} antes de concluir`
      : feitas < tarefas.length
        ? ', pode finalizar assim'
        : '';
  const detalhe = tarefas.length > 0 ? `${feitas} de ${tarefas.length} feitas${resto}` : 'Sem tarefas';
  return {
    chave: 'check',
    titulo: 'Checklist',
    detalhe,
    feito: feitas > 0 && feitas === tarefas.length,
    // The visit cannot be closed as done without them, with or without signal.
    obrigatorio: faltam > 0,
    acao: 'Abrir',
  };
}

type PassoDaqui = {
  chave: string;
  titulo: string;
  /** What is on record; false where nothing is. */
  registro: string | false;
  falta: string;
  acao: string;
};

const etapa = ({ chave, titulo, registro, falta, acao }: PassoDaqui): Etapa => ({
  chave,
  titulo,
  feito: Boolean(registro),
  detalhe: registro || falta,
  acao: registro ? 'Ver' : acao,
});

/** The steps whose end this phone knows as well as the service does, and earlier. */
const NOMES_DAQUI = new Map([
  ['equipamentos', 'equip'],
  ['assinatura', 'assin'],
  ...['check', 'equip', 'assin'].map((chave) => [chave, chave] as const),
]);

/** The steps of the delivery: the service's where it has answered, else what this phone can tell. */
export function etapasDaEntrega(registrado: Registrado, doServico?: readonly EtapaDoServico[]): Etapa[] {
  const { os, fotos, equipamentos } = registrado;
  const equip = etapa({
    chave: 'equip',
    titulo: 'Equipamentos instalados',
    registro: equipamentos.length > 0 && plural(equipamentos.length, 'registrado'),
    falta: 'Série, local e foto de cada um',
    acao: 'Registrar',
  });
  const daqui = [
    doChecklist(registrado),
    etapa({
      chave: 'fotos',
      titulo: 'Fotos do serviço pronto',
      registro: fotos.length > 0 && plural(fotos.length, 'foto'),
      falta: 'Nenhuma foto ainda',
      acao: 'Tirar',
    }),
    equip,
    etapa({
      chave: 'assin',
      titulo: 'Assinatura do cliente',
      registro: Boolean(os.assinado_em) && juntar(['Coletada', os.assinado_por], ', '),
      falta: 'Ainda não coletada',
      acao: 'Coletar',
    }),
  ];
  if (!doServico) return daqui;
  const etapas: Etapa[] = doServico.map(({ detalhe, porque, feito, ...resto }) => {
    const feita = feito ? undefined : daqui.find((e) => e.feito && e.chave === NOMES_DAQUI.get(resto.chave));
    if (feita) return { ...resto, feito: true, detalhe: feita.detalhe, acao: feita.acao };
    return { ...resto, feito: Boolean(feito), detalhe: detalhe || (feito ? 'Feito' : (porque ?? '')) };
  });
  if (etapas.some(({ chave }) => chave === 'equip' || chave === 'equipamentos')) return etapas;
  const assinatura = etapas.findIndex(({ chave }) => chave === 'assin');
  etapas.splice(assinatura < 0 ? etapas.length : assinatura, 0, equip);
  return etapas;
}

/** What the open steps mean for the delivery. */
export function resumoDaEntrega(etapas: readonly Etapa[], entregue: boolean): { texto: string; cor: string } {
  const abertas = etapas.filter(({ feito }) => !feito);
  if (entregue)
    return {
      cor: 'secundario',
      texto: abertas.length > 0 ? `${plural(abertas.length, 'passo')} sem registro` : 'Todos os passos registrados',
    };
  const obrigatorias = abertas.filter(({ obrigatorio }) => obrigatorio).length;
  const outras = abertas.length - obrigatorias;
  if (obrigatorias === 0) {
    const recomendacoes = `Pronto para entregar. ${plural(outras, 'recomendação', 'recomendações')} em aberto, que não impedem.`;
    return { cor: 'sucesso', texto: outras > 0 ? recomendacoes : 'Tudo pronto para entregar' };
  }
  const quais = outras === 1 ? 'A outra que falta é recomendação' : `As outras ${outras} que faltam são recomendação`;
  return {
    cor: 'aviso',
    texto: `Falta ${plural(obrigatorias, 'obrigatória')}.${outras > 0 ? ` ${quais}: não impedem encerrar.` : ''}`,
  };
}
