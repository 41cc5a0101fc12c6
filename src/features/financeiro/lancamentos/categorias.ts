import type { NomeIcone } from '@/ui/widgets/Ico';

export type TipoDeLancamento = 'despesa' | 'receita';

export const CATEGORIAS: Record<TipoDeLancamento, readonly { key: string; label: string; icone: NomeIcone }[]> = {
  despesa: [
    { key: 'combustivel', label: 'Combustível', icone: 'car' },
    { key: 'material', label: 'Material', icone: 'package-variant-closed' },
    { key: 'ferramenta', label: 'Ferramenta', icone: 'wrench-outline' },
    { key: 'alimentacao', label: 'Alimentação', icone: 'shape-outline' },
    { key: 'aluguel', label: 'Aluguel', icone: 'home-outline' },
    { key: 'servicos', label: 'Serviços', icone: 'cellphone' },
    { key: 'outros', label: 'Outros', icone: 'plus' },
  ],
  receita: [
    { key: 'servico', label: 'Serviço', icone: 'briefcase-outline' },
    { key: 'venda', label: 'Venda', icone: 'cart-outline' },
    { key: 'comissao', label: 'Comissão', icone: 'cash' },
    { key: 'outros', label: 'Outros', icone: 'plus' },
  ],
};

export const catLabel = (tipo: string, categoria: string) =>
  CATEGORIAS[tipo === 'despesa' ? tipo : 'receita'].find(({ key }) => key === categoria)?.label ?? categoria;
