import { getDb } from '@/core/db/conexao';
import type { Item } from '@/negocio/orcamentos/tipos';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { removerOferta } from '../ofertas';
import type { DetalheOrcamento } from './detalhe';
import { FolhaDeOferta } from './oferta/FolhaDeOferta';
import { LinhaComAcao } from './oferta/LinhaComAcao';
import { useNovaOferta } from './oferta/useNovaOferta';
import { Secao } from './Secao';
import { Versoes } from './Versoes';

function precoDe({ opcional_sob_consulta, opcional_tipo, total }: Item) {
  if (opcional_sob_consulta) return 'Sob consulta';
  return opcional_tipo === 'brinde' ? 'Cortesia' : fmt.brl(total ?? 0);
}

/** What the client may choose on his page: a version, and items that he did not ask for. */
export function Ofertas({ detalhe, recarregar }: { detalhe: DetalheOrcamento; recarregar: () => Promise<void> }) {
  const nova = useNovaOferta(detalhe.orcamento.id, recarregar);
  const ofertas = detalhe.itens.filter(({ opcional }) => opcional);
  const remover = useAcao(async ({ id, descricao }: Item) => {
    if (!(await confirmar('Remover oferta', `"${descricao}" sai do orçamento.`, { sim: 'Remover', destrutivo: true })))
      return;
    await removerOferta(await getDb(), id);
    await recarregar();
  });
  return (
    <Secao
      chave="link"
      titulo="Ofertas do orçamento"
      icone="cursor-default-click-outline"
      preenchida={detalhe.versoes.length > 1 || ofertas.length > 0}
    >
      <Versoes detalhe={detalhe} recarregar={recarregar} />
      <Divisa />
      <Coluna>
        <Texto tipo="rotulo">OFERTAS</Texto>
        <Texto tipo="legenda">
          Itens que o cliente não pediu e pode aceitar no link. Ficam fora do total até ele marcar.
        </Texto>
        {ofertas.map((oferta) => (
          <LinhaComAcao
            key={oferta.id}
            titulo={oferta.descricao ?? ''}
            detalhe={juntar([precoDe(oferta), Boolean(oferta.aceito) && 'aceito pelo cliente'], '  ·  ')}
            acao="remover"
            cor="perigo"
            onPress={() => remover.executar(oferta)}
          />
        ))}
        {ofertas.length === 0 && (
          <Texto cor="secundario">Nenhuma oferta ainda. Escolha abaixo um item do orçamento para oferecer.</Texto>
        )}
        <Link texto="+ Nova oferta" onPress={nova.abrir} />
      </Coluna>
      <FolhaDeOferta nova={nova} />
    </Secao>
  );
}
