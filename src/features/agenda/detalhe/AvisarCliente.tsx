import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { lerRegistro } from '@/core/json';
import { lerLinhaDaConfig } from '@/negocio/agenda/configuracao';
import { MENSAGENS, type Mensagem, preencher, textosDaEmpresa } from '@/negocio/visitas/mensagens';
import { alertar } from '@/platform/alertas';
import { useCarga } from '@/ui/tela/useCarga';
import { abrirWhatsApp } from '@/ui/textos/contato';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { type Detalhe, dadosDasMensagens, horaLocal } from './informacoes';
import { minutosAte } from './rota';

async function lerDaEmpresa(bd: Banco) {
  const { nome } = lerRegistro<{ nome: string }>(await configGet(bd, 'empresa_pdf_cache'));
  return { nome, modelos: textosDaEmpresa(String((await lerLinhaDaConfig(bd))?.mensagens ?? '')) };
}

/** The prepared messages, each one tap away from WhatsApp. Sending records nothing. */
export function AvisarCliente({ dados, fone }: { dados: Detalhe; fone: string }) {
  const empresa = useCarga(lerDaEmpresa).dados;
  const minutosViagem = useCarga(() => minutosAte(dados), {
    assunto: [dados.latitude, dados.longitude],
  }).dados;
  const escrever = ({ texto }: Mensagem) =>
    preencher(texto, { ...dadosDasMensagens(dados), empresa: empresa?.nome, minutosViagem });
  return (
    <Coluna>
      <Linha entre>
        <Texto tipo="rotulo">AVISAR O CLIENTE</Texto>
        {dados.avisado_em ? (
          <Texto tipo="legenda" cor="sucesso">{`avisado às ${horaLocal(dados.avisado_em)}`}</Texto>
        ) : null}
      </Linha>
      <Fileira>
        {(empresa?.modelos ?? MENSAGENS).map((modelo) => (
          <Chip
            key={modelo.chave}
            role="button"
            label={modelo.rotulo}
            icone={modelo.ico}
            selected={false}
            onPress={() => abrirWhatsApp(fone, escrever(modelo))}
            onLongPress={() => alertar(modelo.rotulo, escrever(modelo))}
          />
        ))}
      </Fileira>
      <Texto tipo="legenda" tamanho="xs">
        Toque para abrir o WhatsApp com o texto pronto · segure para ler antes
      </Texto>
    </Coluna>
  );
}
