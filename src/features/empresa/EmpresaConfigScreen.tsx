import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';
import { useAppStore } from '@/core/session/estado';
import { alertar } from '@/platform/alertas';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useEstavel } from '@/ui/tela/useEstavel';
import { podeDescartar, useDeixarSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Link } from '@/ui/widgets/Toque';
import { FolhaDoTipo } from './dados/FolhaDoTipo';
import { type Abertas, Secoes } from './dados/Secoes';
import { useEmpresa } from './dados/useEmpresa';

const NAO_SALVOU = {
  texto: 'Você mudou os dados da empresa e ainda não salvou.',
  deIdaEVolta: ['NichosOnboarding'],
};

/** The identity that the company's quotes and documents show. A first sign-in ends here. */
export function EmpresaConfigScreen({ navigation }: PropsTela<'EmpresaConfigMain'>) {
  const primeiroLogin = useAppStore((estado) => estado.primeiroLogin);
  const [abertas, setAbertas] = useState<Abertas>({});
  const [trocandoTipo, setTrocandoTipo] = useState(false);

  useEffect(() => {
    if (primeiroLogin) setAbertas((antes) => ({ ...antes, identificacao: true, contato: true, endereco: true }));
  }, [primeiroLogin]);

  const handlePular = useEstavel(async () => {
    if (alterada && !(await podeDescartar(NAO_SALVOU))) return;
    descartar();
    useAppStore.getState().setPrimeiroLogin(false);
    AsyncStorage.removeItem('primeiro_login_pending').catch(() => undefined); // at worst the welcome shows once more
    navigation.navigate('Home');
  });

  const { carga, edicoes, alterada, descartar, editar, assumir, handleSave } = useEmpresa((destino) => {
    setAbertas({});
    if (destino === 'enfileirado')
      alertar(
        'Sem conexão',
        'Os dados foram salvos no aparelho e serão sincronizados automaticamente quando a internet voltar.',
      );
    else if (primeiroLogin)
      alertar(
        'Ótimo começo!',
        'Dados salvos! Agora você pode criar seu primeiro orçamento.',
        [{ texto: 'Ir para o início →', aoPressionar: handlePular }],
        () => undefined, // the back key closes it, and the welcome goes on
      );
    else alertar('Dados salvos!', 'As informações da empresa foram salvas com sucesso.');
  });
  useDeixarSemSalvar(alterada, descartar, NAO_SALVOU);

  return (
    <Tela
      titulo="Dados da Empresa"
      subtitulo={primeiroLogin ? 'Configure sua empresa para começar' : 'Informações legais e de contato'}
      menu
      aba="Menu"
    >
      <Carga carga={carga}>
        {(guardada) => {
          const empresa = { ...guardada, ...edicoes };
          return (
            <Pagina>
              {primeiroLogin && (
                <Aviso
                  tom="marca"
                  icone="hand-wave-outline"
                  titulo="Bem-vindo ao Brovela App!"
                  texto="Preencha os dados da sua empresa para começar. Essas informações aparecerão nos seus orçamentos e PDFs."
                >
                  <Link texto="Pular por agora, completar depois →" onPress={handlePular} />
                </Aviso>
              )}
              <Secoes
                empresa={empresa}
                carga={carga}
                editar={editar}
                abertas={abertas}
                toggleEdit={(secao) => setAbertas((antes) => ({ ...antes, [secao]: !antes[secao] }))}
                abrirModalTipo={() => setTrocandoTipo(true)}
              />
              <Button
                title="Salvar dados da empresa"
                size="lg"
                loading={handleSave.ocupada}
                onPress={handleSave.executar}
              />
              {primeiroLogin && <Button title="Pular por agora →" variant="ghost" onPress={handlePular} />}
              {trocandoTipo && (
                <FolhaDoTipo empresa={empresa} aoAlterar={assumir} aoFechar={() => setTrocandoTipo(false)} />
              )}
            </Pagina>
          );
        }}
      </Carga>
    </Tela>
  );
}
