/*
 * Holds the generation rules of the profile: `enquadrar` gives the class of a plant from its AC
 * power, and `checklist` lists the documents of its access request. The class links them, since
 * the stored `enquadramento` decides whether the block diagram is requested.
 */
import { numero, type Valor, vazio } from '@/engenharia/motores/numeros';
import type { Documento, Enquadramento, GeracaoDocumentada, Marcados } from './perfil';

/** Classifies a plant by the total AC power of its inverters. */
export function enquadrar(kW: Valor): Enquadramento {
  // Unreadable or missing power counts as 0 and gets the empty class instead of an error.
  const potencia = numero(kW) ?? 0;
  if (!(potencia > 0)) {
    return { classe: '', texto: 'Enquadramento depende da potência CA dos inversores', foraDoEscopo: false };
  }
  // Both limits are inclusive: 10 kW is "micro10", 10.5 and 75 kW are "micro75", and 75.1 kW is
  // "mini".
  if (potencia <= 10) {
    const texto = 'Microgeração até 10 kW, conexão em baixa tensão (ND 5.30)';
    return { classe: 'micro10', texto, foraDoEscopo: false };
  }
  if (potencia <= 75) {
    const texto =
      'Microgeração acima de 10 kW, conexão em baixa tensão (ND 5.30): pede projeto completo e diagrama de blocos';
    return { classe: 'micro75', texto, foraDoEscopo: false };
  }
  const texto = 'Acima de 75 kW é minigeração, fora do escopo deste módulo: consulte a ND 5.31';
  return { classe: 'mini', texto, foraDoEscopo: true };
}

/** The documents of the access request: generated ones follow the project, the others the user's marks. */
export function checklist(
  solar: GeracaoDocumentada,
  _eletrico: unknown,
  _folha: unknown,
  marcados?: Marcados | null,
): Documento[] {
  // One alert of another level holds back the documents that depend on this; an empty list passes.
  const semAlertaSerio = solar.alertas.every((a) => a.n === 'estimado');
  // Uses `vazio` rather than truthiness, so a coordinate of 0 counts as filled in.
  const localizada = !vazio(solar.dadosUc.e) && !vazio(solar.dadosUc.n);
  const gerado = (id: string, doc: string, ok: boolean): Documento => ({ id, doc, origem: 'gerado', ok });
  // Without marks, or without this id among them, the document is not ready.
  const marcado = (id: string, doc: string, origem: 'usuario' | 'externo'): Documento => ({
    id,
    doc,
    origem,
    ok: marcados?.[id] === true,
  });
  // The block diagram enters only for "micro75"; otherwise an empty spread adds nothing to the
  // list.
  return [
    gerado(
      'dub',
      'Diagrama unifilar com geração, proteção, medição e todos os módulos e inversores',
      semAlertaSerio && solar.ca.length > 0,
    ),
    ...(solar.enquadramento?.classe === 'micro75'
      ? [marcado('blocos', 'Diagrama de blocos e projeto elétrico completo', 'usuario')]
      : []),
    gerado('memorial', 'Memorial descritivo', semAlertaSerio),
    gerado(
      'situacao',
      'Planta de situação com imagem de satélite e coordenadas',
      solar.situacaoImg !== '' && localizada,
    ),
    gerado('arranjo', 'Arranjo com posição de carga e geração', solar.modulosQtd > 0),
    marcado('formulario', 'Formulário de solicitação de acesso da Cemig', 'externo'),
    marcado('art', 'ART ou TRT do projeto, emitida no conselho', 'externo'),
    marcado('inmetro', 'Certificado de conformidade ou registro Inmetro do inversor', 'usuario'),
    marcado('aneel', 'Informações para o registro da central na ANEEL', 'externo'),
    marcado('titular', 'Identificação do titular da unidade consumidora', 'usuario'),
  ];
}
