/*
 * Asks for ten suggestions and shows them as a sideways strip of cards. The fetched list is never
 * edited: follows made here are noted in `marcas`, and each render filters the list against those
 * notes. The follow action runs under the person's id, so one card can be busy while the others
 * still respond.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { EM_SILENCIO } from '../constantes';
import { buscarSugestoes, convite, jaSegue, type Relacao, seguir } from './pessoas';

/** People to follow; whoever is followed from here leaves the strip. */
export function SugestoesCarrossel() {
  const abrir = useAbrir();
  // Until there is an answer `dados` is undefined; the empty list then keeps the whole strip,
  // heading included, off the screen.
  const { dados = [] } = useConsulta(() => buscarSugestoes(10));
  // Keyed by `user_id`. Somebody not followed from here has no entry, which `jaSegue` takes as not
  // followed.
  const [marcas, setMarcas] = useState<Record<number, Relacao>>({});
  const seguindo = useAcao(
    async (id: number) => {
      const relacao = await seguir(id);
      // Built from the newest marks because two follows may end close together: after 7 and then 9
      // the record holds both, where a copy taken at the tap could lose the first.
      setMarcas((antes) => ({ ...antes, [id]: relacao }));
    },
    { ...EM_SILENCIO, porLinha: (id) => id },
  );
  const pessoas = dados.filter(({ user_id }) => !jaSegue(marcas[user_id]));
  // Also reached when the last person has been followed, so no heading is left over an empty row.
  if (pessoas.length === 0) return null;
  return (
    <Coluna gap="xs" style={estilos.faixa}>
      <Linha>
        <Texto role="heading" peso="bold" flex>
          Pessoas que você talvez conheça
        </Texto>
        <Link texto="Ver todas" onPress={() => abrir('Descobrir')} />
      </Linha>
      <Fileira>
        {pessoas.map(({ user_id: userId, nome, foto_url, cargo, empresa_nome, motivo, status }) => (
          <Cartao key={userId} style={estilos.cartao}>
            <Toque onPress={() => abrir('PerfilUsuario', { userId })} style={estilos.pessoa}>
              <Avatar name={nome} uri={resolveMediaUrl(foto_url)} size={54} />
              <Texto peso="bold" linhas={1} style={estilos.nome}>
                {nome}
              </Texto>
              <Texto tipo="legenda" linhas={1}>
                {cargo || empresa_nome || '\u00a0'}
              </Texto>
              <Texto tipo="legenda" cor="marca" linhas={1}>
                {motivo || '\u00a0'}
              </Texto>
            </Toque>
            <Button
              size="sm"
              title={convite(status)}
              loading={seguindo.ocupadaEm(userId)}
              onPress={() => seguindo.executar(userId)}
              style={estilos.botao}
            />
          </Cartao>
        ))}
      </Fileira>
    </Coluna>
  );
}

/**
 * The cards share one width, and a missing title or reason is filled with a non-breaking space.
 * Each card thus keeps the same number of text lines, and the buttons stay level.
 */
const estilos = StyleSheet.create({
  faixa: { paddingHorizontal: spacing.lg, paddingTop: spacing.xs, paddingBottom: spacing.md },
  cartao: { width: 138, padding: 10, gap: 6 },
  pessoa: { alignItems: 'center' },
  nome: { marginTop: spacing.xs },
  botao: { borderRadius: radius.full, minHeight: 32, paddingVertical: 4 },
});
