// Houses, ground and water: no outlines, bluer and darker than the figures, with the light of lamps on them.

varying vec3 place;
varying vec3 facing;
varying vec3 tone;
varying vec3 lampLight;
varying vec2 metres;  // along the surface
flat varying uint surface;

#ifdef VERTEX

uniform int lampCount;
uniform vec4 lamps[16];  // place and range
uniform vec3 lampColors[16];

void main() {
  Placed corner = posed();
  place = corner.place;
  facing = corner.normal;
  tone = color.rgb;
  metres = uv * 256.0 - 128.0;
  surface = marks.w;
  lampLight = vec3(1, 0.62, 0.26) * color.a * 1.5;
  for (int i = 0; i < lampCount; ++i) {
    vec3 to = lamps[i].xyz - place;
    float away = length(to), near = 1.0 - smoothstep(0.5, lamps[i].w, away);
    lampLight += lampColors[i] * near * near * (0.35 + 0.65 * max(dot(facing, to) / max(away, 0.01), 0.0));
  }
  gl_Position = toPicture * vec4(place, 1);
}

#else

const uint kPaving = 1u, kWater = 2u, kLit = 3u, kPlanks = 4u, kTiles = 5u, kBricks = 6u;  // MeshData::Surface

uniform vec3 sun;  // toward the light
uniform vec3 sunColor;
uniform highp sampler2DShadow shadowMap;
uniform bool shadowed;
uniform vec4 _Color;
uniform vec4 _HColor;  // in the light
uniform vec4 _SColor;  // in the shade
uniform float _Emission_power;  // of what is lit from inside: 0 for dark windows
uniform sampler2D _MainTex;     // what water mirrors, as a sky has it
uniform bool has_MainTex;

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
  vec2 in_ = fract(q) * size, toEdge = min(in_, size - in_);
  float many = clamp(1.0 - max(pixel.x / size.x, pixel.y / size.y) * 1.5, 0.0, 1.0);
  float line = max(lineAlong(toEdge.x, joint, pixel.x), lineAlong(toEdge.y, joint, pixel.y));
  float shine = lineAlong(abs(size.y - in_.y - joint * 2.0), joint * 0.6, pixel.y) * (1.0 - line);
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
      open += texture(shadowMap, vec3(seen.xy + vec2(x, y) * shadow.y, min(seen.z, 1.0)));
  return (1.0 - open / 9.0) * shadow.x;
}

vec3 water() {
  vec3 from = -towardEye(place);
  float away = length(place - eye.xyz), time = fogRange.z;
  float flat_ = pow(1.0 + from.y, 6.0);
  vec3 color = mix(tone, vec3(0.86, 0.50, 0.50), clamp(flat_ * 1.1, 0.0, 1.0) * smoothstep(15.0, 90.0, away));
  return color;
}

void main() {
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
  color = mix(color, vec3(0.05, 0.06, 0.17), shadowHere() * smoothstep(0.0, 0.15, toward));
  color *= 1.0 + lampLight * vec3(0.9, 0.55, 0.0) ;
  color += lampLight * (base * 1.2 + 0.06);
  result = vec4(mix(color * _Color.rgb, fog.rgb, fogAt(place)), 1) * _Color.a;
}

#endif
