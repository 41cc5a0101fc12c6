import type { ReactNode } from 'react';
import { useAppStore } from '@/core/session/estado';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { NIVEIS, type Usuario } from './regras';

export const useSouEu = ({ id }: Usuario) => useAppStore(({ user }) => user?.id === id);
export const useSouDesenvolvedor = () => useAppStore(({ user }) => user?.papel === 'desenvolvedor');

export const SeloDeAtivo = ({ ativo }: Pick<Usuario, 'ativo'>) =>
  ativo ? <Badge label="Ativo" tom="sucesso" /> : <Badge label="Inativo" tom="perigo" />;

type PropsDaPessoa = { usuario: Usuario; letras: string; admin: boolean; linha: string | null; children: ReactNode };

/** A user's initials, name and second line, with his badges beneath. */
export function Pessoa({ usuario, letras, admin, linha, children }: PropsDaPessoa) {
  const souEu = useSouEu(usuario);
  return (
    <Linha gap="md" topo>
      <Avatar letras={letras} tom={admin ? 'info' : 'marca'} size={44} />
      <Coluna flex gap="xs">
        <Texto tipo="destaque">
          {usuario.nome || 'Sem nome'}
          {souEu && <Trecho cor="secundario"> (você)</Trecho>}
        </Texto>
        {linha ? (
          <Texto tipo="legenda" linhas={1}>
            {linha}
          </Texto>
        ) : null}
        <Linha gap="xs" quebra>
          {children}
        </Linha>
      </Coluna>
    </Linha>
  );
}

export function EscolhaDoNivel({ valor, aoMudar }: { valor: string; aoMudar: (papel: string) => void }) {
  const desenvolvedor = useSouDesenvolvedor();
  return (
    <GrupoDeChips rotulo="NÍVEL DE ACESSO">
      {NIVEIS.filter(({ papel }) => desenvolvedor || papel !== 'desenvolvedor').map(({ papel, rotulo }) => (
        <Chip key={papel} label={rotulo} selected={papel === valor} onPress={() => aoMudar(papel)} />
      ))}
    </GrupoDeChips>
  );
}
