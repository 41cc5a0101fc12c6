import { ScrollView, StyleSheet, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { Folha } from '@/ui/folhas/Folha';
import { Loading } from '@/ui/tela/Loading';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { haExclusaoACaminho, listarLixeira, type NaLixeira, restaurar, sincronizarSePuder } from '../lixeira';
import { useEnviando } from '../useEnviando';

const resumo = ({ cliente_nome, dias_restantes: dias }: NaLixeira) =>
  `${cliente_nome || 'Sem cliente'} · ${dias === 1 ? 'resta 1 dia' : `restam ${dias} dias`}`;

export function Lixeira({ aoFechar, aoRestaurar }: { aoFechar: () => void; aoRestaurar: () => unknown }) {
  const lixeira = useConsulta(
    async () => ({ aCaminho: await haExclusaoACaminho(await getDb()), projetos: await listarLixeira() }),
    { filtros: [useEnviando()] },
  );
  const { aCaminho, projetos } = lixeira.dados ?? {};
  const trazer = useAcao(
    async (id: number) => {
      const recusa = await restaurar(id);
      if (recusa) return alertar('Não restaurado', recusa);
      lixeira.mudar((antes) => ({ ...antes, projetos: antes.projetos.filter((projeto) => projeto.id !== id) }));
      await sincronizarSePuder();
      await aoRestaurar();
    },
    { porLinha: (id) => id },
  );

  return (
    <Folha visible onClose={aoFechar} titulo="Lixeira">
      <Texto cor="secundario">
        Projetos excluídos ficam aqui por 30 dias. Depois são apagados de vez, com as fotos.
      </Texto>
      <View style={estilos.conteudo}>
        {lixeira.estado === 'falhou' && (
          <Texto cor="perigo" centro role="alert">
            Sem conexão: a lixeira fica no servidor. Tente de novo com internet.
          </Texto>
        )}
        {lixeira.estado === 'carregando' && <Loading />}
        {aCaminho && (
          <Texto cor="secundario" centro>
            O projeto excluído está a caminho da lixeira…
          </Texto>
        )}
        {projetos?.length === 0 && !aCaminho && (
          <Texto cor="secundario" centro>
            A lixeira está vazia.
          </Texto>
        )}
        {projetos?.length ? (
          <ScrollView style={estilos.lista} contentContainerStyle={{ gap: spacing.lg }}>
            {projetos.map((projeto) => (
              <Linha key={projeto.id} gap="md">
                <Coluna flex gap={2}>
                  <TextoCortado tipo="destaque" linhas={2}>
                    {projeto.nome}
                  </TextoCortado>
                  <Texto tipo="legenda">{resumo(projeto)}</Texto>
                </Coluna>
                <Button
                  title="Restaurar"
                  rotulo={`Restaurar ${projeto.nome}`}
                  variant="outline"
                  size="sm"
                  loading={trazer.ocupadaEm(projeto.id)}
                  onPress={() => trazer.executar(projeto.id)}
                />
              </Linha>
            ))}
          </ScrollView>
        ) : null}
      </View>
      <Button title="Fechar" variant="secondary" onPress={aoFechar} />
    </Folha>
  );
}

const estilos = StyleSheet.create({
  conteudo: { flexShrink: 1, minHeight: 96, justifyContent: 'center', marginVertical: spacing.lg },
  lista: { flexGrow: 0, maxHeight: 360 },
});
