// Houses, ground and water: no outlines, bluer and darker than the figures, with the light of lamps on them.

varying vec3 place;
varying vec3 facing;
varying vec3 tone;
varying vec3 lampLight;
varying vec2 metres;  // along the surface
flat varying uint surface;
flat varying vec3 sun;  // toward the light
flat varying vec3 sunColor;

#ifdef VERTEX

uniform float _Emission_power;
uniform int lampCount;
uniform vec4 lamps[16];  // place and range
uniform vec3 lampColors[16];

void main() {
  Placed corner = posed();
  place = corner.place;
  makesWay = waySign();
  facing = corner.normal;
  tone = color.rgb;
  metres = uv * 256.0 - 128.0;
  surface = marks.w;
  sun = lighting(0);
  sunColor = lighting(1);
  lampLight = vec3(1, 0.62, 0.26) * color.a * 1.5 * _Emission_power;
  for (int i = 0; i < lampCount; ++i) {
    vec3 to = lamps[i].xyz - place;
    float away = length(to), near = 1.0 - smoothstep(0.5, lamps[i].w, away);
    lampLight += lampColors[i] * near * near * (0.35 + 0.65 * max(dot(facing, to) / max(away, 0.01), 0.0));
  }
  gl_Position = toPicture * vec4(place, 1);
}

#else

const uint kPaving = 1u, kWater = 2u, kLit = 3u, kPlanks = 4u, kTiles = 5u, kBricks = 6u;  // MeshData::Surface

uniform highp sampler2DShadow shadowMap;
uniform bool shadowed;
uniform vec4 _Color;
uniform vec4 _HColor;  // in the light
uniform vec4 _SColor;  // in the shade
uniform float _Emission_power;  // of windows, lanterns and their light in the corners: 0 before they are lit
uniform sampler2D _MainTex;     // the sky, which water and wet stones mirror, with its values
uniform bool has_MainTex;
uniform float _Width;
uniform float _Turn;
uniform float _Horizon;
uniform float _Wet;  // how much the ground mirrors

out vec4 result;

float grain(vec2 cell) { return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453); }

// --- Patterns. Their lines fade where they come to be finer than a pixel.

float lineAlong(float fromLine, float width, float pixel) {
  return smoothstep(width + pixel, width - pixel, fromLine) * min(width * 1.5 / pixel, 1.0);
}

vec3 inRows(vec3 base, vec2 size, float joint, float dark, float uneven) {
  vec2 q = metres / size;
  vec2 pixel = fwidth(metres);
  q.x += mod(floor(q.y), 2.0) * 0.5;
  vec2 within = fract(q) * size, toEdge = min(within, size - within);
  float many = clamp(1.0 - max(pixel.x / size.x, pixel.y / size.y) * 1.5, 0.0, 1.0);
  float line = max(lineAlong(toEdge.x, joint, pixel.x), lineAlong(toEdge.y, joint, pixel.y));
  float shine = lineAlong(abs(size.y - within.y - joint * 2.0), joint * 0.6, pixel.y) * (1.0 - line);
  base *= 1.0 + (grain(floor(q)) - 0.5) * uneven * many;
  return base * (1.0 - line * dark) * (1.0 + shine * 0.10);
}

vec3 patterned(vec3 base) {
  if (surface == kPaving) return inRows(base, vec2(1.05, 0.62), 0.014, 0.30, 0.16);
  if (surface == kBricks) return inRows(base, vec2(0.46, 0.20), 0.010, 0.22, 0.14);
  if (surface == kTiles) return inRows(base, vec2(0.30, 0.28), 0.016, 0.30, 0.20);
  if (surface == kPlanks) return inRows(base, vec2(2.6, 0.30), 0.012, 0.42, 0.20);
  return base;
}

// --- Light

// How much of the light figures take away here, with soft edges.
float shadowHere() {
  vec4 seen = toShadow * vec4(place, 1);
  vec2 inside = abs(seen.xy - 0.5);
  if (!shadowed || max(inside.x, inside.y) > 0.5 || seen.z < 0.0) return 0.0;
  float open = 0.0;
  for (int y = -1; y <= 1; ++y)
    for (int x = -1; x <= 1; ++x)
      open += texture(shadowMap, vec3(seen.xy + vec2(x, y) * fogRange.w, min(seen.z, 1.0)));
  return (1.0 - open / 9.0) * shadow.a;
}

