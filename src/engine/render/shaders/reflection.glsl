// A figure as water would mirror it: the tones of one colour, and waves that run over it.

#include "toon.glsl"

#ifdef VERTEX

void main() { placeFigure(); }

#else

uniform vec4 _Color;
uniform vec4 _HColor;  // in the light
uniform vec4 _SColor;  // in the shade
uniform float _Value;
uniform vec4 _Deep;    // the darkest tone
uniform vec4 _Shine;   // and the lightest
uniform vec4 _RimColor;  // an edge all around, as that of figures
uniform float _RimMin;
uniform float _RimMax;
uniform sampler2D _MainTex;
uniform bool has_MainTex;
uniform float _Face;
uniform float _Mouth;

out vec4 result;

void main() {
  makeWay(place);
  vec3 base = tone;
  if (has_MainTex && is(kFace)) {
    vec4 drawing = drawnFace(_MainTex, _Face, _Mouth);
    base = base * (1.0 - drawing.a) + drawing.rgb;
  }
  vec3 normal = normalize(facing);
  float light = dot(painted(base, normal, _HColor.rgb, _SColor.rgb, _Value), vec3(0.35, 0.45, 0.2));

  float time = fogRange.z;
  float wave = place.y * 9.0 - time * 1.6 + 0.5 * sin(place.x * 6.0 + time * 2.0) + 0.4 * sin(place.z * 7.0 - time);
  float within = abs(fract(wave) - 0.5) * 2.0;  // 0 in the middle of a stroke
  vec3 color = mix(_Deep.rgb, _Shine.rgb, clamp(light * 1.1 - 0.08, 0.0, 1.0));
  color = mix(color, mix(_Shine.rgb, vec3(1), 0.5), smoothstep(0.20, 0.12, within) * 0.55);
  color *= _Color.rgb;
  float edge = clamp((turnedAway(normal) - _RimMin) / max(_RimMax - _RimMin, 0.001), 0.0, 1.0);
  color = mix(color, _RimColor.rgb, edge * _RimColor.a);
  result = vec4(mix(color, fog.rgb, fogAt(place) * 0.85), 1) * _Color.a;
}

#endif
