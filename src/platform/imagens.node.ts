/** Node decodes no pictures: each counts as small enough. */
export const reduzirImagem = async () => false;
