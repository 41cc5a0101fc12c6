import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import {
  adicionarOferta,
  type NovaOferta,
  type Produto,
  precificar,
  precoDeTabela,
} from '@/features/orcamentos/ofertas';
import { alertar } from '@/platform/alertas';
import { useAcao } from '@/ui/tela/useAcao';

type Estado = Omit<NovaOferta, 'produto' | 'preco'> & {
  aberta: boolean;
  busca: string;
  produto: Produto | null;
  /** The search adds to the combo. */
  paraOCombo: boolean;
  /** Until somebody types one, the price follows the catalogue. */
  precoDigitado: string | null;
};

const INICIO: Estado = {
  aberta: false,
  busca: '',
  produto: null,
  paraOCombo: false,
  extras: [],
  tipo: 'item',
  sobConsulta: false,
  precoDigitado: null,
  desconto: '',
  quantidade: '1',
  chamada: '',
  motivo: '',
};

/** An offer while it is put together. */
export function useNovaOferta(orcamentoId: number, recarregar: () => Promise<void>) {
  const [estado, setEstado] = useState(INICIO);
  const mudar = (mudanca: Partial<Estado>) => setEstado((antes) => ({ ...antes, ...mudanca }));
  const { produto, precoDigitado } = estado;
  const deTabela = produto ? precoDeTabela({ ...estado, produto }) : 0;
  const oferta: NovaOferta | null = produto && {
    ...estado,
    produto,
    preco: precoDigitado ?? (deTabela ? deTabela.toFixed(2) : ''),
  };

  const adicionar = useAcao(async () => {
    if (!oferta) return;
    if (precificar(oferta).quantidade <= 0)
      return alertar('Quantidade inválida', 'Informe uma quantidade maior que zero.');
    await adicionarOferta(await getDb(), orcamentoId, oferta);
    setEstado(INICIO);
    await recarregar();
  });

  return {
    estado,
    oferta,
    mudar,
    adicionar,
    abrir: () => mudar({ aberta: true, busca: '', produto: null, motivo: '' }),
    escolher: (escolhido: Produto) =>
      mudar(
        estado.paraOCombo
          ? { extras: [...estado.extras, escolhido], paraOCombo: false }
          : { produto: escolhido, precoDigitado: null, desconto: '', quantidade: '1' },
      ),
  };
}

export type Montagem = ReturnType<typeof useNovaOferta>;
