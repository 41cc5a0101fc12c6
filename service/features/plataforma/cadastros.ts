import type { Armazem } from '@service/base/armazem';
import { lerAcesso, lerEmpresa, lerSituacao } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico } from '@service/base/http';
import type { Context } from 'hono';
import { semAcento } from '@/ui/textos/semAcento';

export const haDias = (dias: number) => new Date(Date.now() - dias * 86_400_000).toISOString();
export const online = (vistoEm: string | null) => (vistoEm ?? '') > haDias(5 / 1440);
export const somar = <T>(lista: T[], valor: (item: T) => number) => lista.reduce((soma, item) => soma + valor(item), 0);
const maisRecente = (momentos: (string | null)[]) => momentos.filter(Boolean).sort().at(-1) ?? null;

/** What is known of a user's phone, besides what their requests tell. */
export type Aparelho = Partial<Record<'device_platform' | 'device_model' | 'app_version' | 'vistoEm', string>>;

/** The phone that is known says it itself; of any other device, the name tells. */
function plataformaDe(dispositivo: string | undefined, { device_model, device_platform }: Aparelho) {
  if (!dispositivo || dispositivo === device_model) return device_platform ?? null;
  return /Android/.test(dispositivo) ? 'android' : 'web';
}

export const numerosDasEmpresas = (armazem: Armazem) =>
  armazem.db
    .prepare<[], { empresa: number }>("SELECT empresa FROM ajustes WHERE chave = 'empresa' ORDER BY empresa")
    .all()
    .map(({ empresa }) => empresa);

export const nomeDaEmpresa = (armazem: Armazem, empresa: number) => String(lerEmpresa(armazem, empresa).nome ?? '');

export const usuariosDe = (armazem: Armazem, empresa: number) =>
  armazem.listar(empresa, 'usuarios').map((usuario) => {
    const { dispositivo, ip, vistoEm, ultimoLogin } = lerAcesso(armazem, usuario.id);
    const aparelho = armazem.lembrar<Aparelho>(PLATAFORMA, `aparelho:${usuario.id}`) ?? {};
    return {
      id_usuario: usuario.id,
      id_empresa: empresa,
      nome: String(usuario.nome),
      email: String(usuario.email ?? ''),
      cargo: usuario.cargo ?? null,
      papel: usuario.papel ?? null,
      is_admin: Boolean(usuario.is_admin || usuario.proprietario),
      status: usuario.ativo ? 'ativo' : 'inativo',
      empresa_nome: nomeDaEmpresa(armazem, empresa),
      empresa_status: lerSituacao(armazem, empresa).status,
      last_seen_at: vistoEm ?? aparelho.vistoEm ?? null,
      ultimo_login: ultimoLogin ?? null,
      last_login_ip: ip || null,
      device_platform: plataformaDe(dispositivo, aparelho),
      device_model: dispositivo || aparelho.device_model || null,
      app_version: aparelho.app_version ?? null,
      selo: armazem.lerAjuste<string>(PLATAFORMA, `selo:${usuario.id}`) ?? null,
    };
  });

export const todosOsUsuarios = (armazem: Armazem) =>
  numerosDasEmpresas(armazem).flatMap((empresa) => usuariosDe(armazem, empresa));

export function resumoDaEmpresa(armazem: Armazem, id: number) {
  const dados = armazem.lerAjuste<Record<string, string | undefined>>(id, 'empresa');
  if (!dados) throw new ErroDoServico(404, 'Empresa não encontrada.');
  const { nome = '', razao_social = nome, nome_fantasia, cnpj, tipo_pessoa } = dados;
  const usuarios = usuariosDe(armazem, id);
  return {
    id_empresa: id,
    nome,
    razao_social,
    nome_fantasia,
    cnpj,
    tipo_pessoa,
    ...lerSituacao(armazem, id),
    cidade: dados.endereco_cidade,
    estado: dados.endereco_uf,
    total_usuarios: usuarios.length,
    usuarios_ativos: usuarios.filter(({ status }) => status === 'ativo').length,
    ultimo_visto: maisRecente(usuarios.map(({ last_seen_at }) => last_seen_at)),
    ultimo_acesso: maisRecente(usuarios.map(({ ultimo_login }) => ultimo_login)),
  };
}

export const todasAsEmpresas = (armazem: Armazem) =>
  numerosDasEmpresas(armazem).map((id) => resumoDaEmpresa(armazem, id));

const POR_PAGINA = 20;

/** The asked page of the rows in whose texts the search is found. */
export function paginar<T>(c: Context, todos: T[], textos: (item: T) => unknown[] = () => []) {
  const busca = semAcento(c.req.query('busca') ?? '');
  const achados = todos.filter((item) => semAcento(textos(item).join(' ')).includes(busca));
  const pagina = Math.max(1, Number(c.req.query('page')) || 1);
  return c.json({
    items: achados.slice((pagina - 1) * POR_PAGINA, pagina * POR_PAGINA),
    last_page: Math.max(1, Math.ceil(achados.length / POR_PAGINA)),
    total: achados.length,
  });
}
