import type { Registro } from '@service/base/armazem';
import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { DiagnosticoRegras } from '@/features/visitas/preparacao/diagnostico/regras';
import { RoteiroRegras } from '@/features/visitas/preparacao/roteiros/regras';
import { guardarDocumento } from './biblioteca';
import { registrarInteracao } from './interacoes';
import { novoRascunho, publicacao, ROTEIROS } from './roteiros';
import { retratoDoAtivo } from './snapshot';

/** One page of plain lines, which any reader opens. */
function pdfDe(linhas: readonly string[]): Buffer {
  const texto = `BT /F1 14 Tf 24 TL 60 780 Td ${linhas.map((linha) => `(${linha}) '`).join(' ')} ET`;
  const objetos = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${texto.length} >>\nstream\n${texto}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  let corpo = '%PDF-1.4\n';
  let indice = `xref\n0 ${objetos.length + 1}\n0000000000 65535 f \n`;
  for (const [i, objeto] of objetos.entries()) {
    indice += `${String(corpo.length).padStart(10, '0')} 00000 n \n`;
    corpo += `${i + 1} 0 obj\n${objeto}\nendobj\n`;
  }
  const fim = `trailer\n<< /Size ${objetos.length + 1} /Root 1 0 R >>\nstartxref\n${corpo.length}\n%%EOF\n`;
  return Buffer.from(corpo + indice + fim, 'latin1');
}

const ETAPAS = [
  [
    'alimentacao',
    'Meça nos terminais da câmera, com o infravermelho aceso.',
    'Multímetro',
    'Lente coberta',
    'De 11 a 13 V',
  ],
  ['link', 'Leia a velocidade negociada na porta do gravador.', 'Painel do gravador', 'Câmera ligada', '100 Mbps'],
  ['imagem', 'Reproduza os últimos cinco minutos gravados.', 'Não se aplica', 'Gravação contínua', 'Imagem sem cortes'],
] as const;

function semearBiblioteca({ armazem, gravar, ordens }: Demo) {
  const abertas = ordens.filter(({ status }) => status !== 'concluida').map(({ id }) => id);
  const manual = guardarDocumento(
    armazem,
    EMPRESA_DEMO,
    {
      titulo: 'Guia de instalação de câmeras',
      fabricante: 'Visora',
      modelo: 'Linha bullet',
      revisao: 'Rev. 3, português',
    },
    abertas,
    pdfDe(['Guia de instalação de câmeras', ...ETAPAS.map(([, orientacao], i) => `${i + 1}. ${orientacao}`)]),
  );
  const referencia = { titulo: 'Tabela de autonomia de nobreaks', fabricante: 'Fonte Certa', modelo: '1200 VA' };
  guardarDocumento(armazem, EMPRESA_DEMO, { ...referencia, fonte_url: 'https://example.com/autonomia' }, []);
  const conteudo = RoteiroRegras.normalizar({
    ...RoteiroRegras.inicial('cftv'),
    nome: 'Câmera sem imagem',
    documento_id: manual.id,
    etapas: ETAPAS.map(([chave, orientacao, instrumento, condicao, esperado]) => ({
      chave,
      orientacao,
      instrumento,
      condicao,
      esperado,
    })),
  });
  const roteiro = novoRascunho('5b0c1f0e-6d55-4a57-9a31-0d2c7c1f4e01', conteudo);
  gravar(ROTEIROS, { ...roteiro, ...publicacao(roteiro, 'Helena Prado', momento(-40, '14:00')) });
}

/** A camera that was looked at before, and what its owner has said since. */
function semearAtendimento({ armazem, gravar }: Demo, os: Registro, ativo: Registro) {
  const naOs = { armazem, empresa: EMPRESA_DEMO, os };
  const camera = {
    tipo: ativo.tipo,
    marca: ativo.fabricante,
    modelo: ativo.modelo,
    local_instalacao: ativo.local_instalacao,
  };
  const diagnostico = DiagnosticoRegras.normalizar({
    versao_catalogo: 2,
    processo: 'corretiva',
    perfil: 'cftv',
    estado: 'identificado',
    ativo_id: ativo.id,
    relato: 'A imagem some à noite.',
    conclusao: 'A tensão cai quando o infravermelho acende.',
    proxima_acao: 'Trocar a fonte por uma de 2 A.',
    testes: [{ chave: 'alimentacao', resultado: 'nao_conforme', valor: '9,8', valor_antes: '12,1' }],
  });
  const dados = {
    ...diagnostico,
    equipamento_id: gravar('os_equipamentos', { ...camera, os_id: os.id }).id,
    equipamento_snapshot: camera,
    ativo_snapshot: retratoDoAtivo(ativo),
  };
  const client_uuid = '5b0c1f0e-6d55-4a57-9a31-0d2c7c1f4e02';
  registrarInteracao(naOs, 'diagnostico', dados, { client_uuid, ativo_id: ativo.id, created_at: momento(-5, '13:20') });
  const doCliente = { origem: 'cliente', created_at: momento(-2, '11:00') };
  const respostas = { sistema: 'cftv', alcance: 'intermitente', energia: 'sim', contato_presente: 'sim' };
  registrarInteracao(naOs, 'triagem', { ...respostas, mensagem: 'A câmera do portão apaga de madrugada.' }, doCliente);
  const pedido = { mensagem: 'Podem vir depois das 14h? De manhã não há ninguém em casa.' };
  registrarInteracao(naOs, 'remarcacao', pedido, { ...doCliente, status: 'recebida' });
}

export function semearVisitas(demo: Demo) {
  semearBiblioteca(demo);
  const [os] = demo.ordens;
  const ativo = demo.armazem
    .listar(EMPRESA_DEMO, 'equipamentos_instalados')
    .find((um) => um.id_cliente === os?.cliente_id);
  if (os && ativo) semearAtendimento(demo, os, ativo);
}
