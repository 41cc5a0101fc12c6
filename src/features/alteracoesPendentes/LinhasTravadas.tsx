import { StyleSheet } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { rotuloEntidade } from './rotulos';
import { type LinhasTravadas as Grupo, MAXIMO_DE_IDS } from './travadas';

function linha({ tabela, ids, total }: Grupo): string {
  const quantas = total === -1 ? `mais de ${MAXIMO_DE_IDS} linhas` : `${total} linha${total === 1 ? '' : 's'}`;
  return `${rotuloEntidade(tabela)}: ${quantas} · nº ${ids.join(', ')}${total === -1 ? '…' : ''}`;
}

/** Rows that no queued change carries: nobody but the user can say which version is right. */
export function LinhasTravadas({ grupos }: { grupos: readonly Grupo[] }) {
  if (grupos.length === 0) return null;
  const total = grupos.reduce((soma, grupo) => soma + grupo.ids.length, 0);
  return (
    <Cartao faixa="aviso" style={estilos.cartao}>
      <Texto tamanho="lg" peso="bold" role="heading">{`Paradas sem fila (${total})`}</Texto>
      <Texto tipo="legenda">
        Estão marcadas como alteradas neste aparelho, mas não estão na fila de envio: não sobem e também deixam de
        receber o que mudar no servidor.
      </Texto>
      {grupos.map((grupo) => (
        <Texto key={grupo.tabela} selectable>
          {linha(grupo)}
        </Texto>
      ))}
      <Texto tipo="legenda">
        Reenviar o valor daqui ou aceitar o do servidor é decisão de quem olha — aceitar o do servidor descarta a
        alteração local, então o app não faz isso sozinho.
      </Texto>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  cartao: { marginTop: spacing.lg, gap: spacing.sm },
});
