import { alertar } from '@/platform/alertas';
import { escolherContato, permitirContatos } from '@/platform/contatos';
import { escolher } from '@/ui/folhas/escolher';

/** Asks for a contact of the phone and, when it has several numbers, for one of them. */
export async function importarDoContato(aplicarNumero: (numero: string, nome: string) => void): Promise<void> {
  if (!(await permitirContatos()))
    return alertar('Permissão necessária', 'Permita o acesso aos contatos para importar o telefone.');
  const contato = await escolherContato();
  if (!contato) return;
  const { nome, telefones } = contato;
  const [unico, outro] = telefones;
  if (!unico) return alertar('Sem telefone', 'Este contato não tem nenhum número cadastrado.');
  if (!outro) return aplicarNumero(unico.numero, nome);
  escolher('Escolha o número', nome || 'Contato', [
    ...telefones.map(({ numero, rotulo }) => ({
      texto: rotulo ? `${rotulo}: ${numero}` : numero,
      aoPressionar: () => aplicarNumero(numero, nome),
    })),
    { texto: 'Cancelar', estilo: 'cancelar' },
  ]);
}
