/*
 * Answers who is in the network and how two people stand to each other, and keeps each person's
 * profile and each company's page. Profiles, follows and blocks are stored under PLATAFORMA, while
 * a page is stored under its own company. Member lookups run through procurar, which leaves out
 * inactive users, so whatever builds on membro or membros skips them too. Profiles and pages are
 * saved whole: stored values are laid over the defaults, then the changes over both.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import { lerEmpresa } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico } from '@service/base/http';
import { notificar } from '@service/features/notificacoes/rotas';
import type { Relacao } from '@/features/rede/pessoas/pessoas';
import { juntar } from '@/ui/textos/formatos';

/** Every active user of every company is a member of the network. A signed-in `Conta` is one. */
export type Membro = { id: number; empresa: number; usuario: Registro };

/** The trades that people and companies name as theirs. */
export const AREAS = [
  ['eletrica', 'Elétrica'],
  ['cftv', 'CFTV'],
  ['solar', 'Energia solar'],
  ['climatizacao', 'Ar-condicionado'],
  ['redes', 'Redes e fibra'],
  ['alarme', 'Alarmes'],
  ['automacao', 'Automação'],
  ['acesso', 'Controle de acesso'],
  ['hidraulica', 'Hidráulica'],
  ['refrigeracao', 'Refrigeração'],
].map(([id = '', rotulo = '']) => ({ id, rotulo }));

/**
 * Follows the order of AREAS, not that of ids, and drops unknown ids: ['solar', 'eletrica'] gives
 * Elétrica, then Energia solar.
 */
export const nomesDasAreas = (ids: readonly string[]) =>
  AREAS.filter(({ id }) => ids.includes(id)).map(({ rotulo }) => rotulo);

/**
 * Defaults for fields that were never saved, so a field added here also shows up in older
 * profiles. The copy made in lerPerfil is shallow: these arrays and avisos are shared by everyone
 * who still has the defaults and must not be changed in place.
 */
const PERFIL_NOVO = {
  bio: '',
  cidade: '',
  estado: '',
  capa_cor: 'ciano',
  capa_url: null as string | null,
  perfil_publico: true,
  telefone_publico: false,
  apresentado: false,
  especialidades: [] as string[],
  links: [] as { tipo: string; url: string }[],
  avisos: {} as Record<string, boolean>,
};
export type Perfil = typeof PERFIL_NOVO;

/**
 * Unlike a person's profile, a company's page starts private. lerPagina replaces the empty slug
 * with one made from the company's number, such as empresa-901.
 */
const PAGINA_NOVA = {
  slug: '',
  perfil_publico: false,
  tipo_conta: 'empresa',
  bio: '',
  capa_cor: 'ciano',
  capa_url: null as string | null,
  whatsapp: '',
  email_contato: '',
  site_origem: 'nenhum',
  site_url: '',
  area_atendimento: '',
  horario_atendimento: '',
  especialidades: [] as string[],
  avaliacoes: [] as { nome: string; nota: number; comentario: string }[],
};
export type Pagina = typeof PAGINA_NOVA;

export const lerPerfil = (armazem: Armazem, id: number): Perfil => ({
  ...PERFIL_NOVO,
  ...armazem.lembrar<Perfil>(PLATAFORMA, `perfil:${id}`),
});
/**
 * Merges one level deep only, so a change to avisos or links must bring the complete new value.
 */
export const mudarPerfil = (armazem: Armazem, id: number, mudancas: Partial<Perfil>) =>
  armazem.anotar(PLATAFORMA, `perfil:${id}`, { ...lerPerfil(armazem, id), ...mudancas });

/** A company's page in the network. */
export const lerPagina = (armazem: Armazem, empresa: number): Pagina => ({
  ...PAGINA_NOVA,
  slug: `empresa-${empresa}`,
  ...armazem.lembrar<Pagina>(empresa, 'pagina_da_rede'),
});
export const mudarPagina = (armazem: Armazem, empresa: number, mudancas: Partial<Pagina>) =>
  armazem.anotar(empresa, 'pagina_da_rede', { ...lerPagina(armazem, empresa), ...mudancas });

/**
 * A null id means everyone. The query finds ids across all companies, and each user is then read
 * through the store under their own company. Results come in id order.
 */
function procurar(armazem: Armazem, id: number | null): Membro[] {
  const linhas = armazem.db.prepare<[{ id: number | null }], { id: number; empresa: number }>(
    "SELECT id, empresa FROM registros WHERE tabela = 'usuarios' AND (@id IS NULL OR id = @id) ORDER BY id",
  );
  return linhas.all({ id }).flatMap((linha) => {
    const usuario = armazem.ler(linha.empresa, 'usuarios', linha.id);
    return usuario?.ativo ? [{ ...linha, usuario }] : [];
  });
}
export const membros = (armazem: Armazem) => procurar(armazem, null);
/**
 * An id that is not a number becomes 0 and not null, since null would ask procurar for everyone
 * and [0] would then hand back the first member.
 */
export const membro = (armazem: Armazem, id: unknown): Membro | undefined => procurar(armazem, Number(id) || 0)[0];

