/** What follows a write that went through. Its failure is not told as the write's: the user would save a second time. */
export async function depois(tarefa: () => unknown) {
  try {
    await tarefa();
  } catch (erro) {
    console.warn('[agenda] depois de salvar:', erro);
  }
}
