import { useState } from 'react';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useTom } from '@/ui/tema/cores';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Link } from '@/ui/widgets/Toque';
import { CamposDaMaquina, iconeDe } from './taxas/CamposDaMaquina';
import { comMaquina, TAXAS_PADRAO, type Taxas } from './taxas/tabelas';
import { buscarTaxasPublicadas, publicarTaxas } from './taxas/useTaxasCartao';

/** An administrator publishes the card fees that everybody starts from. */
export function TaxasAdminScreen({ navigation }: PropsTela<'TaxasAdmin'>) {
  const publicadas = useConsulta(buscarTaxasPublicadas);
  const [copia, setCopia] = useState<{ taxas: Taxas; lidas: Taxas }>();
  const lidas = copia?.lidas ?? publicadas.dados;
  const taxas = copia?.taxas ?? lidas;
  const mudar = (novas: Taxas) => lidas && setCopia({ taxas: novas, lidas });
  const ambar = useTom('aviso');

  const restaurarTudo = useAcao(async () => {
    const texto = 'Todos os valores voltarão para as taxas de referência do sistema.';
    if (await confirmar('Restaurar todos os padrões?', texto, { sim: 'Restaurar', destrutivo: true }))
      mudar(TAXAS_PADRAO);
  });

  const publicar = useAcao(
    async (lista: Taxas) => {
      await publicarTaxas(lista, lidas ?? lista);
      alertar(
        'Taxas publicadas!',
        'As taxas foram salvas no servidor. Todos os usuários receberão as novas taxas na próxima sincronização.',
      );
      if (navigation.isFocused()) navigation.goBack();
    },
    { mensagem: 'Não foi possível salvar as taxas no servidor. Verifique a conexão.' },
  );

  return (
    <Tela
      titulo="Gerenciar Taxas (Admin)"
      subtitulo="Taxas publicadas aqui se tornam o padrão para todos os usuários"
      voltar
      acoes={taxas && <BotaoDaBarra rotulo="Restaurar tudo" cor="perigo" onPress={restaurarTudo.executar} />}
      rodape={
        taxas && (
          <Button
            title="Publicar taxas para todos os usuários"
            loading={publicar.ocupada}
            onPress={() => publicar.executar(taxas)}
            style={{ backgroundColor: ambar.cheio }}
          />
        )
      }
    >
      <Pagina>
        <Aviso
          tom="aviso"
          texto='Área restrita ao administrador. As taxas salvas aqui serão enviadas a todos os usuários na próxima sincronização. Usuários que tenham personalizado as próprias taxas só serão afetados se clicarem em "Redefinir" na tela de configuração.'
        />
        {publicadas.estado === 'carregando' ? (
          <Loading label="Carregando taxas do servidor..." />
        ) : (
          <Carga carga={publicadas}>{(lidas) => <Maquinas taxas={taxas ?? lidas} aoMudar={mudar} />}</Carga>
        )}
      </Pagina>
    </Tela>
  );
}

const Maquinas = ({ taxas, aoMudar }: { taxas: Taxas; aoMudar: (taxas: Taxas) => void }) =>
  taxas.map((maquina, posicao) => (
    <Cartao
      key={maquina.nome}
      titulo={maquina.nome}
      icone={iconeDe(maquina)}
      direita={
        <Link
          texto="Restaurar padrão"
          onPress={() => aoMudar(comMaquina(taxas, posicao, TAXAS_PADRAO[posicao] ?? maquina))}
        />
      }
    >
      <CamposDaMaquina admin maquina={maquina} aoMudar={(nova) => aoMudar(comMaquina(taxas, posicao, nova))} />
    </Cartao>
  ));
