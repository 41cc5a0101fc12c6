export const SEM_ESPACO =
  'O aparelho está sem espaço. Apague fotos ou aplicativos e tente de novo. O que já foi salvo continua guardado.';

/** Whether something could not be written because the storage is full: the database and the files say it differently. */
export const faltouEspaco = (erro: unknown) =>
  /disk is full|ENOSPC|No space left/.test(String(erro)) || String(erro).includes(SEM_ESPACO);
