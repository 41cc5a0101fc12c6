import { useEffect, useRef, useState } from 'react';
import { publico } from '@/core/session/publico';
import { soDigitos } from '@/ui/textos/mascaras';
import type { CadastroDaEmpresa } from './regras';

type Mudar = (mudancas: Partial<CadastroDaEmpresa>) => void;
type Resposta = { ok?: boolean; data?: Record<string, string | null | undefined> };

/** The fields that the answer has a value for, under the form's names. */
function preenchidos(data: Resposta['data'], nomes: Partial<Record<keyof CadastroDaEmpresa, string>>) {
  const campos = Object.entries(nomes).map(([campo, nome]) => [campo, data?.[nome]] as const);
  return Object.fromEntries(campos.filter(([, valor]) => valor));
}

/** Fills the form from the company registry, when the user asks for it. */
export function useBuscaDeCnpj({ documento, tipo_pessoa }: CadastroDaEmpresa, mudar: Mudar) {
  const [buscando, setBuscando] = useState(false);
  const [achado, setAchado] = useState('');
  const [erro, setErro] = useState('');
  const atual = useRef('');
  const cnpj = tipo_pessoa === 'pj' ? soDigitos(documento) : '';
  useEffect(() => {
    atual.current = cnpj;
    return () => {
      atual.current = '';
    };
  }, [cnpj]);

  const limpar = () => {
    setAchado('');
    setErro('');
  };
  const buscarCNPJ = async () => {
    limpar();
    if (cnpj.length !== 14) return setErro('Digite os 14 dígitos do CNPJ antes de buscar.');
    setBuscando(true);
    try {
      const { data } = (await publico.get<Resposta>(`/api/cnpj/${cnpj}`)).data;
      // The answer about a number that has changed meanwhile is of no use.
      if (atual.current !== cnpj) return;
      mudar({
        ...preenchidos(data, {
          razao_social: 'razao_social',
          cidade: 'cidade',
          estado: 'estado',
          logradouro: 'logradouro',
          numero: 'numero',
          bairro: 'bairro',
          cep: 'cep',
        }),
        ...(typeof data?.nome_fantasia === 'string' && { nome_fantasia: data.nome_fantasia }),
      });
      const situacao = data?.situacao || '—';
      const inativa = situacao.toUpperCase() === 'ATIVA' ? '' : ' CNPJ não está ATIVO.';
      setAchado(`Dados carregados — Situação: ${situacao}${inativa}`);
    } catch {
      if (atual.current === cnpj) setErro('Não foi possível buscar o CNPJ. Preencha os dados manualmente.');
    } finally {
      setBuscando(false);
    }
  };
  return { buscando, achado, erro, buscarCNPJ, limpar };
}

/** Fills the address once a postal code that the user typed is complete. */
export function useBuscaDeCep(cep: string, mudar: Mudar) {
  const [buscando, setBuscando] = useState(false);
  const armada = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another postal code starts or cancels a look-up.
  useEffect(() => {
    const digitos = soDigitos(cep);
    if (!armada.current || digitos.length !== 8) return;
    armada.current = false;
    setBuscando(true);
    const cancelar = new AbortController();
    const espera = setTimeout(async () => {
      try {
        const { data } = await publico.get<Resposta>(`/api/cep/${digitos}`, { signal: cancelar.signal });
        const { estado, ...endereco } = preenchidos(data.ok ? data.data : undefined, {
          logradouro: 'rua',
          bairro: 'bairro',
          cidade: 'cidade',
          estado: 'uf',
        });
        mudar({ ...endereco, ...(estado && { estado: estado.toUpperCase() }) });
      } catch {
        // The address can always be typed.
      }
      if (!cancelar.signal.aborted) setBuscando(false);
    }, 400);
    return () => {
      clearTimeout(espera);
      cancelar.abort();
      setBuscando(false);
    };
  }, [cep]);
  const armar = () => {
    armada.current = true;
  };
  return { buscando, armar };
}
