import { alertar } from './alertas';

export const emNavegador = true;

/** The other tab's user has changed, and this one was started for the user before. */
const recomecar = ({ key }: StorageEvent) => {
  if (key === null || key === 'cofre.auth_token') location.reload();
};

/** Waits until no other tab uses the database, then keeps it for this page. */
function reservarParaEstaAba(nome: string): Promise<void> {
  return new Promise((reservado, falhou) => {
    let aviso: ReturnType<typeof setTimeout> | undefined;
    const ateFecharPagina = () => {
      clearTimeout(aviso);
      removeEventListener('storage', recomecar);
      reservado();
      return new Promise<never>(() => {});
    };
    const esperarAOutra = () => {
      addEventListener('storage', recomecar);
      aviso = setTimeout(
        () => alertar('O aplicativo já está aberto em outra aba', 'Feche aquela aba para continuar nesta.'),
        1000,
      );
      return navigator.locks.request(nome, ateFecharPagina);
    };
    // The time alone proves nothing: a busy page takes more than a second to hear that the reservation is its own.
    navigator.locks
      .request(nome, { ifAvailable: true }, (livre) => (livre ? ateFecharPagina() : esperarAOutra()))
      .catch(falhou);
  });
}

// The database makes its six files only where it finds none: a page left meanwhile would leave too few for ever, and no
// later one could open them. So they are there before it looks. Only a worker may ask for a file in the way that it does.
const SONDA = `onmessage = () => (async () => {
  const raiz = await navigator.storage.getDirectory();
  const pasta = await raiz.getDirectoryHandle('expo-sqlite', { create: true });
  const arquivos = [];
  for await (const arquivo of pasta.values()) arquivos.push(arquivo);
  while (arquivos.length < 6)
    arquivos.push(await pasta.getFileHandle('parte-' + arquivos.length, { create: true }));
  for (const arquivo of arquivos)
    for (;;)
      try {
        (await arquivo.createSyncAccessHandle()).close();
        break;
      } catch (erro) {
        // Both mean that it is in use; the second is Safari's.
        if (!['NoModificationAllowedError', 'InvalidStateError'].includes(erro.name)) throw erro;
        await new Promise((pronto) => setTimeout(pronto, 50));
      }
})().catch(() => {}).then(() => postMessage(''))`;

/** A page that is left gives up its reservation at once, but the database's files only when its worker has stopped. */
async function esperarArquivosLivres(sonda: Worker): Promise<void> {
  const fim = new Promise<void>((pronto) => {
    for (const evento of ['message', 'error']) sonda.addEventListener(evento, () => pronto());
  });
  sonda.postMessage('');
  await Promise.race([fim, new Promise((pronto) => setTimeout(pronto, 10_000))]);
  sonda.terminate();
}

export async function reservarBanco(nome: string): Promise<void> {
  // It gets ready while the page, busy with its start, waits for the reservation.
  const endereco = URL.createObjectURL(new Blob([SONDA], { type: 'text/javascript' }));
  const sonda = new Worker(endereco);
  await reservarParaEstaAba(nome);
  await esperarArquivosLivres(sonda);
  URL.revokeObjectURL(endereco);
}
