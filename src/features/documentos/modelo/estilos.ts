import type { Template } from '../templates';

// Blocks say what a thing is; these sheets say how it looks. `--c` is the colour that a block was given.

/** What every template, and the commercial proposal, builds on. */
export const ESTILO_BASE = `
@page{size:A4;margin:6mm 16mm 15mm;@bottom-right{content:"Página " counter(page) " de " counter(pages);font:7px Arial,sans-serif;color:#94a3b8;vertical-align:bottom;padding:0 10px 7mm 0}}
*{box-sizing:border-box;-webkit-print-color-adjust:exact;print-color-adjust:exact}
body{--c:#0f172a;--tinta:#0f172a;--suave:#5b6b82;--fio:#e2e8f0;--fundo:#f8fafc;--raio:10px;margin:0;padding:6px 10px;font:12px/1.4 Arial,Helvetica,sans-serif;color:#0f172a;background:#fff;overflow-wrap:anywhere;font-variant-numeric:tabular-nums}
img{max-width:100%}a{color:inherit;text-decoration:none}
table{width:100%;border-collapse:collapse;table-layout:fixed;margin-top:4px}
tr,.inteiro,.item,.fileira,.clausula,.assinaturas,.online,.destacado{break-inside:avoid}
th{padding:5px 8px;text-align:left;font-size:9px;text-transform:uppercase;letter-spacing:.04em;font-weight:800;color:var(--suave);background:var(--fundo);border-bottom:2px solid var(--fio)}
td{padding:5px 8px;vertical-align:top;border-bottom:1px solid var(--fio)}
#pdf-folha{margin:0}#pdf-folha>*>tr{break-inside:auto}#pdf-folha>*>tr>td{padding:0;border:0;font-size:inherit!important}
.bloco{display:flow-root}.lado{display:flex;gap:14px;align-items:center}.cresce{flex:1;min-width:0}.pre{white-space:pre-line}
.pares,.fileira{display:flex;gap:8px}.pares>*,.fileira>*{flex:1;min-width:0}
.muted{color:var(--suave);font-weight:700}.small{font-size:11px;color:var(--suave);font-weight:700}.strong{font-weight:800}
.fino{font-size:10px;font-weight:400;color:var(--suave)}.claro{color:#94a3b8}.nome{font-size:14px;font-weight:700;color:var(--tinta)}
.rotulo,.elite-label,.subtitulo{margin-bottom:3px;font-size:8px;font-weight:800;letter-spacing:.1em;text-transform:uppercase;color:var(--suave)}
.icone{margin-right:4px;vertical-align:middle}
.selo{display:inline-block;padding:2px 9px;border-radius:99px;font-size:9px;font-weight:800;letter-spacing:.02em;vertical-align:middle;white-space:nowrap}
.ficha{display:inline-block;flex:none;min-width:17px;margin-right:7px;padding:0 3px;border-radius:4px;background:var(--c);color:#fff;font-size:9px;line-height:17px;font-weight:800;text-align:center}
.caixa,.note,.elite-card{padding:7px 14px;border:1px solid var(--fio);border-radius:var(--raio);background:var(--fundo)}.note{border-style:dashed}
.ticket-dash{margin:6px 0;border-top:1px dashed #94a3b8}
.secao,.itens,.totais,.destacado,.online{margin-top:10px}
.section-title{display:flex;justify-content:space-between;align-items:baseline;margin:10px 0 4px;font-weight:800;color:var(--tinta);break-after:avoid}
.secao>.section-title{margin:0 0 6px;padding-bottom:4px;border-bottom:1px solid var(--fio)}
.itens>.rotulo{break-after:avoid}
.cabecalho{padding:4px 0 10px}.pdf-empresa{font-weight:800;text-wrap:balance;line-height:1.15;margin-bottom:3px;color:var(--tinta)}
.slogan{margin-bottom:3px;font-size:10.5px;font-style:italic;color:var(--suave)}
.logo{flex:none;height:var(--logo);max-width:calc(var(--logo)*1.9);object-fit:contain;border-radius:var(--raio)}
.contatos{flex:none;width:180px;text-align:right}
.pilula{display:inline-block;margin-bottom:5px;padding:3px 12px;border-radius:99px;background:#0f172a;color:#fff;font-size:10px;font-weight:700}
.faixa{margin-top:10px;padding:11px 18px;border-radius:var(--raio)}.numero{font-size:18px;font-weight:800;line-height:1.25}.numero .selo{margin-left:10px}
.assunto{margin-top:2px;font-size:11px;color:var(--suave)}.cheia{background:var(--c);color:#fff}.cheia .assunto{color:#fff;opacity:.78}
.cliente{margin-top:10px}.cliente .small{font-weight:400}
.itens .nome{font-size:1em}.itens .fino{font-size:.87em}.valor{font-weight:800;white-space:nowrap}
.posicao{width:36px;text-align:center}.unidade{width:52px;text-align:center}.quantidade{width:58px;text-align:right}.dinheiro{width:104px;text-align:right;white-space:nowrap}
.totals{width:320px;margin-left:auto}.totals-box{width:280px;padding:8px 14px;border:1px solid var(--fio);border-radius:10px}
.trow{display:flex;justify-content:space-between;align-items:baseline;gap:12px;padding:2.5px 0}.lbl{font-size:11px;font-weight:700;color:var(--suave)}.val{font-weight:800;white-space:nowrap}
.desconto>*{color:#15803d}.taxas{margin-top:4px;padding-top:4px;border-top:1px dashed var(--fio)}
.total{margin-top:6px;padding-top:8px;border-top:2px solid var(--tinta)}.total .lbl{font-size:13px;font-weight:800;color:inherit}.total .val{font-weight:900}
.totais.lado{align-items:flex-end}.totais.lado .composicao{width:55%}
.placa{flex-direction:column;align-items:flex-end;gap:0;padding:9px 18px;border:0;border-radius:var(--raio);background:var(--c);color:#fff}.placa .lbl{font-size:9px;letter-spacing:.1em;text-transform:uppercase;opacity:.85}
.bruto{font-size:10px;text-align:right;color:var(--suave)}.a-vista{margin-top:6px;font-size:9px;font-weight:700;text-align:right;color:#b45309}
.corpo{font-size:11px}.condicoes .corpo>*+*{margin-top:7px}.condicao{position:relative;padding:4px 0}.condicao+.condicao{border-top:1px solid var(--fio)}
.escopo>*{flex:0 1 50%}.ponto{padding-left:15px;text-indent:-15px}.ponto b{display:inline-block;width:15px;text-indent:0}.sim{color:#0d9488}.nao{color:#dc2626}
.clausula{font-size:10.5px}.clausula+.clausula{margin-top:9px}.clausula .strong{margin-bottom:2px;color:var(--tinta)}
.destacado{position:relative;padding:8px 16px;border:1px solid var(--fio);border-left:3px solid var(--c);border-radius:var(--raio);font-size:11px;overflow:hidden}
.destacado:before,.chave:before{content:"";position:absolute;inset:0;background:var(--c);opacity:.035;pointer-events:none}
.chamada{margin-bottom:5px;font-size:10px;font-weight:800;letter-spacing:.08em;text-transform:uppercase;color:var(--c)}
.banco .cresce>*+*{margin-top:4px}.banco .lado{flex-wrap:wrap}.chave{position:relative;display:inline-block;padding:6px 12px;border-radius:6px;overflow:hidden}.chave:before{opacity:.1}.chave .rotulo{margin:0;color:var(--c)}
.pix{position:relative;margin-left:auto;text-align:center}.qr{flex:none;width:110px;height:110px;background:#fff}.qr svg{display:block;width:100%;height:100%}
.convite a{font-weight:700;color:var(--c);word-break:break-all}
.online{border:1.5px solid var(--c);border-radius:8px;overflow:hidden;font-size:11px}.online .chamada{margin:0;padding:7px 14px;background:var(--c);color:#fff}.online .lado{padding:12px 14px}.online .qr{width:104px;height:104px}.online .fino{margin-top:6px;word-break:break-all}
.manutencao{--c:#ea580c;border-left-width:4px;break-inside:auto}.manutencao .chamada,.parte>.subtitulo{break-after:avoid}.parte{margin-top:8px}.campos{display:flex;flex-wrap:wrap;gap:6px 26px}.campo .rotulo{margin:0;font-weight:400}.laudo>.subtitulo{color:#ea580c}.relatorio>.subtitulo{color:#16a34a}
.fileira+.fileira{margin-top:8px}.foto{height:100%;border:1px solid var(--fio);border-radius:var(--raio);overflow:hidden}.foto img{display:block;width:100%;max-height:var(--foto,130px);object-fit:cover}.legenda{margin:0;padding:6px 9px;font-size:10px}
.planta{display:block;width:100%;max-height:760px;margin-bottom:8px;object-fit:contain;border:1px solid var(--fio);border-radius:var(--raio)}.simbolo{display:flex;align-items:center;gap:6px;font-size:10px}.simbolo img{width:16px;height:16px}.simbolo .selo{background:#00B7C2;color:#fff;white-space:normal}.cabos{margin-top:8px;padding-top:6px;border-top:1px solid var(--fio)}
.bloco:empty{display:none}.junto,.assinaturas{break-before:avoid}.assinaturas{margin-top:10px}.assinaturas .corpo{--traco:64px;display:flex;gap:8%}.assinaturas .assinado{--traco:88px}.assinante{flex:1;min-width:0;text-align:center}.assinaturas .data{font-size:11px;font-weight:700;text-align:center}
.traco{display:flex;align-items:flex-end;justify-content:center;height:var(--traco);padding-bottom:3px}.traco img{max-height:100%;object-fit:contain}.quem{padding-top:5px;border-top:1.5px solid #94a3b8}
@media print{html>body{padding-bottom:0}}#pdf-folha~.rodape{position:fixed;left:0;right:0;bottom:0;margin:0 10px}#pdf-folha tfoot{visibility:hidden}.rodape{padding-top:8px;font-size:8px;color:var(--suave)}.rodape a{white-space:nowrap}.rodape .lado{gap:8px;padding-top:6px;border-top:1px solid var(--fio)}.rodape .links{text-align:right}
.na-tela{position:fixed;left:0;right:0;bottom:-14mm;margin:0 10mm}
.basico img{height:13px;max-width:60px;object-fit:contain}.sobrio img{width:18px;height:18px;object-fit:contain}.completo img{width:24px;height:24px;object-fit:contain}.rodape .completo{border-top:2px solid var(--c)}`;

