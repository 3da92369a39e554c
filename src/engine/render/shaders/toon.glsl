// How figures are painted: a few flat tones with clean edges between them, as in the drawings of the heroes.
// Taken in by the programs that draw figures.

const uint kShine = 1u, kFace = 2u, kGlow = 4u, kMetal = 8u, kPicture = 16u;  // MeshData::Mark

varying vec3 place;
varying vec3 facing;
varying vec3 atRest;  // the place in the model
varying vec3 tone;    // the corner's colour
varying vec2 at;      // in the texture
flat varying uint kind;
flat varying uint region;  // of the dye, 0 for none
flat varying vec3 sun;     // toward the light
flat varying vec3 sunColor;
flat varying vec3 lamp;  // toward the lamps around, shorter where they are weak
flat varying vec3 lampColor;

#ifdef VERTEX

void placeFigure() {
  Placed corner = posed();
  place = corner.place;
  makesWay = waySign();
  facing = corner.normal;
  atRest = position;
  tone = color.rgb;
  at = uv;
  kind = marks.x;
  region = marks.y;
  sun = lighting(0);
  sunColor = lighting(1);
  lamp = lighting(2);
  lampColor = lighting(3);
  gl_Position = toPicture * vec4(place, 1);
}

#else

bool is(uint mark) { return (kind & mark) != 0u; }

// --- Colours

// One expression of four that stand side by side. An opening mouth is that of the second one, pressed together.
vec4 drawnFace(sampler2D drawings, float expression, float mouth) {
  vec2 cell = at;
  float shown = floor(expression + 0.5);
  vec2 fromMouth = cell - vec2(0.5, 0.72);
  if (mouth > 0.15 && abs(fromMouth.x) < 0.13 && fromMouth.y > -0.03 && fromMouth.y < 0.2) {
    shown = 1.0;
    cell.y = 0.72 + fromMouth.y / min(mouth, 1.0);
  }
  vec2 scale = vec2(0.25, 1);
  return textureGrad(drawings, vec2((clamp(cell.x, 0.01, 0.99) + shown) * 0.25, cell.y), dFdx(at) * scale,
                     dFdy(at) * scale);
}

vec3 dyed(vec3 base, vec3 from, vec3 to) { return base * to / max(from, vec3(0.08)); }

// --- Light

// Two tones of shade and one of light. Skin and cloth warm up where the light ends.
vec3 lit(vec3 base, vec3 normal, vec3 light, vec3 shade) {
  float toward = dot(normal, sun);
  float edge = is(kFace) ? -0.3 : -0.02;
  float bright = smoothstep(edge - 0.035, edge + 0.035, toward);
  float shallow = smoothstep(-0.62, -0.54, toward);
  vec3 sky = vec3(0.20, 0.22, 0.48) * (0.6 + 0.4 * normal.y);
  vec3 dark = mix(shade * shade, shade, shallow) + sky * (1.0 - shade);
  float ending = smoothstep(edge - 0.16, edge, toward) * (1.0 - bright);
  dark += ending * vec3(0.16, 0.02, -0.05) * shade;
  return base * mix(dark, light * sunColor, bright);
}

// Strokes of light painted around a head, which is in the same place in all models.
float strokesOnHair() {
  vec3 from = normalize(atRest - vec3(0, 1.35, -0.01));
  float height = asin(clamp(from.y, -1.0, 1.0)), around = atan(from.x, from.z) + 0.35;
  const float kApart = 1.2566;
  float number = floor(around / kApart);
  float x = (fract(around / kApart) - 0.5) * kApart;
  float reach = 0.34 + 0.10 * sin(number * 4.1);
  vec2 aside = vec2(x - clamp(x, -reach, reach), height - 0.62 - 0.05 * sin(number * 2.3) + x * x * 0.35);
  return smoothstep(0.058, 0.046, length(aside * vec2(0.7, 1)));
}

// Dark lines that part the locks, thin above and wider toward the tips.
float partings() {
  float around = atan(atRest.x, atRest.z) * 2.7, number = floor(around);
  float random = fract(sin(number * 91.7) * 437.5);
  float below = 1.40 - 0.16 * random - atRest.y;
  float width = clamp(below * 0.10, 0.0, 0.04);
  float aside = abs(fract(around) - 0.3 - 0.4 * random + 0.25 * below * (random - 0.5));
  float soft = fwidth(around) + 0.01;  // large where the angle starts anew
  if (below < 0.0 || soft > 0.3) return 0.0;
  return smoothstep(width + soft, width - soft, aside) * smoothstep(0.0, 0.05, below);
}

// Edges that turn away from the eye: 0 to 1.
float turnedAway(vec3 normal) { return 1.0 - max(dot(normal, towardEye(place)), 0.0); }

vec3 painted(vec3 base, vec3 normal, vec3 light, vec3 shade, float shine) {
  if (is(kGlow)) return base * 1.08;
  if (is(kFace)) normal = normalize(mix(normal, normalize(vec3(normal.x, normal.y * 0.3, normal.z)), 0.6));
  vec3 color = lit(base, normal, light, shade);
  float bright = smoothstep(-0.05, 0.05, dot(normal, sun));

  if (is(kShine)) {
    color *= 1.0 - vec3(0.20, 0.24, 0.16) * partings();
    vec3 stroke = min(base * 1.12 + vec3(0.20, 0.19, 0.18), 1.0);
    color = mix(color, stroke, strokesOnHair() * (0.3 + 0.6 * bright) * shine);
  }
  if (is(kMetal)) {
    float mirrored = dot(reflect(-towardEye(place), normal), normalize(sun + up.xyz * 0.4));
    color = mix(color, vec3(1), smoothstep(0.80, 0.84, mirrored) * 0.65 * shine);
    color *= mix(0.86, 1.06, smoothstep(-0.2, 0.5, normal.y));
  }

  // Lamps draw a warm line along the edges that they reach, and one all around when they are behind the figure;
  // the sky draws a cold one along those that face up.
  float away = turnedAway(normal), part = (is(kFace) ? 0.3 : 1.0) * shine;
  float reached = clamp(dot(normal, lamp), 0.0, 1.0);
  float behind = max(dot(lamp, -towardEye(place)), 0.0) * (1.0 + 0.6 * normal.y);
  float warm = max(smoothstep(0.60, 0.72, away) * reached, smoothstep(0.60, 0.70, away) * min(behind, 1.0));
  color = mix(color, mix(base, lampColor, 0.72) * 1.1, warm * part * 0.85);
  color += base * lampColor * reached * 0.2;
  color += smoothstep(0.56, 0.66, away) * part * max(normal.y, 0.0) * vec3(0.13, 0.145, 0.27);
  return color;
}

#endif
