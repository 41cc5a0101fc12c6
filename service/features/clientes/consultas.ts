import type { Rotas } from '@service/base/http';
import { escolher } from '@service/demo/semeador';
import { maskCEP, soDigitos, validateCNPJ } from '@/ui/textos/mascaras';

/** Cities by the first two digits of their postal codes; a code belongs to the last line that is not above it. */
const CIDADES: readonly (readonly [
  prefixo: number,
  cidade: string,
  uf: string,
  latitude: number,
  longitude: number,
])[] = [
  [1, 'São Paulo', 'SP', -23.55, -46.63],
  [13, 'Campinas', 'SP', -22.91, -47.06],
  [20, 'Rio de Janeiro', 'RJ', -22.91, -43.17],
  [29, 'Vitória', 'ES', -20.32, -40.34],
  [30, 'Belo Horizonte', 'MG', -19.92, -43.94],
  [32, 'Contagem', 'MG', -19.93, -44.05],
  [36, 'Juiz de Fora', 'MG', -21.76, -43.35],
  [38, 'Uberlândia', 'MG', -18.92, -48.28],
  [40, 'Salvador', 'BA', -12.97, -38.5],
  [49, 'Aracaju', 'SE', -10.91, -37.07],
  [50, 'Recife', 'PE', -8.05, -34.88],
  [57, 'Maceió', 'AL', -9.65, -35.74],
  [58, 'João Pessoa', 'PB', -7.12, -34.86],
  [59, 'Natal', 'RN', -5.79, -35.21],
  [60, 'Fortaleza', 'CE', -3.73, -38.53],
  [64, 'Teresina', 'PI', -5.09, -42.8],
  [65, 'São Luís', 'MA', -2.53, -44.3],
  [66, 'Belém', 'PA', -1.46, -48.5],
  [69, 'Manaus', 'AM', -3.12, -60.02],
  [70, 'Brasília', 'DF', -15.79, -47.88],
  [74, 'Goiânia', 'GO', -16.69, -49.26],
  [78, 'Cuiabá', 'MT', -15.6, -56.1],
  [79, 'Campo Grande', 'MS', -20.44, -54.65],
  [80, 'Curitiba', 'PR', -25.43, -49.27],
  [88, 'Florianópolis', 'SC', -27.6, -48.55],
  [90, 'Porto Alegre', 'RS', -30.03, -51.23],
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

/** The address of a postal code, always the same for the same code. No Brazilian code begins with 00. */
function enderecoDoCep(cep: string) {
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

/** The address at a point, always the same for the same point. Out at sea there is none. */
function enderecoDoPonto(latitude: number, longitude: number) {
  const distancia = ([, , , lat, lng]: (typeof CIDADES)[number]) => Math.hypot(lat - latitude, lng - longitude);
  const [maisPerto] = [...CIDADES].sort((a, b) => distancia(a) - distancia(b));
  if (!maisPerto || !(distancia(maisPerto) < 8)) return undefined;
  const lugar = Math.round(Math.abs(latitude * 7919 + longitude * 104_729) * 1000);
  const cep = String(maisPerto[0] * 1_000_000 + (lugar % 900_000)).padStart(8, '0');
  const { rua, bairro, cidade, uf } = enderecoDoCep(cep) ?? {};
  return { logradouro: rua, numero: String((lugar % 1900) + 10), bairro, cidade, estado: uf, cep: maskCEP(cep) };
}

/** The point of an address, always the same for the same text: in the city that it names, else in the demo's own. */
export function pontoDoEndereco(endereco: string) {
  const cidade = CIDADES.find(([, nome]) => endereco.endsWith(nome)) ?? CIDADES.find(([prefixo]) => prefixo === 30);
  if (!cidade || !/\p{L}{3}/u.test(endereco)) return undefined;
  const soma = [...endereco].reduce((total, letra) => (total * 31 + letra.charCodeAt(0)) % 1_000_000, 0);
  return { lat: cidade[3] + ((soma % 1000) - 500) / 20_000, lng: cidade[4] + (Math.floor(soma / 1000) - 500) / 20_000 };
}

/** The registry's record of a company, always the same for the same CNPJ. One company in nine is closed. */
function empresaDoCnpj(cnpj: string) {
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
  app.get('/api/app/cnpj/:cnpj', (c) => {
    const data = empresaDoCnpj(soDigitos(c.req.param('cnpj')));
    return c.json(
      data ? { ok: true, data: { ...data, cidade: `${data.cidade ?? ''} - ${data.estado ?? ''}` } } : { ok: false },
    );
  });
  app.get('/api/app/geo/reverso', (c) => {
    const endereco = enderecoDoPonto(Number(c.req.query('lat')), Number(c.req.query('lng')));
    return c.json(endereco ? { ok: true, endereco } : { ok: false });
  });
  app.on('GET', ['/api/cep/:cep', '/api/app/cep/:cep'], (c) => {
    const data = enderecoDoCep(soDigitos(c.req.param('cep')));
    return data ? c.json({ ok: true, data }) : c.json({ ok: false, message: 'CEP não encontrado.' }, 404);
  });
};
