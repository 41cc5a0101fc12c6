import { createHash } from 'node:crypto';
import type { Armazem, Registro } from '@service/base/armazem';
import { exigir } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import {
  type Atendimento,
  atendimentoDe,
  conferir,
  type Dados,
  gerencia,
  lerChave,
  PREPARACAO,
  reenviarOs,
  umaVezNaOs,
} from './interacoes';

export const DOCUMENTOS = 'biblioteca_documentos';
const LIMITE_DO_PDF = 10 * 1024 * 1024;

const ordensDe = (documento: Registro) => documento._ordens as number[];

/** The documents of these orders, once for each order. */
export const documentosDas = (armazem: Armazem, empresa: number, ordens: ReadonlySet<unknown>) =>
  armazem.listar(empresa, DOCUMENTOS).flatMap((documento) => {
    const { _ordens, _pdf, ...campos } = documento;
    const download = (os: number) => (_pdf ? `/api/app/os/${os}/preparacao/documentos/${documento.id}/pdf` : '');
    return ordensDe(documento).flatMap((id_os) =>
      ordens.has(id_os) ? { ...campos, id_os, download_url: download(id_os) } : [],
    );
  });

export function guardarDocumento(armazem: Armazem, empresa: number, campos: Dados, ordens: number[], pdf?: Buffer) {
  const sha256 = pdf ? createHash('sha256').update(pdf).digest('hex') : null;
  const _pdf = pdf && `biblioteca/${empresa}/${sha256}.pdf`;
  if (pdf) armazem.db.prepare('INSERT OR REPLACE INTO arquivos VALUES (?, ?, ?)').run(_pdf, 'application/pdf', pdf);
  return armazem.gravar(empresa, DOCUMENTOS, { ...campos, sha256, bytes: pdf?.length ?? 0, _pdf, _ordens: ordens });
}

function lerDocumento({ armazem, empresa }: Atendimento, id: string) {
  const documento = armazem.ler(empresa, DOCUMENTOS, Number(id));
  if (!documento) throw new ErroDoServico(404, 'Este documento não está na biblioteca.');
  return documento;
}

export const rotasDaBiblioteca: Rotas = ({ app, armazem }) => {
  app.post(`${PREPARACAO}/documentos`, async (c) => {
    const atendimento = atendimentoDe(armazem, c);
    exigir(gerencia(atendimento.conta));
    const { client_uuid, autorizado, arquivo, titulo, fabricante, modelo, revisao, fonte_url } =
      await c.req.parseBody();
    const pdf = arquivo instanceof File ? Buffer.from(await arquivo.arrayBuffer()) : undefined;
    conferir(autorizado === '1', 'Confirme a autorização de uso.');
    conferir(String(titulo ?? '').trim(), 'Informe o título do documento.');
    conferir(pdf || fonte_url, 'Envie um PDF ou informe a referência oficial.');
    conferir(!fonte_url || String(fonte_url).startsWith('https://'), 'A referência precisa começar com https://.');
    conferir(
      !pdf || (pdf.length <= LIMITE_DO_PDF && pdf.subarray(0, 5).toString() === '%PDF-'),
      'Envie um PDF de até 10 MB.',
    );
    const { id } = umaVezNaOs(atendimento, lerChave(client_uuid), () => {
      reenviarOs(atendimento);
      const campos = { titulo, fabricante, modelo, revisao, fonte_url };
      return guardarDocumento(armazem, atendimento.empresa, campos, [atendimento.os.id], pdf);
    });
    return c.json({ ok: true, id });
  });

  app.post(`${PREPARACAO}/documentos/:documento`, async (c) => {
    const { remover } = await c.req.json();
    const atendimento = atendimentoDe(armazem, c);
    const { conta, empresa, os } = atendimento;
    exigir(gerencia(conta));
    const documento = lerDocumento(atendimento, c.req.param('documento'));
    const outras = ordensDe(documento).filter((id) => id !== os.id);
    armazem.gravar(empresa, DOCUMENTOS, { ...documento, _ordens: remover ? outras : [...outras, os.id] });
    reenviarOs(atendimento);
    return c.json({ ok: true });
  });

  app.get(`${PREPARACAO}/documentos/:documento/pdf`, (c) => {
    const atendimento = atendimentoDe(armazem, c);
    const documento = lerDocumento(atendimento, c.req.param('documento'));
    const arquivo = armazem.db
      .prepare<[string], { dados: Buffer }>('SELECT dados FROM arquivos WHERE caminho = ?')
      .get(String(documento._pdf));
    if (!arquivo || !ordensDe(documento).includes(atendimento.os.id))
      throw new ErroDoServico(404, 'Este atendimento não tem esse PDF.');
    return c.body(new Uint8Array(arquivo.dados), 200, { 'content-type': 'application/pdf' });
  });
};
