import type { Registro } from '@service/base/armazem';
import { html, raw } from 'hono/html';
import { ligado } from '@/features/documentos/layout/layout';
import { generatePixPayload } from '@/features/documentos/pix';
import { qrSvg } from '@/ui/documentos/qr';
import type { Apresentacao } from './apresentacao';

/**
 * Where the client pays, under the switches that the quote's PDF obeys. The code names no amount: a condition may ask
 * for a part only, and who reads this on a phone copies the code instead of pointing the camera at it.
 */
export function pagamentoPorPix({ numero }: Registro, { conta, layout }: Apresentacao) {
  const chave = String(conta?.chave_pix ?? '').trim();
  const comDados = ligado(layout, 'pdf_show_dados_pagamento');
  const comCodigo = ligado(layout, 'pdf_show_qrcode_pix');
  if (!chave || !(comDados || comCodigo)) return '';
  const nome = String(conta?.apelido ?? 'Empresa');
  const codigo = generatePixPayload({ chave, nome, cidade: 'BRASIL', descricao: `Orcamento ${numero ?? ''}` });
  return html`<section>
    <h2>Pagar por PIX</h2>
    ${comDados && html`<div class="linha"><span>Chave PIX</span><b style="white-space: normal; overflow-wrap: anywhere">${chave}</b></div>`}
    ${
      comCodigo &&
      html`<div style="max-width: 200px; margin: 8px auto" role="img" aria-label="QR Code do PIX">${raw(qrSvg(codigo))}</div>
        <input type="text" readonly value="${codigo}" aria-label="PIX copia e cola" onfocus="this.select()" />
        <button type="button" class="botao" onclick="const campo = this.previousElementSibling; campo.select(); document.execCommand('copy'); this.textContent = 'Código copiado'">Copiar código PIX</button>`
    }
  </section>`;
}
