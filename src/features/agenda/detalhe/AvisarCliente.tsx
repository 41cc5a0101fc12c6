import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { ehRegistro } from '@/core/db/linhas';
import { minutosEntre } from '@/core/distancias';
import { lerJson } from '@/core/json';
import { lerLinhaDaConfig } from '@/negocio/agenda/configuracao';
import { MENSAGENS, preencher, textosDaEmpresa } from '@/negocio/visitas/mensagens';
import { alertar } from '@/platform/alertas';
import { ultimaPosicao } from '@/platform/localizacao';
import { useCarga } from '@/ui/tela/useCarga';
import { abrirWhatsApp } from '@/ui/textos/contato';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { type Detalhe, dadosDasMensagens, horaLocal, pontoDe } from './informacoes';

async function lerDaEmpresa(bd: Banco) {
  const empresa = lerJson(await configGet(bd, 'empresa_pdf_cache'));
  return {
    modelos: textosDaEmpresa(String((await lerLinhaDaConfig(bd))?.mensagens ?? '')),
    nome: ehRegistro(empresa) ? String(empresa.nome ?? '') : '',
  };
}

async function minutosAte(destino: ReturnType<typeof pontoDe>) {
  const aqui = destino && (await ultimaPosicao());
  return aqui && minutosEntre(aqui.latitude, aqui.longitude, destino.latitude, destino.longitude);
}

/** The prepared messages, each one tap away from WhatsApp. Sending records nothing. */
export function AvisarCliente({ dados, fone }: { dados: Detalhe; fone: string }) {
  const empresa = useCarga(lerDaEmpresa).dados;
  const minutosViagem = useCarga(() => minutosAte(pontoDe(dados)), {
    assunto: [dados.latitude, dados.longitude],
  }).dados;
  const escrever = (texto: string) =>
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
        {(empresa?.modelos ?? MENSAGENS).map(({ chave, rotulo, ico, texto }) => (
          <Chip
            key={chave}
            role="button"
            label={rotulo}
            icone={ico}
            selected={false}
            onPress={() => abrirWhatsApp(fone, escrever(texto))}
            onLongPress={() => alertar(rotulo, escrever(texto))}
          />
        ))}
      </Fileira>
      <Texto tipo="legenda" tamanho="xs">
        Toque para abrir o WhatsApp com o texto pronto · segure para ler antes
      </Texto>
    </Coluna>
  );
}
