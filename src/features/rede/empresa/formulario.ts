import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import { enviarLogoAgora } from '@/features/empresa/dados/empresa';
import { fmt } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import type { PaginaDaEmpresa } from './pagina';

type Id = string | number;
export type Completude = { pct: number; itens: { id: string; label: string; botao: string; ok: boolean }[] };

export type ParaEditar = {
  empresa: PaginaDaEmpresa;
  edicao: Partial<
    Record<'nome_fantasia' | 'tipo_conta' | 'whatsapp' | 'email_contato' | 'site_url' | 'bio', string | null>
  > & {
    todas_especialidades: { id: Id; nome: string }[];
    perfil_publico: boolean;
    especialidades: Id[];
  };
  completude: Completude;
  /** From the user's own account. */
  sugestoes?: { whatsapp?: string | null; email?: string | null };
  site?: { origem?: string; opcoes?: { existe?: boolean; gratis?: string; online?: boolean; proprio?: string | null } };
};

export const buscarParaEditar = async () => (await api.get<ParaEditar>('/empresa-perfil-meu')).data;

export const abrirFormulario = ({ empresa, edicao, site }: ParaEditar) => ({
  nome_fantasia: edicao.nome_fantasia ?? '',
  tipo_conta: edicao.tipo_conta || 'empresa',
  whatsapp: edicao.whatsapp ?? '',
  email_contato: edicao.email_contato ?? '',
  site_origem: site?.origem || 'nenhum',
  site_url: edicao.site_url ?? '',
  bio: edicao.bio ?? '',
  area_atendimento: empresa.area_atendimento ?? '',
  horario_atendimento: empresa.horario_atendimento ?? '',
  perfil_publico: Boolean(edicao.perfil_publico),
  especialidades: edicao.especialidades,
  capa_cor: empresa.capa_cor || 'ciano',
});

export type Formulario = ReturnType<typeof abrirFormulario>;

const paraEnviar = (form: Formulario) => ({
  ...form,
  nome_fantasia: form.nome_fantasia.trim(),
  whatsapp: form.whatsapp.trim(),
  email_contato: form.email_contato.trim() || null,
  site_url: (form.site_origem === 'outro' && form.site_url.trim()) || null,
  bio: form.bio.trim(),
  area_atendimento: form.area_atendimento.trim(),
  horario_atendimento: form.horario_atendimento.trim(),
});

/** Whoever types an address also says that it is the one to show. */
const comSite = ({ site_origem, site_url, ...demais }: Formulario) => ({ ...demais, site: { site_origem, site_url } });

/** The service takes the page whole: what the user left alone is a colleague's, if he changed it. */
export async function salvarPagina(form: Formulario, aoAbrir: Formulario) {
  const doServico = abrirFormulario(await buscarParaEditar());
  const { site, ...demais } = formularioSobreAtual(comSite(doServico), comSite(form), comSite(aoAbrir));
  await api.put('/empresa-perfil-meu', paraEnviar({ ...demais, ...site }));
}

/** Every complaint of a refusal, one a line. */
export function queixasDe(erro: unknown) {
  const { erros } = lerRecusa<{ erros?: Record<string, string[]> }>(erro).corpo ?? {};
  return (
    Object.values(erros ?? {})
      .flat()
      .join('\n') || 'Não foi possível salvar.'
  );
}

/** Sends a logo, and gives what the service then says of it and of the page's completeness. */
export async function mudarLogo(uri: string) {
  await enviarLogoAgora(uri);
  const { empresa, completude } = await buscarParaEditar();
  const { logo_url } = empresa;
  // The address may be the old one's, which the phone has cached.
  return { logo: logo_url && `${logo_url}${logo_url.includes('?') ? '&' : '?'}v=${Date.now()}`, completude };
}

export const telefoneSugerido = (telefone: string | null | undefined) =>
  telefone ? fmt.phone(soDigitos(telefone)) : '';

/** The addresses that the page can show. */
export function sitesPossiveis({ site }: ParaEditar) {
  const { existe, gratis = '', online, proprio } = site?.opcoes ?? {};
  const doGratis = online ? gratis : `${gratis} — site ainda não publicado`;
  return [
    ...(existe
      ? [{ origem: 'gratis', titulo: 'Meu Site no ZezozorUza (grátis)', dica: doGratis, disabled: !online }]
      : []),
    ...(proprio ? [{ origem: 'proprio', titulo: 'Meu domínio próprio', dica: proprio }] : []),
    { origem: 'outro', titulo: 'Outro endereço', dica: 'Um site que não é do Meu Site.' },
    { origem: 'nenhum', titulo: 'Não mostrar site', dica: 'A página não terá o botão de site.' },
  ];
}
