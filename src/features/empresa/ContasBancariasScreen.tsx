import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useAppStore } from '@/core/session/estado';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { CartaoDaConta } from './contas/CartaoDaConta';
import { atualizarContas, dbListContas, definirPadrao, excluirConta } from './contas/contas';
import { FolhaDaConta } from './contas/FolhaDaConta';
import type { ContaBancaria } from './contas/regras';

/** The accounts and PIX keys into which clients pay; for the quote editor, the choice of one. */
export function ContasBancariasScreen({ navigation, route }: PropsTela<'ContasBancarias'>) {
  const modoSelecao = route.params?.modoSelecao ?? false;
  const carga = useCarga(dbListContas);
  const { recarregar } = carga;
  const [aberta, setAberta] = useState<Partial<ContaBancaria>>();

  useFocusEffect(
    useCallback(() => {
      atualizarContas().then(recarregar, () => undefined); // without signal, the phone's own list serves
    }, [recarregar]),
  );

  const abrirNova = () => setAberta({ padrao: carga.dados?.length === 0 });
  const abrirEditar = (conta: ContaBancaria) => setAberta(conta);

  const escolher = ({ id, apelido, banco_codigo, banco_nome, chave_pix }: ContaBancaria) => {
    useAppStore.getState().setPendingContaBancaria({ id, apelido, banco_codigo, banco_nome, chave_pix });
    navigation.goBack();
  };

  const handleSetPadrao = useAcao(async (id: number) => {
    await definirPadrao(id);
    carga.mudar((contas) => contas.map((conta) => ({ ...conta, padrao: conta.id === id })));
  });

  const handleExcluir = useAcao(
    async (id: number) => {
      if (
        !(await confirmar('Excluir conta', 'Confirma a exclusão desta conta bancária?', {
          sim: 'Excluir',
          destrutivo: true,
        }))
      )
        return;
      await excluirConta(id);
      await recarregar();
    },
    { porLinha: (id) => id },
  );

  const renderConta = (conta: ContaBancaria) => (
    <CartaoDaConta
      key={conta.id}
      conta={conta}
      onPress={() => (modoSelecao ? escolher(conta) : abrirEditar(conta))}
      acoes={
        !modoSelecao && (
          <>
            {!conta.padrao && (
              <Link
                texto="Definir padrão"
                disabled={handleSetPadrao.ocupada}
                onPress={() => handleSetPadrao.executar(conta.id)}
              />
            )}
            <Link texto="Editar" onPress={() => abrirEditar(conta)} />
            <Link
              texto="Excluir"
              cor="perigo"
              disabled={handleExcluir.ocupadaEm(conta.id)}
              onPress={() => handleExcluir.executar(conta.id)}
            />
          </>
        )
      }
    />
  );

  return (
    <Tela
      titulo={modoSelecao ? 'Selecionar Conta' : 'Contas Bancárias'}
      voltar
      acoes={<BotaoDaBarra rotulo="+ Nova" aria-label="Nova conta" onPress={abrirNova} />}
    >
      <Carga carga={carga}>
        {(contas) =>
          contas.length === 0 ? (
            <EmptyState
              iconName="bank-outline"
              title="Nenhuma conta cadastrada"
              description="Adicione suas contas bancárias e chaves PIX para incluir os dados de pagamento nos orçamentos."
              actionLabel="+ Adicionar conta"
              onAction={abrirNova}
            />
          ) : (
            <Pagina>
              <Texto cor="secundario">
                A conta padrão aparece automaticamente nos novos orçamentos. Você pode trocar por conta específica em
                cada orçamento.
              </Texto>
              {contas.map(renderConta)}
              <Button title="+ Adicionar nova conta" variant="outline" onPress={abrirNova} />
            </Pagina>
          )
        }
      </Carga>
      {aberta && (
        <FolhaDaConta
          conta={aberta}
          aoFechar={() => setAberta(undefined)}
          aoSalvar={async () => {
            await recarregar();
            setAberta((atual) => (atual === aberta ? undefined : atual));
          }}
        />
      )}
    </Tela>
  );
}
