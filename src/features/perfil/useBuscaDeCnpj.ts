import { useEffect, useRef, useState } from 'react';
import {
  buscarCnpj,
  type FormularioDoPerfil,
  MSG_ACHOU,
  MSG_BUSCANDO,
  MSG_INDISPONIVEL,
  MSG_NAO_ACHOU,
} from './completar';

/** Looks up each CNPJ once, as it is typed, and hands out what is known of the one that is still in the field. */
export function useBuscaDeCnpj(aoAchar: (dados: Partial<FormularioDoPerfil>) => void) {
  const [situacao, setSituacao] = useState('');
  const atual = useRef('');
  const buscado = useRef('');
  useEffect(
    () => () => {
      atual.current = '';
    },
    [],
  );

  const buscar = async (cnpj: string) => {
    atual.current = cnpj;
    if (cnpj.length !== 14 || cnpj === buscado.current) return;
    buscado.current = cnpj;
    setSituacao(MSG_BUSCANDO);
    const { achou, indisponivel, dados } = await buscarCnpj(cnpj);
    if (atual.current === cnpj) {
      if (dados) aoAchar(dados);
      setSituacao(achou ? MSG_ACHOU : indisponivel ? MSG_INDISPONIVEL : MSG_NAO_ACHOU);
    } else if (buscado.current === cnpj) {
      // The number changed meanwhile: typed again, it is looked up again.
      buscado.current = '';
      setSituacao('');
    }
  };
  const esquecer = () => {
    atual.current = '';
    buscado.current = '';
    setSituacao('');
  };
  return { situacao, buscar, esquecer };
}
