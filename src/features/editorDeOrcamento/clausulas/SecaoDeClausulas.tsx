import { useState } from 'react';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { useValor } from '../estado/contexto';
import { FieldLabel } from '../pecas/campos';
import { Moldura } from '../pecas/Moldura';
import { Secao } from '../pecas/Secao';
import { FolhaDaClausula } from './FolhaDaClausula';
import { FolhaDoBanco, useSugestoes } from './FolhaDoBanco';
import type { Clausula } from './modelos';

const PEQUENO = { tamanho: 20, style: { width: 32, height: 36 } };

export function SecaoDeClausulas() {
  const [clausulas, mudar] = useValor('clausulas');
  const sugestoes = useSugestoes();
  /** The bank, or the place of the clause in its form; a new one has the place after the last. */
  const [aberta, setAberta] = useState<'banco' | number | null>(null);
  const aoFechar = () => setAberta(null);
  const { length } = clausulas;
  const trocar = (de: number, quantas: number, ...novas: Clausula[]) =>
    mudar([...clausulas.slice(0, de), ...novas, ...clausulas.slice(de + quantas)]);
  const openClausulasModal = () => setAberta('banco');
  const abrirEditarClausula = (i: number) => setAberta(i);
  const updateClausula = (i: number, clausula: Clausula) => trocar(i, 1, clausula);
  const removeClausula = (i: number) => trocar(i, 1);
  const moveClausulaUp = (i: number) => moveClausulaDown(i - 1);
  const moveClausulaDown = (i: number) => trocar(i, 2, ...clausulas.slice(i, i + 2).reverse());
  return (
    <Secao
      titulo={length > 0 ? `Cláusulas contratuais (${length})` : 'Cláusulas contratuais'}
      icone="clipboard-text-outline"
      defaultOpen={false}
      dotColor={length > 0 && 'sucesso'}
    >
      <Linha>
        <Coluna flex>
          <FieldLabel label="CLÁUSULAS" />
        </Coluna>
        <Button title="Banco" rotulo="Banco de cláusulas" variant="outline" size="sm" onPress={openClausulasModal} />
        <Button title="+ Nova" size="sm" onPress={() => setAberta(length)} />
      </Linha>
      {length === 0 && (
        <Moldura>
          <Texto centro>Nenhuma cláusula adicionada ainda.</Texto>
          <Texto tipo="legenda" centro>
            Use o Banco de cláusulas ou crie uma personalizada.
          </Texto>
        </Moldura>
      )}
      {clausulas.map(({ titulo, texto }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a clause is known by its place, and its card has no state
        <Moldura key={i} style={{ gap: 2, paddingTop: 4 }}>
          <Linha gap={2}>
            <Texto tipo="rotulo" flex>
              Cláusula {i + 1}
            </Texto>
            <Link texto="Editar" onPress={() => abrirEditarClausula(i)} />
            <BotaoDeIcone
              {...PEQUENO}
              icone="arrow-up"
              rotulo="Mover cláusula para cima"
              disabled={i === 0}
              onPress={() => moveClausulaUp(i)}
            />
            <BotaoDeIcone
              {...PEQUENO}
              icone="arrow-down"
              rotulo="Mover cláusula para baixo"
              disabled={i === length - 1}
              onPress={() => moveClausulaDown(i)}
            />
            <BotaoDeIcone
              {...PEQUENO}
              icone="close"
              cor="perigo"
              rotulo="Remover cláusula"
              onPress={() => removeClausula(i)}
            />
          </Linha>
          <Texto tipo="destaque">{titulo}</Texto>
          <Texto tipo="legenda" linhas={4}>
            {texto}
          </Texto>
        </Moldura>
      ))}
      {aberta === 'banco' && <FolhaDoBanco sugestoes={sugestoes} aoFechar={aoFechar} />}
      {typeof aberta === 'number' && (
        <FolhaDaClausula
          nova={aberta === length}
          inicial={clausulas[aberta] ?? { titulo: '', texto: '' }}
          aoSalvar={(clausula) => updateClausula(aberta, clausula)}
          aoFechar={aoFechar}
        />
      )}
    </Secao>
  );
}
