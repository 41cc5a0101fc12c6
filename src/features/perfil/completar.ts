import { publico } from '@/core/session/publico';
import { lerRecusa, type Recusa } from '@/core/session/recusa';
import { documentoValido, soDigitos, type TipoPessoa } from '@/ui/textos/mascaras';

export type FormularioDoPerfil = {
  tipo: TipoPessoa;
  documento: string;
  nome: string;
  fantasia: string;
  cidade: string;
  uf: string;
  rua: string;
  numero: string;
};
export type ErrosDoPerfil = { documento?: string; nome?: string; cidade?: string; geral?: string };

export const MSG_BUSCANDO = 'Buscando os dados da empresa…';
export const MSG_ACHOU = 'Dados encontrados. Confira abaixo.';
export const MSG_INDISPONIVEL = 'Não deu para buscar agora. Preencha os campos abaixo à mão.';
export const MSG_NAO_ACHOU = 'Não encontramos esse CNPJ. Confira os números ou preencha à mão.';

export const rotulos = (tipo: TipoPessoa) =>
  tipo === 'pj' ? { documento: 'CNPJ', nome: 'Nome da empresa' } : { documento: 'CPF', nome: 'Seu nome' };

export function validarPerfil({ tipo, documento, nome, cidade }: FormularioDoPerfil): ErrosDoPerfil {
  const erros: ErrosDoPerfil = {};
  const rotulo = rotulos(tipo).documento;
  if (!soDigitos(documento)) erros.documento = `Informe o ${rotulo}.`;
  else if (!documentoValido(documento, tipo === 'pj')) erros.documento = `${rotulo} inválido. Confira os números.`;
  if (nome.trim().length < 2) erros.nome = tipo === 'pj' ? 'Informe o nome da empresa.' : 'Informe seu nome.';
  if (cidade.trim().length < 2) erros.cidade = 'Informe a cidade.';
  return erros;
}

export const corpoCompletar = (form: FormularioDoPerfil) => ({
  tipo_pessoa: form.tipo,
  documento: soDigitos(form.documento),
  razao_social: form.nome.trim(),
  nome_fantasia: form.fantasia.trim() || null,
  cidade: form.cidade.trim(),
  estado: form.uf || null,
  logradouro: form.rua.trim() || null,
  numero: form.numero.trim() || null,
  plataforma: 'app',
});

/** Puts the service's refusal under the fields that it is about. */
export function errosDoServidor({ campos = {}, message }: Recusa = {}): ErrosDoPerfil {
  const erros: ErrosDoPerfil = {};
  if (campos.documento?.[0]) erros.documento = campos.documento[0];
  if (campos.razao_social?.[0]) erros.nome = campos.razao_social[0];
  if (campos.cidade?.[0]) erros.cidade = campos.cidade[0];
  return Object.keys(erros).length > 0 ? erros : { geral: message || 'Não foi possível salvar agora. Tente de novo.' };
}

type Busca = { achou: boolean; indisponivel: boolean; dados?: Partial<FormularioDoPerfil> };
type Resposta = { ok?: boolean; indisponivel?: boolean; data?: Record<string, string | null | undefined> };

/** Looks a company up in the registry. Never fails: everything can be typed as well. */
export async function buscarCnpj(cnpj: string): Promise<Busca> {
  try {
    const { ok, data, indisponivel } = (await publico.get<Resposta>(`/api/cnpj/${cnpj}`, { timeout: 15_000 })).data;
    if (!ok || !data) return { achou: false, indisponivel: indisponivel === true };
    const dados = {
      nome: data.razao_social,
      fantasia: data.nome_fantasia,
      cidade: data.municipio || data.cidade,
      uf: data.estado,
      rua: data.logradouro,
      numero: data.numero,
    };
    return {
      achou: true,
      indisponivel: false,
      dados: Object.fromEntries(Object.entries(dados).filter(([, valor]) => valor)),
    };
  } catch (erro) {
    const { status, corpo } = lerRecusa(erro);
    return { achou: false, indisponivel: !status || corpo?.indisponivel === true };
  }
}
