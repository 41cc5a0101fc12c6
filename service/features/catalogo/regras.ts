import type { Dados } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Regra } from '@service/sync/regra';

const numero = (valor: unknown) => Number(valor) || 0;

function saldo({ tipo, quantidade }: Dados, antes: number) {
  if (tipo === 'ajuste') return numero(quantidade);
  return tipo === 'entrada' ? antes + numero(quantidade) : antes - numero(quantidade);
}

/** Phones send what went in or out, so that two people's movements add up. */
export const catalogo_movimentacoes: Regra = {
  completar({ armazem, empresa }, novo) {
    const item = armazem.ler(empresa, 'catalogo', numero(novo.catalogo_id));
    if (!item) throw new Recusa('Item não disponível para estoque.');
    const antes = numero(item.estoque_atual);
    const depois = saldo(novo, antes);
    armazem.gravar(empresa, 'catalogo', { ...item, estoque_atual: depois });
    return { quantidade: Math.abs(numero(novo.quantidade)), estoque_antes: antes, estoque_depois: depois };
  },
};

/** Phones know these by the name of the material, and have one for each. */
export const padroes_catalogo_material: Regra = {
  aplicar(envio, dados) {
    const { armazem, empresa } = envio;
    const [antes] = armazem.buscar(empresa, 'padroes_catalogo_material', String(dados.material_key));
    const campos = envio.traduzir('padroes_catalogo_material', dados);
    const { material_key } = dados;
    armazem.gravar(empresa, 'padroes_catalogo_material', { ...antes, ...campos, material_key });
    return {};
  },
  apresentar: ({ material_key }) => ({ id: material_key }),
};

/** A category that is created is in use, also one of that name that was switched off. */
export const catalogo_categorias: Regra = {
  completar: (_envio, novo, { dados }) => ({ ativo: 'tipo' in dados ? 1 : (novo.ativo ?? 1) }),
};

/** Phones don't send what follows from the component's item. */
export const kit_itens: Regra = {
  completar: ({ armazem, empresa }, novo) => ({
    tipo: novo.tipo ?? armazem.ler(empresa, 'catalogo', numero(novo.catalogo_id))?.tipo ?? 'servico',
    modo_preco: novo.modo_preco ?? 'catalogo',
  }),
};
