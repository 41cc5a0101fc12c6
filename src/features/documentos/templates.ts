export const TEMPLATES_DOCUMENTO = [
  {
    key: 'classic',
    nome: 'Clássico',
    descricao: 'Formal e completo. Ideal para a maioria dos clientes.',
    icone: 'file-document-outline',
    cor: '#94a3b8',
  },
  {
    key: 'moderno',
    nome: 'Moderno',
    descricao: 'Visual arrojado com header escuro e design diferenciado.',
    icone: 'palette-outline',
    cor: '#00B7C2',
  },
  {
    key: 'clean',
    nome: 'Clean',
    descricao: 'Minimalista e corporativo, perfeito para grandes empresas.',
    icone: 'domain',
    cor: '#334155',
  },
  {
    key: 'compact',
    nome: 'Compacto',
    descricao: 'Menor e direto. Ideal para enviar pelo WhatsApp.',
    icone: 'cellphone',
    cor: '#16a34a',
  },
  {
    key: 'catalogo',
    nome: 'Catálogo',
    descricao: 'Destaca fotos e produtos. Ótimo para apresentações visuais.',
    icone: 'image-outline',
    cor: '#0b6b7a',
  },
  {
    key: 'elite',
    nome: 'Elite',
    descricao: 'Futurista e sofisticado. Design único para impressionar.',
    icone: 'lightning-bolt',
    cor: '#eab308',
  },
] as const;

export type Template = (typeof TEMPLATES_DOCUMENTO)[number]['key'];

/** A key that this app does not know is drawn as the classic template. */
export const comoTemplate = (chave: string | null | undefined): Template =>
  TEMPLATES_DOCUMENTO.find(({ key }) => key === chave)?.key ?? 'classic';

/** The layouts of a quote's online page. */
export const LAYOUTS_LINK = [
  {
    key: 'cartoes',
    nome: 'Cartões',
    descricao: 'Cada seção em um cartão. Para o cliente percorrer uma proposta longa.',
    icone: 'card-outline',
    cor: '#00B7C2',
  },
  {
    key: 'blocos',
    nome: 'Blocos',
    descricao: 'Faixas retas separadas por réguas. Cara de documento técnico.',
    icone: 'view-agenda-outline',
    cor: '#334155',
  },
  {
    key: 'editorial',
    nome: 'Editorial',
    descricao: 'Sem molduras, texto grande e muito espaço. Para ticket alto.',
    icone: 'format-text',
    cor: '#b45309',
  },
] as const;

const CLAREADAS: Record<string, string> = { '#334155': '#cbd5e1', '#0b6b7a': '#5cc8d4' };

/** The shade in which a chip can be seen on the dark bar. */
export const corNaBarra = (cor: string) => CLAREADAS[cor] ?? cor;
