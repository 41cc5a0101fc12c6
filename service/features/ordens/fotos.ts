import type { Armazem, Registro } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import type { Conta } from '@service/base/contas';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

type Formulario = Record<string, string | File>;

const UUID = /^[\da-f-]{36}$/i;

/** Keeps the picture and its record. The same upload sent again gives the first one's record. */
export async function guardarFoto(
  armazem: Armazem,
  { empresa }: Conta,
  { tabela, pasta, chave }: { tabela: string; pasta: string; chave?: unknown },
  { foto }: Formulario,
  dados: Record<string, unknown>,
): Promise<Registro> {
  const unica = chave && `${tabela}:${chave}`;
  const feita = unica ? armazem.lembrar<Registro>(empresa, `feito:${unica}`) : undefined;
  if (feita) return feita;
  const caminho = await guardarArquivo(armazem, empresa, pasta, foto);
  const criado_em = armazem.agora();
  return armazem.umaVez(empresa, unica, () =>
    armazem.gravar(empresa, tabela, { ...dados, path: caminho, uri: `/storage/${caminho}`, criado_em }),
  );
}

/** Pictures of service orders, quotes and products, and the company's own bank of them. */
export const rotasDeFotos: Rotas = ({ app, armazem }) => {
  const os = '/api/app/os/:os';

  app.post(`${os}/foto`, async (c) => {
    const conta = c.get('conta');
    const { id: os_id } = lerDoUsuario(armazem, conta, 'os', c.req.param('os'));
    const formulario: Formulario = await c.req.parseBody();
    const { client_uuid, categoria, legenda = '' } = formulario;
    if (!UUID.test(String(client_uuid))) throw new ErroDoServico(422, 'A foto veio sem a sua chave de envio.');
    const destino = { tabela: 'os_fotos', pasta: 'os_fotos', chave: client_uuid };
    const foto = await guardarFoto(armazem, conta, destino, formulario, { os_id, categoria, legenda, client_uuid });
    return c.json({ ok: true, id: foto.id, url: foto.uri });
  });

  app.put(`${os}/foto/:foto`, async (c) => {
    const conta = c.get('conta');
    const foto = lerDoUsuario(armazem, conta, 'os_fotos', c.req.param('foto'));
    const { legenda } = await c.req.json();
    if (String(legenda ?? '').length > 200) throw new ErroDoServico(422, 'A legenda deve ter até 200 caracteres.');
    armazem.gravar(conta.empresa, 'os_fotos', { ...foto, legenda });
    return c.json({ ok: true });
  });

  app.delete(`${os}/foto/:foto`, (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'os', c.req.param('os'));
    const foto = armazem.ler(conta.empresa, 'os_fotos', Number(c.req.param('foto')));
    if (foto && foto.os_id !== id) throw new ErroDoServico(404, 'Esta foto é de outra ordem de serviço.');
    if (foto) armazem.excluir(conta.empresa, 'os_fotos', foto.id);
    return c.json({ ok: true });
  });

  /** The phone never learnt the id of a picture whose upload may have arrived. */
  app.delete(`${os}/foto-por-chave/:chave`, (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'os', c.req.param('os'));
    const fotos = armazem.filhos(conta.empresa, 'os_fotos', [id]);
    const foto = fotos.find(({ client_uuid }) => client_uuid === c.req.param('chave'));
    if (foto) armazem.excluir(conta.empresa, 'os_fotos', foto.id);
    return c.json({ ok: true });
  });

  app.post('/api/app/banco-fotos', async (c) => {
    const conta = c.get('conta');
    const formulario: Formulario = await c.req.parseBody();
    const { client_uuid: chave, foto: arquivo } = formulario;
    const nome = arquivo instanceof File ? arquivo.name : '';
    const destino = { tabela: 'banco_fotos', pasta: 'banco_fotos', chave };
    const foto = await guardarFoto(armazem, conta, destino, formulario, { nome });
    return c.json({ ok: true, server_id: foto.id, path: foto.path, url: foto.uri });
  });

  app.post('/api/app/orcamentos/:orcamento/fotos/upload', async (c) => {
    const conta = c.get('conta');
    const { id: orcamento_id } = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('orcamento'));
    const formulario: Formulario = await c.req.parseBody();
    const { client_uuid: chave, titulo = '', descricao = null, data_foto = null } = formulario;
    const destino = { tabela: 'orcamento_fotos', pasta: 'fotos_orcamento', chave };
    const dados = { orcamento_id, titulo, descricao, data_foto };
    const foto = await guardarFoto(armazem, conta, destino, formulario, dados);
    return c.json({ ok: true, id: foto.id, url: foto.uri });
  });

  app.post('/api/app/orcamentos/:orcamento/fotos/banco', async (c) => {
    const conta = c.get('conta');
    const { empresa } = conta;
    const { id: orcamento_id } = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('orcamento'));
    const { id_foto } = await c.req.json();
    const { id: banco_servidor_id, nome: titulo, path, uri } = lerDoUsuario(armazem, conta, 'banco_fotos', id_foto);
    armazem.gravar(empresa, 'orcamento_fotos', { orcamento_id, banco_servidor_id, titulo, path, uri });
    return c.json({ ok: true });
  });
};
