/*
 * Draws one row of a list of people: the left part opens the profile, the right part follows the
 * person. The relation is copied into local state, and `seguir` replaces it once the service has
 * answered, which turns the button into the word "Seguindo". The parent hears of the new relation
 * through `aoSeguir` and need not fetch its list again.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { EM_SILENCIO } from '../constantes';
import { CargoEEmpresa } from './CargoEEmpresa';
import { convite, jaSegue, type Pessoa, type Relacao, seguir } from './pessoas';
import { Selo } from './Selo';

type Props = {
  pessoa: Pessoa;
  /** In place of title, company and reason. */
  apoio?: string;
  /**
   * Wins over the text from `convite`, which is "Seguir de volta" for a "seguidor" and "Seguir"
   * otherwise.
   */
  rotuloSeguir?: string;
  /**
   * Tightens the row: padding 6 instead of 10, and a picture of 40 instead of 46.
   */
  compacto?: boolean;
  aoSeguir?: (relacao: Relacao) => void;
};

/** A person with the button that follows them. It has no side margins: its list gives them. */
export function PessoaItem({ pessoa, apoio, rotuloSeguir, compacto, aoSeguir }: Props) {
  const abrir = useAbrir();
  const [relacao, setRelacao] = useState(pessoa.status);
  // State and callback wait for the answer, so a failed request leaves the button as it was and
  // `aoSeguir` is not called.
  const seguindo = useAcao(async () => {
    const nova = await seguir(pessoa.user_id);
    setRelacao(nova);
    aoSeguir?.(nova);
  }, EM_SILENCIO);
  // An empty `apoio` counts as none, and the title, company and reason show. The company alone is
  // enough to draw its line.
  const { nome, cargo, empresa_nome, motivo } = pessoa;
  return (
    <Linha style={{ paddingVertical: compacto ? 6 : 10 }}>
      <Toque
        rotulo={`Perfil de ${nome}`}
        onPress={() => abrir('PerfilUsuario', { userId: pessoa.user_id })}
        style={estilos.pessoa}
      >
        <Avatar name={nome} uri={resolveMediaUrl(pessoa.foto_url)} size={compacto ? 40 : 46} />
        <Coluna flex gap={0}>
          <Linha quebra gap={6} style={{ rowGap: 0 }}>
            <Texto tipo="destaque" linhas={2} style={estilos.nome}>
              {nome}
            </Texto>
            <Selo selo={pessoa.selo} />
          </Linha>
          {apoio || cargo || empresa_nome ? (
            <Texto tipo="legenda" linhas={2}>
              {apoio || <CargoEEmpresa cargo={cargo} empresa={empresa_nome} slug={pessoa.empresa_slug} />}
            </Texto>
          ) : null}
          {motivo && !apoio ? (
            <Texto tipo="legenda" cor="marca" linhas={1}>
              {motivo}
            </Texto>
          ) : null}
        </Coluna>
      </Toque>
      {jaSegue(relacao) ? (
        <Texto tipo="legenda" peso="semibold">
          Seguindo
        </Texto>
      ) : (
        <Button
          size="sm"
          title={rotuloSeguir ?? convite(relacao)}
          loading={seguindo.ocupada}
          onPress={seguindo.executar}
          style={estilos.botao}
        />
      )}
    </Linha>
  );
}

/**
 * `flex: 1` gives the pressable part the width that the button leaves over.
 */
const estilos = StyleSheet.create({
  pessoa: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  // A seal that does not fit goes beneath the name rather than cut it.
  nome: { flexShrink: 1 },
  botao: { borderRadius: radius.full },
});
