import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { consultarCep } from '@/features/clientes/endereco/consultas';
import { alertar } from '@/platform/alertas';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { maskCEP, soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { enderecoDe } from '../estado/carregar';
import { useEditor, useEstado, useValor } from '../estado/contexto';
import { type Atendimento, SEM_ATENDIMENTO, temAtendimento } from '../formulario';
import { Campo } from '../pecas/campos';
import { FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Moldura } from '../pecas/Moldura';

function linhasDoEndereco(onde: Atendimento): string[] {
  const rua = juntar([onde.atendRua, onde.atendNumero && `nº ${onde.atendNumero}`], ', ');
  return [
    onde.atendRua && juntar([rua, onde.atendComplemento], ' — '),
    juntar([onde.atendBairro, onde.atendCidade && juntar([onde.atendCidade, onde.atendEstado], '/')]),
    onde.atendCep && `CEP ${onde.atendCep}`,
  ].filter(Boolean);
}

function FolhaDeEndereco({ aoFechar }: { aoFechar: () => void }) {
  const { mudar } = useEditor();
  const digitos = soDigitos(useValor('atendCep')[0]);
  const buscarCep = useAcao(
    async () => {
      if (digitos.length !== 8) return;
      const achado = await consultarCep(digitos);
      if (!achado) return alertar('CEP não encontrado', 'Verifique o CEP e preencha o endereço manualmente.');
      // The code of a whole town knows no street.
      mudar({
        ...(achado.logradouro && { atendRua: achado.logradouro }),
        ...(achado.bairro && { atendBairro: achado.bairro }),
        atendCidade: achado.localidade ?? '',
        atendEstado: achado.uf ?? '',
      });
    },
    { aoFalhar: () => undefined }, // without signal, the address is typed
  );
  const limpar = () => {
    mudar(SEM_ATENDIMENTO);
    aoFechar();
  };
  return (
    <FolhaDoEditor
      titulo="Endereço de atendimento"
      subtitulo="Onde o serviço será realizado"
      aoFechar={aoFechar}
      botoes={[
        { title: 'Limpar tudo', onPress: limpar },
        { title: 'Confirmar', onPress: aoFechar },
      ]}
    >
      <Linha>
        <Campo
          campo="atendCep"
          label="CEP"
          keyboardType="number-pad"
          limpar={maskCEP}
          returnKeyType="search"
          onSubmitEditing={() => buscarCep.executar()}
          containerStyle={{ flex: 1 }}
        />
        <Button
          title="Buscar"
          variant="outline"
          disabled={digitos.length !== 8}
          loading={buscarCep.ocupada}
          onPress={buscarCep.executar}
        />
      </Linha>
      <Campo campo="atendRua" label="Logradouro" />
      <LadoALado>
        <Campo campo="atendNumero" label="Número" containerStyle={{ width: 96 }} />
        <Campo campo="atendComplemento" label="Complemento" containerStyle={comLargura(140)} />
      </LadoALado>
      <Campo campo="atendBairro" label="Bairro" />
      <LadoALado>
        <Campo campo="atendCidade" label="Cidade" containerStyle={comLargura(140)} />
        <Campo
          campo="atendEstado"
          label="UF"
          autoCapitalize="characters"
          limpar={(texto) => texto.toUpperCase().slice(0, 2)}
          containerStyle={{ width: 68 }}
          style={{ textAlign: 'center' }}
        />
      </LadoALado>
    </FolhaDoEditor>
  );
}

export function CartaoDoCliente() {
  const { mudar } = useEditor();
  const abrir = useAbrir();
  const ficha = useEstado((estado) => estado.ficha);
  const atendimento = useEstado(useShallow(({ form }) => (temAtendimento(form) ? linhasDoEndereco(form) : [])));
  const [editando, setEditando] = useState(false);
  if (!ficha) return null;
  const definido = atendimento.length > 0;
  const telefone = ficha.celular || ficha.telefone;
  const dados = [telefone && fmt.phone(telefone), ficha.email, ...linhasDoEndereco(enderecoDe(ficha))];
  return (
    <Moldura>
      <Coluna gap={2}>
        <Texto tipo="destaque">{ficha.nome}</Texto>
        {ficha.nome_fantasia ? <Texto cor="secundario">{ficha.nome_fantasia}</Texto> : null}
        <Linha>
          <Badge size="sm" tom="marca" label={ficha.tipo === 'pj' ? 'PJ' : 'PF'} />
          <Texto tipo="legenda">{fmt.cpfCnpj(ficha.cpf_cnpj ?? '')}</Texto>
        </Linha>
        <Texto tipo="legenda">{juntar(dados, '\n')}</Texto>
      </Coluna>
      {definido && (
        <Nota>
          <Texto tipo="rotulo">Endereço de atendimento</Texto>
          <Texto>{atendimento.join('\n')}</Texto>
        </Nota>
      )}
      <Linha quebra entre>
        <Link icone="pencil-outline" texto="Editar cliente" onPress={() => abrir('ClienteEdit', { id: ficha.id })} />
        <Link
          icone="map-marker-outline"
          texto={definido ? 'Trocar endereço' : 'Definir endereço'}
          onPress={() => {
            if (!definido) mudar(enderecoDe(ficha));
            setEditando(true);
          }}
        />
      </Linha>
      {editando && <FolhaDeEndereco aoFechar={() => setEditando(false)} />}
    </Moldura>
  );
}
