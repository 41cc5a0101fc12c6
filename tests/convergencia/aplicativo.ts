import { preencherGanchos } from '@/core/sync/ganchos';
import { vincularVisitaLocalDosTrechos } from '@/features/deslocamentos/chegada';
import { ganchosDasFotos } from '@/features/ordens/fotos/ganchos';
import { aplicarAtendimentoPull } from '@/features/visitas/preparacao/snapshot';
import { aplicarRotaConfigPull } from '@/negocio/operacao/configuracao';

// What needs a phone's session, files or secrets. Each phone that is switched on loads a copy of its own.

export * from '@/core/db/fila';
export * from '@/core/sync/espera/conflitos';
export * from '@/core/sync/espera/falhas';
export * as equipes from '@/features/agenda/equipes/mudancas';
export * as ajuda from '@/features/ajuda/conteudo/conteudo';
export { enviarPontos } from '@/features/deslocamentos/pontos';
export { lojaDeLayout, useLayouts } from '@/features/documentos/layout/loja';
export { abrirEditor } from '@/features/editorDeOrcamento/estado/editor';
export { enviarFotoDoProduto } from '@/features/editorDeOrcamento/itens/catalogo';
export { novoItem } from '@/features/editorDeOrcamento/itens/item';
export * as contas from '@/features/empresa/contas/contas';
export * as empresa from '@/features/empresa/dados/empresa';
export * as taxas from '@/features/empresa/taxas/useTaxasCartao';
export { criarUsuario } from '@/features/empresa/usuarios/usuarios';
export * as equipamentos from '@/features/equipamentos/equipamentos';
export { registrarGarantia } from '@/features/garantias/registro';
export { desfazerAprovacao } from '@/features/orcamentos/aprovacao/desfazer';
export { lojaDeProposta, usePropostas } from '@/features/orcamentos/proposta/loja';
export { guardarFoto } from '@/features/ordens/fotos/fotos';
export * as perfil from '@/features/perfil/perfil';
export * as anuncios from '@/features/plataforma/anuncios/anuncios';
export { addFoto } from '@/features/projetos/anfitriao/fotos';
export * as paginaDaEmpresa from '@/features/rede/empresa/formulario';
export * as paginas from '@/features/site/paginas/paginas';
export { decidirEdicao } from '@/negocio/visitas/seguirOs';
export { escreverTexto } from '@/platform/arquivos';

// Pictures are not downloaded ahead: nothing of that is sent back.
const { prepararFotosOsOffline: _baixar, ...dasFotos } = ganchosDasFotos;
preencherGanchos({
  ...dasFotos,
  aplicarAtendimentoPull,
  aplicarRotaConfigPull,
  vincularVisitaLocalDosTrechos,
});
