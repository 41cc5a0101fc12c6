export const ESTILO_DO_RELATORIO = `
@page { margin: 10mm 12mm; }
* { box-sizing: border-box; margin: 0; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
body { background: #f1f5f9; color: #1e293b; font: 12px/1.5 Arial, Helvetica, sans-serif; overflow-wrap: anywhere; }
main { max-width: 800px; margin: 0 auto; padding: 28px; background: #fff; }
@media screen and (max-width: 420px) { main { padding: 16px 12px; } }
header { display: flex; justify-content: space-between; gap: 16px; padding-bottom: 14px; border-bottom: 3px solid #00B7C2; }
.empresa { color: #00B7C2; font-size: 21px; font-weight: 700; line-height: 1.2; }
.direita { flex: none; text-align: right; }
.numero { margin-bottom: 4px; padding: 7px 14px; border-radius: 8px; background: #00B7C2; color: #fff; }
.numero b { display: block; font-size: 15px; }
.pilula { margin-left: 6px; padding: 2px 8px; border-radius: 10px; font-size: 10px; font-weight: 700; }
h1 { margin-top: 18px; font-size: 18px; line-height: 1.3; color: #0f172a; }
h2, h3 { color: #475569; font-size: 10.5px; letter-spacing: .8px; text-transform: uppercase; break-after: avoid; }
h2 { margin: 14px 0 7px; padding-bottom: 4px; border-bottom: 1px solid #e2e8f0; }
h3 { margin-bottom: 4px; }
h4 { margin: 10px 0 6px; font-size: 11.5px; break-after: avoid; }
small, .suave { color: #64748b; }
small { display: block; font-size: 10px; }
.par { display: grid; grid-template-columns: 1fr 1fr; gap: 14px; margin-top: 16px; break-inside: avoid; }
.caixa { padding: 9px 14px; border: 1px solid #e2e8f0; border-radius: 8px; background: #f8fafc; }
.texto { white-space: pre-wrap; }
table { width: 100%; border-collapse: collapse; }
th, td { padding: 5px 8px; border-bottom: 1px solid #e2e8f0; text-align: left; vertical-align: top; overflow-wrap: break-word; }
th { background: #f1f5f9; color: #475569; font-size: 10.5px; }
tr, .tarefa, .fotos, .financeiro { break-inside: avoid; }
.itens th + th, .itens td + td { text-align: right; white-space: nowrap; }
.tarefa { display: flex; gap: 8px; padding: 3px 0; }
.tarefa i { flex: none; width: 14px; font-style: normal; font-weight: 700; }
.feita { color: #15803d; }
.fotos { display: grid; grid-template-columns: repeat(3, 1fr); gap: 8px; margin-bottom: 8px; }
.fotos img { display: block; width: 100%; aspect-ratio: 4 / 3; object-fit: cover; border-radius: 6px; }
.financeiro { padding: 10px 14px; border: 1px solid #bbf7d0; border-radius: 8px; background: #f0fdf4; }
.financeiro p { display: flex; justify-content: space-between; padding: 2px 0; }
.financeiro p:last-child { color: #15803d; font-size: 15px; font-weight: 700; }
.assinaturas { gap: 32px; margin-top: 18px; padding-top: 6px; break-before: avoid; border-top: 1px dashed #cbd5e1; text-align: center; }
.linha { display: flex; align-items: flex-end; justify-content: center; height: 64px; margin-bottom: 5px; border-bottom: 1px solid #64748b; }
.assinado .linha { height: 84px; }
.linha img { max-width: min(220px, 100%); max-height: 80px; }
footer { margin-top: 14px; color: #64748b; font-size: 10px; text-align: center; break-before: avoid; }
@media print { body { background: #fff; } main { max-width: none; padding: 0; } }
`;
