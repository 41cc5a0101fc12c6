import { maskCEP, soDigitos, validateCNPJ } from '../src/ui/mascaras';
import type { Rotas } from './rotas';

/** Cities by the first two digits of their postal codes; a code belongs to the last line that is not above it. */
const CIDADES: readonly (readonly [prefixo: number, cidade: string, uf: string])[] = [
  [1, 'São Paulo', 'SP'],
  [13, 'Campinas', 'SP'],
  [20, 'Rio de Janeiro', 'RJ'],
  [29, 'Vitória', 'ES'],
  [30, 'Belo Horizonte', 'MG'],
  [32, 'Contagem', 'MG'],
  [36, 'Juiz de Fora', 'MG'],
  [38, 'Uberlândia', 'MG'],
  [40, 'Salvador', 'BA'],
  [49, 'Aracaju', 'SE'],
  [50, 'Recife', 'PE'],
  [57, 'Maceió', 'AL'],
  [58, 'João Pessoa', 'PB'],
  [59, 'Natal', 'RN'],
  [60, 'Fortaleza', 'CE'],
  [64, 'Teresina', 'PI'],
  [65, 'São Luís', 'MA'],
  [66, 'Belém', 'PA'],
  [69, 'Manaus', 'AM'],
  [70, 'Brasília', 'DF'],
  [74, 'Goiânia', 'GO'],
  [78, 'Cuiabá', 'MT'],
  [79, 'Campo Grande', 'MS'],
  [80, 'Curitiba', 'PR'],
  [88, 'Florianópolis', 'SC'],
  [90, 'Porto Alegre', 'RS'],
];
const RUAS = ['Rua Sete de Setembro', 'Avenida Brasil', 'Rua das Acácias', 'Rua Tiradentes', 'Avenida São João'];
const BAIRROS = ['Centro', 'Jardim América', 'Boa Vista', 'Santo Antônio', 'Vila Nova', 'São José', 'Industrial'];
const NOMES = ['Aurora', 'Ponto Certo', 'Horizonte', 'Cruzeiro', 'Três Marias', 'Nova Era', 'Bandeirante', 'Primavera'];
const RAMOS = [
  'Instalações Elétricas',
  'Segurança Eletrônica',
  'Climatização',
  'Energia Solar',
  'Telecomunicações',
  'Materiais Elétricos',
];

const escolher = <T>(lista: readonly T[], numero: number) => lista[numero % lista.length] as T;

/** The address of a postal code, always the same for the same code. No Brazilian code begins with 00. */
export function enderecoDoCep(cep: string) {
  const numero = Number(cep);
  const cidade = CIDADES.findLast(([prefixo]) => prefixo <= Math.floor(numero / 1_000_000));
  if (cep.length !== 8 || !cidade) return undefined;
  return {
    rua: escolher(RUAS, numero),
    bairro: escolher(BAIRROS, Math.floor(numero / 10)),
    cidade: cidade[1],
    uf: cidade[2],
  };
}

/** The registry's record of a company, always the same for the same CNPJ. One company in nine is closed. */
export function empresaDoCnpj(cnpj: string) {
  if (!validateCNPJ(cnpj)) return undefined;
  const raiz = Number(cnpj.slice(0, 8));
  const [prefixo] = escolher(CIDADES, raiz);
  const cep = String(prefixo * 1_000_000 + (raiz % 900_000)).padStart(8, '0');
  const endereco = enderecoDoCep(cep);
  const nome = `${escolher(NOMES, raiz)} ${escolher(RAMOS, Math.floor(raiz / 10))}`;
  return {
    razao_social: `${nome.toUpperCase()} LTDA`,
    nome_fantasia: nome,
    cidade: endereco?.cidade,
    estado: endereco?.uf,
    logradouro: endereco?.rua,
    numero: String((raiz % 1900) + 10),
    bairro: endereco?.bairro,
    cep: maskCEP(cep),
    situacao: raiz % 9 === 0 ? 'BAIXADA' : 'ATIVA',
  };
}

export const rotasDeConsultas: Rotas = ({ app }) => {
  app.get('/api/cnpj/:cnpj', (c) => {
    const data = empresaDoCnpj(soDigitos(c.req.param('cnpj')));
    return data ? c.json({ ok: true, data }) : c.json({ ok: false, message: 'CNPJ não encontrado.' }, 404);
  });
  app.get('/api/cep/:cep', (c) => {
    const data = enderecoDoCep(soDigitos(c.req.param('cep')));
    return data ? c.json({ ok: true, data }) : c.json({ ok: false, message: 'CEP não encontrado.' }, 404);
  });
};
