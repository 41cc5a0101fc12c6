import { useEffect, useState } from 'react';
import { getErrorMessage } from '@/core/session/api';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useLeitura } from '@/ui/tela/useLeitura';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { initials } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { COR } from '../cores';
import { estaOnline, timeAgo } from '../formatos';
import { Lista } from '../Lista';
import { AvatarComPonto, Falha } from '../pecas';
import { buscarUsuarios, chaveDoUsuario, emojiDaPlataforma, type UsuarioDev } from './usuarios';

function Resultado({ usuario, onPress }: { usuario: UsuarioDev; onPress: () => void }) {
  const { device_model, app_version, last_seen_at } = usuario;
  const online = estaOnline(last_seen_at);
  const aparelho = juntar([emojiDaPlataforma(usuario) ?? '📱', device_model, app_version && `v${app_version}`], ' ');
  return (
    <Cartao onPress={onPress}>
      <Linha gap="md">
        <AvatarComPonto letras={initials(usuario.nome ?? '')} ponto={online ? 'sucesso' : COR.cinza} />
        <Coluna flex gap={2}>
          <Texto tipo="destaque">{usuario.nome}</Texto>
          <Texto tipo="legenda">{usuario.email}</Texto>
          {usuario.empresa_nome ? <Texto tipo="legenda">{usuario.empresa_nome}</Texto> : null}
          <Texto tipo="legenda">
            {device_model ? `${aparelho} · ` : ''}
            {online ? <Trecho cor="sucesso">Online</Trecho> : timeAgo('suporte', last_seen_at)}
          </Texto>
        </Coluna>
        <Ico name="chevron-right" size={22} color="marca" />
      </Linha>
    </Cartao>
  );
}

export function SuporteCrmScreen({ navigation }: PropsTela<'DevSuporteCrm'>) {
  const [texto, setTexto] = useState('');
  const busca = texto.trim();
  const curta = busca.length < 2;
  // Not asked again on focus: coming back from a user shows the same results.
  const { leitura } = useLeitura(() => buscarUsuarios(busca), { assunto: [texto] });
  const { recarregar, dados } = leitura;
  useEffect(() => {
    if (curta) return;
    const pausa = setTimeout(recarregar, 350);
    return () => clearTimeout(pausa);
  }, [curta, recarregar]);

  return (
    <Tela titulo="Suporte CRM" subtitulo={dados && plural(dados.total, 'resultado')} voltar>
      <CampoDeBusca placeholder="Buscar por nome ou e-mail..." value={texto} onChangeText={setTexto} />
      {curta ? (
        <EmptyState
          icon="headset"
          title="Suporte CRM"
          description={'Digite o nome ou e-mail do usuário\npara ver o histórico de sync e ações.'}
        />
      ) : leitura.estado === 'falhou' ? (
        <Falha texto={getErrorMessage(leitura.erro)} />
      ) : (
        <Lista
          consulta={leitura}
          itens={dados?.itens}
          chave={chaveDoUsuario}
          vazio={{ icon: 'magnify', title: `Nenhum usuário encontrado para "${busca}"` }}
          semPuxar
        >
          {(usuario) => (
            <Resultado
              usuario={usuario}
              onPress={() => navigation.navigate('DevSuporteUsuario', { id: usuario.id_usuario, nome: usuario.nome })}
            />
          )}
        </Lista>
      )}
    </Tela>
  );
}
