/*
 * Manages the photo list kept inside each catalogue item, and the single image of a kit. Every
 * change to an item's photos goes through gravarFotos, which saves the list and the cover together
 * and returns the list for the answer. Uploads look the record up twice, before and after the file
 * is stored, because other requests can change it during the wait.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

type Foto = { id: number; url: string };

/**
 * An item that never had a photo has no list, which counts as an empty one.
 */
const fotosDe = (item: Registro) => (item._fotos ?? []) as Foto[];

/** The first photo is the item's cover. */
function gravarFotos(armazem: Armazem, empresa: number, item: Registro, imagens: Foto[]) {
  // The cover is worked out again at each save, so adding, reordering and deleting can't leave it
  // behind; without photos it becomes null.
  armazem.gravar(empresa, 'catalogo', { ...item, _fotos: imagens, imagem_url: imagens[0]?.url ?? null });
  return { ok: true, imagens };
}

/** The photos of items and the image of a kit. */
export const rotasDeFotos: Rotas = ({ app, armazem }) => {
  app.get('/api/app/catalogo/:item/fotos', (c) =>
    c.json({ ok: true, imagens: fotosDe(lerDoUsuario(armazem, c.get('conta'), 'catalogo', c.req.param('item'))) }),
  );

  app.post('/api/app/catalogo/:item/foto', async (c) => {
    const conta = c.get('conta');
    const ler = () => lerDoUsuario(armazem, conta, 'catalogo', c.req.param('item'));
    // Run only for its check: if the lookup fails, it does so before a file is stored.
    ler();
    const url = `/storage/${await guardarArquivo(armazem, conta.empresa, 'catalogo', (await c.req.parseBody()).foto)}`;
    const item = ler(); // it may have changed while the file arrived
    const fotos = [...fotosDe(item), { id: armazem.proximo('catalogo_fotos'), url }];
    return c.json({ ...gravarFotos(armazem, conta.empresa, item, fotos), foto_url: url });
  });

  app.put('/api/app/catalogo/:item/fotos/ordem', async (c) => {
    const conta = c.get('conta');
    const { ids } = await c.req.json();
    if (!Array.isArray(ids)) throw new ErroDoServico(422, 'Informe a ordem das fotos.');
    const item = lerDoUsuario(armazem, conta, 'catalogo', c.req.param('item'));
    // A photo that the phone does not know yet goes to the end.
    const lugar = ({ id }: Foto) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
    // For photos 1, 2, 3 and the ids 3, 1 the places are 1, 2 and 0, which gives 3, 1, 2 and makes
    // photo 3 the cover. The sort is stable, so photos missing from the ids keep their order among
    // themselves.
    const fotos = fotosDe(item).sort((a, b) => lugar(a) - lugar(b));
    return c.json(gravarFotos(armazem, conta.empresa, item, fotos));
  });

  app.delete('/api/app/catalogo/:item/fotos/:foto', (c) => {
    const conta = c.get('conta');
    const item = lerDoUsuario(armazem, conta, 'catalogo', c.req.param('item'));
    // An id that isn't in the list removes nothing, so repeating a deletion gives the same answer.
    // Deleting the first photo makes the next one the cover.
    const ficam = fotosDe(item).filter(({ id }) => id !== Number(c.req.param('foto')));
    return c.json(gravarFotos(armazem, conta.empresa, item, ficam));
  });

  app.post('/api/app/kits/:kit/imagem', async (c) => {
    const conta = c.get('conta');
    const ler = () => lerDoUsuario(armazem, conta, 'kits', c.req.param('kit'));
    ler();
    const caminho = await guardarArquivo(armazem, conta.empresa, 'kits', (await c.req.parseBody()).foto);
    // The kit is read again here, after the wait for the file, so that changes made meanwhile
    // aren't overwritten.
    const { imagem_path } = armazem.gravar(conta.empresa, 'kits', { ...ler(), imagem_path: `/storage/${caminho}` });
    return c.json({ ok: true, imagem_path });
  });
};