/** The network's rows belong to no company. These are those of a table that hold the given values. */
export const linhas = (armazem: Armazem, tabela: string, valores: Record<string, unknown> = {}) =>
  armazem
    .listar(PLATAFORMA, tabela)
    .filter((linha) => Object.entries(valores).every(([campo, valor]) => linha[campo] === valor));

export function apagarLinhas(armazem: Armazem, tabela: string, valores: Record<string, unknown>) {
  for (const { id } of linhas(armazem, tabela, valores)) armazem.excluir(PLATAFORMA, tabela, id);
}

export const seguidoresDe = (armazem: Armazem, para: number) =>
  linhas(armazem, 'rede_seguidores', { para }).map(({ de }) => Number(de));
export const seguidosPor = (armazem: Armazem, de: number) =>
  linhas(armazem, 'rede_seguidores', { de }).map(({ para }) => Number(para));

/**
 * Seen from eu: if 1 follows 2 and 2 does not follow back, the result is 'seguindo' for eu 1 and
 * 'seguidor' for eu 2.
 */
export function relacao(armazem: Armazem, eu: number, outro: number): Relacao {
  const meSegue = seguidoresDe(armazem, eu).includes(outro);
  if (seguidosPor(armazem, eu).includes(outro)) return meSegue ? 'mutuo' : 'seguindo';
  return meSegue ? 'seguidor' : 'nenhum';
}

/** Whom the user blocked or was blocked by: they vanish both ways. */
export const afastadosDe = (armazem: Armazem, eu: number) =>
  linhas(armazem, 'rede_bloqueios')
    .flatMap(({ de, para }) => (de === eu ? [para] : para === eu ? [de] : []))
    .map(Number);
export const haBloqueio = (armazem: Armazem, um: number, outro: number) => afastadosDe(armazem, um).includes(outro);

/** The member that a request names, unless a block stands between the two. */
export function membroVisivel(armazem: Armazem, eu: number, id: unknown): Membro {
  const outro = membro(armazem, id);
  // A block answers just like a missing member, so the blocked person cannot tell the two apart
  // from the reply.
  if (!outro || haBloqueio(armazem, eu, outro.id)) throw new ErroDoServico(404, 'Perfil não encontrado.');
  return outro;
}

/** What shows of a member, whoever asks. */
export function cartaoDe(armazem: Armazem, { id, empresa, usuario }: Membro) {
  const { nome_fantasia, nome } = lerEmpresa(armazem, empresa);
  // A private page gives a null slug, so that the card does not point to a page that other
  // companies cannot open.
  const { slug, perfil_publico } = lerPagina(armazem, empresa);
  const { cidade, estado } = lerPerfil(armazem, id);
  return {
    user_id: id,
    nome: String(usuario.nome),
    foto_url: usuario.avatar_url ? String(usuario.avatar_url) : null,
    selo: armazem.lerAjuste<string>(PLATAFORMA, `selo:${id}`) ?? 'novato',
    cargo: usuario.cargo ? String(usuario.cargo) : null,
    empresa_nome: String(nome_fantasia || nome || ''),
    empresa_slug: perfil_publico ? slug : null,
    local: juntar([cidade, estado], ' - '),
  };
}

/** A member in a list of people. */
export const comoPessoa = (armazem: Armazem, eu: number, outro: Membro) => ({
  ...cartaoDe(armazem, outro),
  status: relacao(armazem, eu, outro.id),
});

/** People whom the user does not follow yet, those with a reason first. */
export function sugestoesPara(armazem: Armazem, eu: number) {
  const fora = [eu, ...seguidosPor(armazem, eu), ...afastadosDe(armazem, eu)];
  const meu = lerPerfil(armazem, eu);
  return membros(armazem)
    .filter(({ id, usuario }) => !fora.includes(id) && !usuario.acesso_plataforma)
    .map((outro) => {
      const pessoa = comoPessoa(armazem, eu, outro);
      const { estado, especialidades } = lerPerfil(armazem, outro.id);
      // The first shared trade in the order of AREAS, or undefined when there is none.
      const [comum] = nomesDasAreas(especialidades.filter((area) => meu.especialidades.includes(area)));
      // The order is the priority, as the first truthy entry becomes the motivo. The test on
      // estado keeps two blank states from counting as near.
      const motivos = [
        pessoa.status === 'seguidor' && 'Segue você',
        estado && estado === meu.estado && 'Perto de você',
        comum,
      ];
      return { ...pessoa, motivo: motivos.find(Boolean) || null };
    })
    .sort((a, b) => Number(b.motivo !== null) - Number(a.motivo !== null));
}

type Grupo = 'comentarios' | 'reacoes' | 'seguidores' | 'mensagens';

/** Leaves a notice under a member's bell, unless they turned its group off. */
export function avisar(armazem: Armazem, para: number, grupo: Grupo, aviso: Parameters<typeof notificar>[3]) {
  // Only an explicit false silences a group, so a member who never chose still gets notices.
  // Someone inactive gets none.
  const destino = membro(armazem, para);
  if (destino && lerPerfil(armazem, para).avisos[grupo] !== false) notificar(armazem, destino.empresa, para, aviso);
}