const AVISO_EM_CAIXA = '.a-vista{padding:5px 8px;border-radius:6px;background:#fffbeb;text-align:center}';

export const ESTILO_DO_TEMPLATE: Record<Template, string> = {
  classic: `
body{--logo:64px;--raio:6px}.logo{border-radius:14px}.cabecalho{padding:2px 0 8px;border-bottom:2px solid #0f172a14}.faixa{padding-block:9px}.itens,.totais,.destacado{margin-top:8px}
.ao-centro{text-align:center}.ao-centro .contatos{width:160px}.ao-centro .contatos:first-child,.a-direita .contatos{text-align:left}.a-direita{text-align:right}
.cliente{padding:0 2px}
.itens .section-title{margin:0;padding:5px 12px;border-radius:6px 6px 0 0;background:var(--c);color:#fff}.itens table{margin:0}
.itens tr:nth-child(even) td{background:var(--fundo)}td.posicao,.itens .valor{color:var(--c);font-weight:800}
.condicoes .caixa{padding:0;border:0;border-radius:0;background:none}.condicoes .prazo+.prazo{padding-left:16px;border-left:1px solid var(--fio)}
.condicoes .corpo>*+*,.condicoes .corpo>*+.caixa{margin-top:5px;padding-top:5px;border-top:1px solid var(--fio)}
.condicao+.condicao{border:0}.condicao .fino{padding-left:13px}.meios .pre{font-weight:700}
.assinaturas{padding-top:8px;border-top:1px solid var(--fio)}`,

  moderno: `
body{--logo:58px;--raio:14px;--foto:115px}.cabecalho{border-bottom:2px solid #0f172a1a}.contatos{width:190px}.pdf-empresa{font-weight:900;letter-spacing:-.02em}
.faixa{padding:15px 22px;background:radial-gradient(circle at 100% 0,#ffffff1f 0 70px,#ffffff0f 70px 130px,transparent 130px),var(--c)}.numero{font-size:23px;font-weight:900;letter-spacing:-.02em}
.itens .section-title{margin:0 0 6px;text-transform:uppercase;letter-spacing:.06em}
.item{margin-bottom:5px;padding:6px 14px;border:1px solid var(--fio);border-radius:10px;box-shadow:inset 4px 0 var(--c)}.item .valor{font-size:1.3em;font-weight:900}.item .valor,.item .duracao{color:var(--c)}
.totals{width:340px}${AVISO_EM_CAIXA}
.condicoes,.clausulas,.assinaturas{border:1px solid var(--fio);border-radius:14px;overflow:hidden}.secao>.corpo{padding:9px 14px}
.condicoes>.section-title,.clausulas>.section-title,.assinaturas>.section-title{margin:0;padding:7px 16px;border:0;background:#0f172a;color:#fff}
.condicoes .caixa{border:0;border-radius:10px}.condicoes .meios{background:#0f172a;color:#fff;--suave:#94a3b8}.condicoes .garantia{background:none;border-top:1px solid var(--fio);border-radius:0}
.fotos>.section-title{border-bottom:2px solid #0f172a;text-transform:uppercase;color:var(--suave)}.foto{border:0;background:#0f172a;color:#e2e8f0}.foto img{opacity:.92}
.assinaturas{border-color:#0f172a;background:var(--fundo)}.assinaturas>.section-title{text-transform:uppercase}.assinaturas .corpo{gap:4%}.quem{border-top:2px solid #0f172a}`,

  clean: `
body{--logo:42px;--raio:0px;--foto:110px}.logo{border-radius:10px}
.cabecalho{position:relative;margin-bottom:4px;padding:8px 0 12px;border-bottom:2px solid #0f172a}.cabecalho:after{content:"";position:absolute;left:0;right:0;bottom:-5px;border-top:1px solid var(--c)}
.pdf-empresa{font-weight:600;letter-spacing:.14em;text-transform:uppercase}.identidade .fino{font-style:italic}.cabecalho .data{align-self:flex-end;width:110px;font-weight:700;font-style:italic;text-align:right}
.faixa{padding:10px 0;border-bottom:2px solid var(--c)}.numero{font-size:26px;font-weight:300}.cliente{margin-top:12px}.secao,.itens{margin-top:17px}
.itens .section-title{margin:0;padding-bottom:6px;border-bottom:2px solid #0f172a}th{background:none;border-bottom:1px solid var(--fio)}.itens td{padding:6px 8px}.itens tr>:first-child{padding-left:0}.itens tr>:last-child{padding-right:0}.itens .nome{font-weight:600}
.totals{padding-top:8px;border-top:2px solid #0f172a}.composicao{padding-bottom:8px;border-bottom:1px solid var(--fio)}.total{border:0;margin:0}.total .val{color:var(--c)}
.secao>.section-title{border-bottom-color:#0f172a}.condicoes .caixa{background:none}.condicoes .prazo,.condicoes .pagamento:not(.meios){padding:2px 0;border:0}.condicoes .observacoes{border:0;background:var(--fundo)}
.pagamento:not(.meios)>.rotulo{padding-bottom:4px;border-bottom:1px solid var(--fio)}.condicao,.condicao+.condicao{margin-top:5px;padding:7px 14px;border:0;background:var(--fundo)}.condicao i{position:absolute;inset:0 auto 0 0;width:3px}
.clausulas{--c:#475569}.clausulas .corpo{padding:12px 14px;background:var(--fundo)}.foto{border:0}.legenda{padding-left:0;color:var(--suave)}
.assinaturas{border-top:2px solid #0f172a}.assinaturas .corpo{gap:0}.assinaturas .data{width:14%;padding-top:calc(var(--traco) - 8px)}.quem{border-top:1px solid #0f172a}`,

  compact: `
body{--logo:38px;--raio:4px;--foto:110px;--fio:#cbd5e1;padding:4px 6px;font-size:10px;line-height:1.25}th{font-size:8px}#pdf-footer-fixo{margin-left:6px;margin-right:6px}
.cabecalho{padding:6px 0 2px;text-align:center}.logo{max-width:72px;margin-bottom:3px;border-radius:99px}.pdf-empresa{letter-spacing:.12em;text-transform:uppercase}.fino{font-size:9px}
.faixa{margin:0;padding:7px;border:1px dashed #94a3b8;text-align:center}.numero{font-size:13px;letter-spacing:.06em}.assunto,.corpo,.clausula{font-size:10px}
.cliente,.secao,.itens,.destacado{margin-top:8px}.section-title{margin:0;letter-spacing:.08em;text-transform:uppercase}.item{padding:2px 0}.item .lado{align-items:baseline}
#sec-servicos+#sec-totais .totais>.ticket-dash:first-child,#sec-materiais+#sec-totais .totais>.ticket-dash:first-child{display:none}
.totais{margin:0}.trow{padding:1px 0}.total{margin:0;padding:0;border:0}.a-vista{padding-top:4px;border-top:1px dashed #94a3b8;text-align:center}
.condicoes .corpo>*+*{margin-top:6px}.condicoes .caixa{padding:0;border:0;background:none}.condicoes .observacoes{padding:6px 8px;background:var(--fundo)}
.destacado{padding:7px 10px;font-size:10px}.assinaturas .corpo{--traco:64px;gap:4%}.traco img{max-height:36px;max-width:160px}.quem{border-top:1px dashed #475569}.rodape .sobrio{border-top-style:dashed}`,

  catalogo: `
body{--logo:54px;--raio:12px;--fundo:#fffaf5;--fio:#f3e4d4}
.cabecalho{--tinta:#fff;--suave:#ffffffe6;margin-top:2px;padding:15px 22px;border-radius:12px;background-image:linear-gradient(115deg,#0000004d,#00000014)}.contatos{width:170px}
.logo{border:2px solid #ffffff59;border-radius:10px;background:#ffffffe6}.pilula{background:#ffffff38}.pdf-empresa{font-weight:900}
.faixa{border-left:4px solid var(--c);border-radius:0 12px 12px 0;background:#fff7ed}.numero{font-size:22px;font-weight:900}.assunto b{color:var(--c)}
.cliente{padding:9px 18px;border:1px solid #fed7aa;border-radius:12px;background:var(--fundo)}.cliente .rotulo{color:var(--c)}.cliente .contatos{width:270px}.cliente .strong{font-weight:800}
.section-title{color:var(--c);letter-spacing:.06em;text-transform:uppercase}.itens .section-title{margin:0 0 6px}.secao>.section-title{padding:8px 0 0;border:0;border-top:2px solid var(--c)}
.item{margin-bottom:5px;padding:6px 14px;border:1px solid var(--fio);border-left:4px solid var(--c);border-radius:4px 10px 10px 4px}.precos{flex:none;width:120px;text-align:right}.item .valor{font-size:1.25em;font-weight:900;color:var(--c)}
${AVISO_EM_CAIXA}.condicoes .pagamento{--suave:#fff;--fio:#ffffff59;flex:1 0 34%;border:0;background:var(--c);color:#fff}.condicoes .prazo{flex:1 1 33%}.condicoes .garantia{background:none}
.clausulas .corpo{padding:12px 14px;border-radius:12px;background:var(--fundo)}.foto{background:#fff7ed}.legenda .strong{color:var(--c)}
.assinaturas .corpo{gap:4%}.assinante{padding:0 14px 8px;border-left:3px solid var(--c);border-radius:4px 10px 10px 4px;background:var(--fundo)}.assinante+.assinante{--c:#64748b}.quem{border-color:var(--c)}.quem .strong{color:var(--c)}`,

  elite: `
@page{background:#0a0e1a}html{background:#0a0e1a}
body{--c:#0e7490;--tinta:#f1f5f9;--suave:#8b93a7;--fio:#ffffff1a;--fundo:#ffffff09;--logo:44px;--raio:12px;--foto:120px}
.cabecalho{margin:2px 0 6px;padding:12px 20px;border-radius:14px;box-shadow:inset 4px 0 #22d3ee}.logo{border:1px solid var(--fio);border-radius:10px;background:#f8fafc}.cabecalho .data{width:90px;font-weight:700;text-align:right;color:var(--tinta)}
.elite-label{color:#67e8f9}.faixa{margin-top:8px;padding:14px 20px;border:1px solid #22d3ee40;background:linear-gradient(120deg,#0f4252,#0c1a2b 70%)}.numero{font-size:24px;font-weight:300;color:#f1f5f9}.assunto{color:#a9b4c8}.cliente{margin-top:8px;padding:9px 20px}
.section-title{margin:0 0 6px;padding-bottom:5px;border-bottom:1px solid var(--fio);letter-spacing:.1em;text-transform:uppercase;color:var(--suave)}
.elite-th{font-size:8px;border-bottom-width:1px}.elite-td-even{background:#ffffff05}.itens td{border-color:#ffffff0f}.itens .lado{gap:2px;align-items:flex-start}.itens .ficha{background:#22d3ee1f;color:#67e8f9}.elite-price{font-weight:900;color:#67e8f9}
.totals{width:350px}.desconto>*{color:#4ade80}.elite-total-box{margin-top:6px;padding:8px 16px;border:1px solid #22d3ee59;border-radius:14px;background:linear-gradient(135deg,#22d3ee33,#22d3ee00),#103a47;--suave:#a9b4c8}
.total{margin:0;padding:0;border:0;color:#f1f5f9}.total .val{color:#67e8f9}.a-vista{padding:5px 8px;border-radius:6px;background:#fbbf241a;color:#fbbf24;text-align:center}
.condicao .strong,.quem .strong{color:var(--tinta)}.sim{color:#2dd4bf}.nao{color:#f87171}.clausulas .corpo,.assinaturas{padding:9px 14px;border:1px solid var(--fio);border-radius:12px;background:var(--fundo)}.foto{background:var(--fundo)}
.assinaturas .corpo{gap:0}.assinante{padding:0 14px}.assinante+.assinante{border-left:1px solid var(--fio)}.traco img{max-height:80px;padding:3px 8px;border-radius:6px;background:#f1f5f9}.quem{border-top:1px solid #ffffff40}`,
};
