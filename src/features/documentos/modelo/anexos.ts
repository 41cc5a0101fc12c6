import { ehArquivoLocal } from '@/core/arquivoLocal';
import { doisDigitos } from '@/core/numeros';
import { html, type Parte } from '@/ui/documentos/documento';
import { corSegura, imagem } from '@/ui/documentos/seguro';
import { juntar } from '@/ui/textos/formatos';
import type { Layout } from '../layout/layout';
import type { Template } from '../templates';
import { PICOTE } from './abertura';
import { secao } from './condicoes';
import { div, fmtDate, juntos, titulo } from './textos';
import type { Cabo, Equipamento, Foto, Orcamento } from './tipos';

/** Cells in rows of so many; a short last row is filled with empty ones. */
export function emFileiras(celulas: readonly Parte[], porFileira: number) {
  const fileira = (_: unknown, n: number) =>
    div('fileira', ...Array.from({ length: porFileira }, (_, i) => html`<div>${celulas[n * porFileira + i]}</div>`));
  return juntos(Array.from({ length: Math.ceil(celulas.length / porFileira) }, fileira));
}

function celulaDaFoto(template: Template, { uri, uri_local, titulo: nome, descricao, data_foto }: Foto, i: number) {
  const foto = imagem(!uri?.startsWith('data:') && ehArquivoLocal(uri_local) ? uri_local : uri);
  if (!foto) return '';
  const data = fmtDate(data_foto).replace('—', '');
  if (template === 'elite')
    return div(
      'foto',
      div('legenda elite-label', juntar([doisDigitos(i + 1), nome], ' / ')),
      foto,
      div('legenda fino', descricao),
    );
  if (template === 'moderno') return div('foto', foto, div('legenda', juntar([nome, data])));
  if (template === 'clean') return div('foto', foto, div('legenda', nome));
  return div(
    'foto',
    foto,
    div('legenda', div('strong', nome), template !== 'catalogo' && div('fino', data), div('fino', descricao)),
  );
}

export function blockFotos(template: Template, fotos: readonly Foto[], layout?: Layout) {
  if (fotos.length === 0) return '';
  const grade = emFileiras(
    fotos.map((foto, i) => celulaDaFoto(template, foto, i)),
    template === 'catalogo' || template === 'compact' ? 2 : 3,
  );
  return secao(
    template,
    'fotos',
    layout,
    titulo(template === 'moderno' || template === 'catalogo' ? 'Galeria de Fotos' : 'Fotos'),
    div('grade', grade),
  );
}

export function blockProjeto2d(
  template: Template,
  nome: string | null | undefined,
  desenho: string | null | undefined,
  legendaEquip: readonly Equipamento[] = [],
  legendaCabos: readonly Cabo[] = [],
) {
  const planta = imagem(desenho, html`class="planta" alt="Projeto"`);
  if (!planta) return '';
  const equipamentos = legendaEquip.map(({ nums, icone, nome }) =>
    div('simbolo', div('selo', [nums].flat().join(', ')), imagem(icone), div('strong', nome)),
  );
  const cabos = legendaCabos.map(({ cor, dash, nome }) => {
    const tracejado = Array.isArray(dash) && dash.length > 0 && html` stroke-dasharray="${dash.map(Number).join(',')}"`;
    return div(
      'simbolo',
      html`<svg width="22" height="10"><line x1="1" y1="5" x2="21" y2="5" stroke="${corSegura(cor, '#64748b')}" stroke-width="3"${tracejado}/></svg>`,
      nome,
    );
  });
  const legenda = juntos(
    emFileiras(equipamentos, 2),
    div('rotulo cabos', equipamentos.length > 0 && cabos.length > 0 && 'Cabos'),
    emFileiras(cabos, 2),
  );
  return div(
    'secao projeto',
    titulo(`Projeto — ${nome ?? ''}`),
    planta,
    legenda && div(template === 'elite' ? 'elite-card' : 'caixa', div('rotulo', 'Legenda Técnica'), legenda),
  );
}

const CODIGOS = new Map(
  ['Bom', 'Regular', 'Ruim', 'Corretiva', 'Preventiva', 'Normal', 'Alta', 'Urgente'].map((nome) => [
    nome.toLowerCase(),
    nome,
  ]),
);
const porNome = (codigo: string | null | undefined) => CODIGOS.get(codigo ?? '') ?? codigo;

export function blockManutencao(template: Template, o: Orcamento) {
  const [estado, tipo, urgencia] = [o.manut_equip_estado, o.manut_tipo, o.manut_urgencia].map(porNome);
  const ficha = (rotulo: string, campos: Record<string, string | null | undefined>, mais: Parte = '') => {
    const linhas = Object.entries(campos).map(
      ([nome, valor]) => valor && div('campo', div('rotulo', nome), div('strong', valor)),
    );
    const corpo = juntos(div('campos', ...linhas), mais);
    return corpo && div('parte', div('subtitulo', rotulo), corpo);
  };
  // Line by line: a long report goes on on the next sheet.
  const relato = (classe: string, rotulo: string, valor: string | null | undefined) =>
    div(
      `parte ${classe}`,
      valor && [
        div('subtitulo', rotulo),
        div('caixa', ...valor.split('\n').map((linha) => div('', linha || html`<br>`))),
      ],
    );
  const partes = juntos(
    ficha('Identificação do Equipamento', {
      Equipamento: o.manut_equip_tipo,
      Marca: o.manut_equip_marca,
      Modelo: o.manut_equip_modelo,
      'Nº de Série': o.manut_equip_serie,
      Conservação: estado,
    }),
    ficha('Atendimento', { Tipo: tipo, Urgência: urgencia }, relato('', 'Defeito Relatado', o.manut_defeito)),
    relato('laudo', 'Laudo Técnico', o.manut_laudo),
    relato('relatorio', 'Relatório do Serviço', o.manut_relatorio),
  );
  if (!partes) return '';
  if (template !== 'compact') return div('destacado manutencao', div('chamada', 'Dados da Manutenção'), partes);

  const equipamento = juntar([juntar([o.manut_equip_tipo, o.manut_equip_marca], ' / '), o.manut_equip_modelo], ' — ');
  const linha = (rotulo: string, valor: string | null | undefined) => div('pre', valor && rotulo + valor);
  return div(
    '',
    div('chamada', '── Manutenção ──'),
    div('', equipamento && html`Equip.: <b>${equipamento}</b>`),
    div('', estado && html`Estado: <b>${estado}</b>`),
    div('', juntar([tipo, urgencia && `Urgência: ${urgencia}`])),
    linha('Defeito: ', o.manut_defeito),
    linha('Laudo: ', o.manut_laudo),
    linha('Serviço: ', o.manut_relatorio),
    PICOTE,
  );
}
