import { useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { Vazio } from '../listas/Vazio';
import { PessoaItem } from '../pessoas/PessoaItem';
import type { Pessoa, Relacao } from '../pessoas/pessoas';
import { AREAS, type Area, buscarParaVoce, buscarPessoasETags } from './busca';

const Secao = ({ titulo }: { titulo: string }) => (
  <Texto role="heading" tamanho="md" peso="bold" style={estilos.secao}>
    {titulo}
  </Texto>
);

/** A row keeps its own relation: one that changed on another screen needs a new row. */
const chave = ({ user_id, status }: Pessoa) => `${user_id} ${status}`;

export function DescobrirScreen({ navigation }: PropsTela<'Descobrir'>) {
  const [area, setArea] = useState<Area>();
  const paraVoce = useConsulta(buscarParaVoce);
  const daArea = useConsulta(
    async (): ReturnType<typeof buscarParaVoce> => ({
      pessoas: area ? (await buscarPessoasETags(area.termo)).pessoas : [],
      novos: [],
    }),
    { assunto: [area?.termo], ativa: area !== undefined },
  );
  const carga = area ? daArea : paraVoce;
  const { refreshControl } = useAtualizar(carga.recarregar, { sincronizar: false });
  /** A new follower is often a suggestion too: both rows must tell the same. */
  const aoSeguir = (user_id: number) => (status: Relacao) => {
    const seguida = (outra: Pessoa) => (outra.user_id === user_id ? { ...outra, status } : outra);
    carga.mudar(({ pessoas, novos }) => ({ pessoas: pessoas.map(seguida), novos: novos.map(seguida) }));
  };

  return (
    <Tela
      titulo="Descobrir pessoas"
      voltar
      acoes={
        <BotaoDaBarra icone="magnify" rotulo="Pesquisar na Rede" onPress={() => navigation.navigate('RedeBusca')} />
      }
      naBarra={
        <Fileira>
          <Chip label="Para você" selected={!area} onPress={() => setArea(undefined)} />
          {AREAS.map((outra) => (
            <Chip
              key={outra.termo}
              label={outra.rotulo}
              selected={outra === area}
              onPress={() => (outra === area ? daArea.recarregar() : setArea(outra))}
            />
          ))}
        </Fileira>
      }
    >
      <Carga carga={carga}>
        {({ pessoas, novos }) => (
          <FlatList
            data={pessoas}
            keyExtractor={chave}
            renderItem={({ item }) => <PessoaItem pessoa={item} aoSeguir={aoSeguir(item.user_id)} />}
            ListHeaderComponent={
              <>
                {novos.length > 0 && <Secao titulo="Começaram a seguir você" />}
                {novos.map((pessoa) => (
                  <PessoaItem
                    key={chave(pessoa)}
                    pessoa={pessoa}
                    apoio="Segue você"
                    rotuloSeguir="Seguir de volta"
                    aoSeguir={aoSeguir(pessoa.user_id)}
                  />
                ))}
                <Secao titulo={area ? `Quem trabalha com ${area.rotulo}` : 'Pessoas que você talvez conheça'} />
              </>
            }
            ListEmptyComponent={
              <Vazio
                icone="account-search-outline"
                texto={
                  area
                    ? 'Ninguém encontrado nessa área por enquanto.'
                    : 'Ainda não há sugestões. Use a busca para encontrar alguém do seu ramo.'
                }
              />
            }
            refreshControl={refreshControl}
            contentContainerStyle={estilos.lista}
          />
        )}
      </Carga>
    </Tela>
  );
}

const estilos = StyleSheet.create({
  lista: { paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
  secao: { paddingTop: spacing.lg, paddingBottom: spacing.xs },
});
