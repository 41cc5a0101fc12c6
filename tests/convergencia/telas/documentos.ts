import { gravarConfig, gravarEscolha } from '@/features/documentos/documento';
import { type Cena, direta, escolher, umDe } from './cena';

export const documentos = {
  async ajustarDocumento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (!orcamento) return;
    if (c.b % 2) await gravarEscolha(c.bd, orcamento.id, { pdf_template: c.a % 2 ? 'elite' : 'clean' });
    else await gravarConfig(c.bd, orcamento.id, { link_whatsapp: c.a % 2 === 0 });
  },
  mudarLayout: direta(async (c) => {
    const loja = c.app.lojaDeLayout(null);
    await loja.lerDoAparelho();
    await c.demorar();
    if (loja.update({ template: umDe(['classic', 'elite', 'clean'], c.a) })) await loja.save();
  }),
};
