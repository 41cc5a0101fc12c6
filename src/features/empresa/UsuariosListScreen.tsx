import { FlatList } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { juntar, plural } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';
import { Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Link, Toque } from '@/ui/widgets/Toque';
import { Pessoa, SeloDeAtivo, useSouEu } from './usuarios/pecas';
import { iniciais, nivelDe, type Usuario } from './usuarios/regras';
import { definirAtivo, listarUsuarios } from './usuarios/usuarios';

export function UsuariosListScreen({ navigation }: PropsTela<'UsuariosList'>) {
  const meuNome = useAppStore(({ user }) => user?.nome);
  const carga = useCarga(listarUsuarios);
  const { refreshControl } = useAtualizar(carga.recarregar);
  const novo = () => navigation.navigate('UsuarioCreate');

  const alternar = useAcao(async ({ id, nome, ativo }: Usuario) => {
    const verbo = ativo ? 'Desativar' : 'Reativar';
    if (!(await confirmar(`${verbo} usuário`, `${verbo} ${nome}?`, { sim: verbo, destrutivo: Boolean(ativo) }))) return;
    await definirAtivo(await getDb(), id, ativo ? 0 : 1);
    await carga.recarregar();
  });

  return (
    <Tela
      titulo="Usuários"
      subtitulo={juntar([plural(carga.dados?.length ?? 0, 'usuário'), meuNome && `Você: ${primeiroNome(meuNome)}`])}
      menu
      aba="Menu"
      acoes={
        <>
          <BotaoDaBarra icone="plus" rotulo="Novo usuário" onPress={novo} />
          <BellButton />
        </>
      }
    >
      <Carga carga={carga}>
        {(usuarios) => (
          <FlatList
            data={usuarios}
            keyExtractor={({ id }) => String(id)}
            contentContainerStyle={estiloDeLista}
            refreshControl={refreshControl}
            ListEmptyComponent={
              <EmptyState iconName="account-outline" title="Nenhum usuário" actionLabel="+ Convidar" onAction={novo} />
            }
            renderItem={({ item }) => (
              <CartaoDoUsuario
                usuario={item}
                abrir={() => navigation.navigate('UsuarioDetail', { id: item.id })}
                alternar={() => alternar.executar(item)}
              />
            )}
          />
        )}
      </Carga>
    </Tela>
  );
}

function CartaoDoUsuario({ usuario, abrir, alternar }: { usuario: Usuario; abrir: () => void; alternar: () => void }) {
  const souEu = useSouEu(usuario);
  const { ativo, cargo, cargo_nome, comissao_perc } = usuario;
  const nivel = nivelDe(usuario.papel);
  return (
    <Cartao style={!ativo && { opacity: 0.6 }}>
      <Toque onPress={abrir}>
        <Pessoa
          usuario={usuario}
          letras={iniciais(usuario.nome, 2)}
          admin={Boolean(usuario.is_admin)}
          linha={usuario.email}
        >
          <Badge label={cargo_nome || nivel.curto} tom={cargo_nome ? 'marca' : nivel.tom} />
          <SeloDeAtivo ativo={ativo} />
          {cargo ? <Badge label={cargo} tom="marca" /> : null}
          {Number(comissao_perc) > 0 && <Badge label={`${comissao_perc}%`} tom="aviso" />}
        </Pessoa>
      </Toque>
      <Divisa />
      <Linha entre>
        <Link texto="Editar" onPress={abrir} />
        {!souEu && (
          <Link texto={ativo ? '⏸ Desativar' : 'Reativar'} cor={ativo ? 'perigo' : 'sucesso'} onPress={alternar} />
        )}
      </Linha>
    </Cartao>
  );
}
