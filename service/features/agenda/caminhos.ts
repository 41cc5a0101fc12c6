import type { Rotas } from '@service/base/http';
import { pontoDoEndereco } from '@service/features/clientes/consultas';
import { kmEntre, minutosEntre } from '@/core/distancias';

type Ponto = readonly [lat: number, lng: number];

function lerPonto(texto = ''): Ponto | undefined {
  const [lat = Number.NaN, lng = Number.NaN] = texto.split(',').map(Number.parseFloat);
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? [lat, lng] : undefined;
}

function codificarNumero(numero: number): string {
  let texto = '';
  let resto = numero < 0 ? ~(numero << 1) : numero << 1;
  for (; resto >= 32; resto >>= 5) texto += String.fromCharCode((resto & 31) + 32 + 63);
  return texto + String.fromCharCode(resto + 63);
}

/** As an encoded polyline: each coordinate by how far it is from the one before. */
function codificar(pontos: readonly Ponto[]): string {
  const inteiros = pontos.flat().map((grau) => Math.round(grau * 1e5));
  return inteiros.map((grau, i) => codificarNumero(grau - (inteiros[i - 2] ?? 0))).join('');
}

const km = (de: Ponto, ate: Ponto) =>
  `${kmEntre(...de, ...ate)
    .toFixed(1)
    .replace('.', ',')} km`;

/** This service knows no streets: its way goes north or south, and then round one corner. */
export const rotasDeCaminhos: Rotas = ({ app }) => {
  app.get('/api/app/agenda/rota', (c) => {
    const [de, ate] = [lerPonto(c.req.query('origem')), lerPonto(c.req.query('destino'))];
    if (!de || !ate) return c.json({ rota: null, msg: 'Informe a origem e o destino.' });
    const esquina: Ponto = [ate[0], de[1]];
    const norte = ate[0] > de[0];
    const leste = ate[1] > de[1];
    const passos = [
      { txt: `Siga na direção ${norte ? 'norte' : 'sul'}`, dist: km(de, esquina) },
      { txt: `Vire à ${norte === leste ? 'direita' : 'esquerda'} e siga até o destino`, dist: km(esquina, ate) },
    ];
    return c.json({
      rota: {
        polyline: codificar([de, esquina, ate]),
        dist: km(de, ate),
        tempo: `${minutosEntre(...de, ...ate)} min`,
        passos,
      },
    });
  });
  app.get('/api/app/geo/endereco', (c) => {
    const ponto = pontoDoEndereco(c.req.query('q') ?? '');
    return c.json({ ok: Boolean(ponto), ...ponto });
  });
};
