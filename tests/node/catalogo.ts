import type { Servico } from '@service/servidor';
import type { Registro } from '@/core/db/linhas';
import type { Edicao } from '@/features/catalogo/item/edicao';
import { ligarTelefone } from './telefone';

/** A phone that has pulled, with the catalogue's functions as its screens call them. */
export async function ligarNoCatalogo(servico: Servico, email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const modulos = await Promise.all([
    import('@/features/catalogo/itens'),
    import('@/features/catalogo/item/edicao'),
    import('@/features/catalogo/formulario'),
    import('@/features/catalogo/item/relacionados'),
    import('@/features/catalogo/picker/consultas'),
    import('@/features/catalogo/kits/kits'),
    import('@/features/catalogo/categorias/categorias'),
    import('@/features/catalogo/cadastros/cadastros'),
    import('@/features/catalogo/fotos/galeria'),
    import('@/features/catalogo/estoque/estoque'),
    import('@/platform/arquivos'),
  ]);
  const [itens, edicao, formulario, relacionados, picker, kits, categorias, cadastros, galeria, estoque, arquivos] =
    modulos;
  await t.pull();
  return {
    ...t,
    ...itens,
    ...formulario,
    ...relacionados,
    ...picker,
    ...kits,
    ...categorias,
    ...cadastros,
    ...galeria,
    ...estoque,
    arquivos,
    /** Opens an item's editor. */
    async abrir(id: number, podeVerValores = true) {
      const aberto = await edicao.abrirItem(t.bd, id);
      if (!aberto) throw new Error(`No item ${id}.`);
      const salvar = (dados: Partial<Edicao['dados']>, listas: Partial<Edicao> = {}) => {
        const tudo = { ...aberto, ...listas, dados: { ...formulario.abrirFormulario(aberto.item), ...dados } };
        return edicao.salvarItem(t.bd, aberto, tudo, { empresaId: 1, podeVerValores });
      };
      return { ...aberto, salvar };
    },
    async fila() {
      const entradas = await t.ler<{ entidade: string; operacao: string; payload: string }>('SELECT * FROM sync_queue');
      return entradas.map(({ entidade, operacao, payload }) => ({
        entidade,
        operacao,
        dados: JSON.parse(payload) as Registro,
      }));
    },
    /** One push that the service carries out unheard, or that never reaches it. */
    async enviarSemResposta(tipo: 'perder' | 'cair') {
      servico.falhas.preparar({ caminho: '/push', tipo, vezes: 9 });
      await t.push();
      servico.falhas.limpar();
    },
    /** Until nothing waits for another change any more. */
    async sincronizarTudo() {
      for (let vez = 0; vez < 4; vez++) await t.fullSync();
    },
  };
}
