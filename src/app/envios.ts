import type { Envios } from '@/core/sync/ganchos';
import { juntarMensagens } from '@/features/agenda/envio';
import { _processarFotosCatalogoPendentes } from '@/features/catalogo/fotos/envio';
import { enviarPedidosDeCompra } from '@/features/compras/envio';
import { enviarLayout } from '@/features/documentos/layout/fila';
import {
  enviarBancoDeFotos,
  enviarFotosDosOrcamentos,
  ligarFotosDoBanco,
} from '@/features/editorDeOrcamento/fotos/envio';
import { enviarConta } from '@/features/empresa/contas/envio';
import { enviarAssinatura, enviarEmpresa, enviarLogo } from '@/features/empresa/dados/envio';
import { enviarTaxas } from '@/features/empresa/taxas/useTaxasCartao';
import { enviarLancamentos, reenviarLancamento } from '@/features/financeiro/envio';
import { juntarModelos } from '@/features/ordens/checklist/envio';
import { enviarFotosOsPendentes } from '@/features/ordens/fotos/envio';
import {
  enviarFichasDeEquipamentos,
  enviarFichasSemProjeto,
  enviarFotosDeEquipamentos,
} from '@/features/projetos/envio/equipamentos';
import { backfillProjeto2dLinks, enviarProjetos } from '@/features/projetos/envio/projetos';
import { enviarTriagensPendentes } from '@/features/visitas/preparacao/envio';

/** What features send by ways of their own, in this order. Asked for at each push, so that a start loads none of it. */
export const envios = (): Envios => ({
  alteracoes: {
    empresa_config: enviarEmpresa,
    pdf_layout_config: enviarLayout,
    empresa_logo: enviarLogo,
    empresa_assinatura: enviarAssinatura,
    contas_bancarias: enviarConta,
    lancamentos: reenviarLancamento,
  },
  antesDosLotes: [
    juntarMensagens,
    juntarModelos,
    enviarBancoDeFotos,
    enviarFotosOsPendentes,
    enviarTriagensPendentes,
    enviarFotosDosOrcamentos,
    ligarFotosDoBanco,
    enviarFotosDeEquipamentos,
    enviarFichasSemProjeto,
    enviarFichasDeEquipamentos,
    enviarLancamentos,
    enviarProjetos,
    enviarPedidosDeCompra,
    enviarTaxas,
  ],
  entreOsLotes: [juntarMensagens, backfillProjeto2dLinks],
  depoisDosLotes: [_processarFotosCatalogoPendentes],
});
