import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { Carga } from '@/ui/tela/useCarga';
import { useCor } from '@/ui/tema/cores';
import { maskCEP, maskCNPJ } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { TIPOS } from './FolhaDoTipo';
import { ImagemDaAssinatura, Logomarca } from './Imagens';
import {
  type AchadoDoCep,
  type AchadoDoCnpj,
  type CampoDeTexto,
  camposDoCep,
  camposDoCnpj,
  type Edicoes,
  type Empresa,
} from './registro';
import { Campo, Secao } from './Secao';
import { useBuscaDigitada } from './useBuscaDigitada';

export type ChaveDaSecao = 'identificacao' | 'identVisual' | 'contato' | 'endereco' | 'slogan' | 'redes' | 'assinatura';
export type Abertas = Partial<Record<ChaveDaSecao, boolean>>;

const NOMES_NO_CABECALHO = [
  { key: 'fantasia', label: 'Nome Fantasia' },
  { key: 'razao', label: 'Razão Social' },
];

type Props = {
  empresa: Empresa;
  carga: Carga<Empresa>;
  editar: (campos: Edicoes) => void;
  abertas: Abertas;
  toggleEdit: (secao: ChaveDaSecao) => void;
  abrirModalTipo: () => void;
};

export function Secoes({ empresa, carga, editar, abertas, toggleEdit, abrirModalTipo }: Props) {
  const abrir = useAbrir();
  const apagado = useCor('apagado');
  const pf = empresa.tipo_pessoa === 'pf';
  const cnpj = useBuscaDigitada<AchadoDoCnpj>('cnpj', (achado) => editar(camposDoCnpj(achado, empresa)));
  const cep = useBuscaDigitada<AchadoDoCep>('cep', (achado) => editar(camposDoCep(achado)));

  const secao = (chave: ChaveDaSecao, ...campos: (keyof Empresa)[]) => ({
    preenchida: campos.some((campo) => empresa[campo]),
    edicao: { aberta: Boolean(abertas[chave]), alternar: () => toggleEdit(chave) },
  });
  const campo = (
    chave: ChaveDaSecao,
    nome: CampoDeTexto,
    label: string,
    formatar = (texto: string) => texto,
    digitou?: (texto: string) => void,
  ) => ({
    label,
    aberto: Boolean(abertas[chave]),
    value: empresa[nome],
    onChangeText: (texto: string) => {
      editar({ [nome]: formatar(texto) });
      digitou?.(formatar(texto));
    },
  });

  return (
    <>
      <Secao
        titulo="Identificação"
        icone="clipboard-text-outline"
        {...secao('identificacao', 'razao_social', 'cnpj', 'documento')}
      >
        {pf ? (
          <Input label="CPF" value={empresa.documento} editable={false} style={{ color: apagado }} />
        ) : (
          <Campo {...campo('identificacao', 'cnpj', 'CNPJ', maskCNPJ, cnpj.digitou)} keyboardType="numeric" />
        )}
        {cnpj.buscando && <Texto tipo="legenda">Buscando dados do CNPJ...</Texto>}
        <Campo {...campo('identificacao', 'razao_social', TIPOS[pf ? 'pf' : 'pj'].nome)} />
        {!pf && <Campo {...campo('identificacao', 'nome_fantasia', 'Nome fantasia')} />}
        <Link
          icone="swap-horizontal"
          texto={pf ? 'Migrar para Pessoa Jurídica (MEI/CNPJ)' : 'Alterar para Pessoa Física (CPF)'}
          onPress={abrirModalTipo}
        />
      </Secao>

      <Secao
        titulo="Identidade Visual"
        icone="palette-outline"
        {...secao('identVisual', 'nome_exibicao', 'pdf_nome_cabecalho')}
      >
        <Campo {...campo('identVisual', 'nome_exibicao', 'Nome de exibição (opcional)')} />
        <Segmentos
          rotulo="Nome no cabeçalho do PDF"
          opcoes={NOMES_NO_CABECALHO}
          valor={empresa.pdf_nome_cabecalho}
          aoMudar={(pdf_nome_cabecalho) => editar({ pdf_nome_cabecalho })}
          disabled={!abertas.identVisual}
        />
      </Secao>

      <Secao titulo="Contato" icone="phone-outline" {...secao('contato', 'whatsapp', 'telefone', 'email')}>
        <Campo {...campo('contato', 'whatsapp', 'WhatsApp')} keyboardType="phone-pad" />
        <Campo {...campo('contato', 'telefone', 'Telefone')} keyboardType="phone-pad" />
        <Campo {...campo('contato', 'email', 'E-mail')} keyboardType="email-address" autoCapitalize="none" />
      </Secao>

      <Secao titulo="Endereço" icone="map-marker-outline" {...secao('endereco', 'endereco_cidade', 'cep')}>
        <LadoALado>
          <Campo
            {...campo('endereco', 'cep', 'CEP', maskCEP, cep.digitou)}
            keyboardType="numeric"
            containerStyle={comLargura(120)}
          />
          <Campo
            {...campo('endereco', 'endereco_uf', 'UF', (texto) => texto.toUpperCase())}
            autoCapitalize="characters"
            maxLength={2}
            containerStyle={comLargura(60)}
          />
        </LadoALado>
        {cep.buscando && <Texto tipo="legenda">Buscando endereço do CEP...</Texto>}
        <Campo {...campo('endereco', 'endereco_rua', 'Logradouro')} />
        <LadoALado>
          <Campo
            {...campo('endereco', 'endereco_numero', 'Número')}
            keyboardType="numeric"
            containerStyle={comLargura(80)}
          />
          <Campo {...campo('endereco', 'endereco_bairro', 'Bairro')} containerStyle={comLargura(140)} />
        </LadoALado>
        <Campo {...campo('endereco', 'endereco_cidade', 'Cidade')} />
      </Secao>

      <Secao titulo="Logomarca" icone="image-outline" preenchida={Boolean(empresa.logo_url)}>
        <Logomarca uri={empresa.logo_url} carga={carga} />
      </Secao>

      <Secao titulo="Slogan" icone="comment-text-outline" {...secao('slogan', 'slogan')}>
        <Texto tipo="legenda">
          Aparece abaixo do nome da empresa, no PDF e no orçamento online, quando "Slogan no cabeçalho" está ligado nos
          Ajustes do documento.
        </Texto>
        <Campo {...campo('slogan', 'slogan', 'Slogan')} maxLength={300} />
      </Secao>

      <Secao titulo="Redes Sociais" icone="cellphone" {...secao('redes', 'instagram', 'facebook', 'youtube')}>
        <Campo {...campo('redes', 'instagram', 'Instagram')} autoCapitalize="none" />
        <Campo {...campo('redes', 'facebook', 'Facebook')} autoCapitalize="none" />
        <Campo {...campo('redes', 'youtube', 'YouTube')} autoCapitalize="none" />
      </Secao>

      <Secao
        titulo="Assinatura do Responsável"
        icone="draw-pen"
        {...secao('assinatura', 'assinatura_nome', 'assinatura_imagem_url')}
      >
        <Texto tipo="legenda">Aparece no rodapé dos PDFs quando a opção "Assinatura no rodapé" está ativada.</Texto>
        <Campo {...campo('assinatura', 'assinatura_nome', 'Nome')} />
        <Campo {...campo('assinatura', 'assinatura_cargo', 'Cargo')} />
        <ImagemDaAssinatura uri={empresa.assinatura_imagem_url} carga={carga} />
      </Secao>

      <Secao titulo="Tipos de Serviço" icone="tag-outline">
        <Texto cor="secundario">
          Defina as categorias de serviço que sua empresa oferece. Elas aparecerão como opções nos orçamentos e no
          catálogo.
        </Texto>
        <Button
          title="Gerenciar categorias →"
          variant="outline"
          onPress={() => abrir('NichosOnboarding', { editar: true })}
        />
      </Secao>
    </>
  );
}