// What a flat surface mirrors, blurred: the open sky, since what stands at the horizon would make it dark.
vec3 mirrored(vec3 from, float blur) {
  vec3 to = vec3(from.x, length(from.xz) * 0.13 - from.y * 0.8, from.z);
  return has_MainTex ? textureLod(_MainTex, inSky(to, _Width, _Turn, _Horizon), blur).rgb : tone;
}

// Short strokes that drift on the water, each across the view. `size` is that of the cells they lie in.
float strokes(vec2 across, float size, float many) {
  vec2 q = place.xz / size + vec2(fogRange.z * 0.05, 0), cell = floor(q);
  vec2 from = fract(q) - 0.5 - (vec2(grain(cell), grain(cell + 7.0)) - 0.5) * 0.3;
  vec2 turned = vec2(dot(from, across), dot(from, vec2(-across.y, across.x)));
  float life = 0.5 + 0.5 * sin(fogRange.z * 0.9 + grain(cell + 3.0) * 40.0);
  turned.x -= clamp(turned.x, -0.26 * life, 0.26 * life);
  return smoothstep(0.085, 0.055, length(turned)) * step(grain(cell + 11.0), many);
}

vec3 water() {
  vec3 from = -towardEye(place);
  float steep = clamp(-from.y, 0.0, 1.0);
  vec3 sky = mirrored(from, 5.0);
  vec3 color = mix(sky * vec3(1.0, 0.92, 0.96), tone, smoothstep(0.0, 0.30, steep));
  float bright = smoothstep(0.58, 0.72, dot(mirrored(from, 6.0), vec3(0.4, 0.4, 0.2)));
  float octave = log2(max(length(place.xz - eye.xz) * 0.07, 0.5)), size = exp2(floor(octave));
  vec2 across = normalize(vec2(from.z, -from.x));
  float many = mix(0.10, 0.75, bright);
  float there = mix(strokes(across, size, many), strokes(across, size * 2.0, many), fract(octave));
  return mix(color, mix(color * 1.25 + 0.05, vec3(1.0, 0.90, 0.74), bright), there * mix(0.5, 0.95, bright));
}

void main() {
  makeWay(place);
  vec3 normal = normalize(facing);
  if (surface == kWater) {
    result = vec4(mix(water() * _Color.rgb, fog.rgb, fogAt(place) * 0.5), 1);
    return;
  }
  if (surface == kLit) {
    vec3 lit = mix(tone * vec3(0.22, 0.24, 0.42), tone * 1.05, _Emission_power);
    result = vec4(mix(lit * _Color.rgb, fog.rgb, fogAt(place) * 0.6), 1) * _Color.a;
    return;
  }
  vec3 base = patterned(tone);
  float toward = dot(normal, sun);
  float bright = smoothstep(-0.02, 0.06, toward) * 0.75 + 0.25 * clamp(toward, 0.0, 1.0);
  vec3 color = base * mix(_SColor.rgb, _HColor.rgb * sunColor, bright);
  float dark = shadowHere();
  color = mix(color, shadow.rgb, dark * smoothstep(0.0, 0.15, toward));
  if (_Wet > 0.0 && normal.y > 0.9) {
    vec3 from = -towardEye(place);
    color = mix(color, mirrored(from, 5.0), _Wet * pow(1.0 + from.y, 4.0));
  }
  // Lamps turn even blue stones amber. Figures stand in their way, too, or they would seem to hang above the
  // ground that a lamp before them lights.
  float lightness = dot(base, vec3(0.4, 0.4, 0.2));
  vec3 lamp = lampLight * (1.0 - 1.6 * dark);
  color = mix(color, color * vec3(1.25, 0.95, 0.62), clamp(lamp.r * 1.4, 0.0, 1.0));
  color += lamp * (mix(base, vec3(lightness), 0.6) * 1.9 + 0.03);
  result = vec4(mix(color * _Color.rgb, fog.rgb, fogAt(place)), 1) * _Color.a;
}

#endif
