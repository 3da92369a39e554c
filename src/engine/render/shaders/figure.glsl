// Heroes, monsters and what they carry.

#include "toon.glsl"

#ifdef VERTEX

void main() { placeFigure(); }

#else

uniform vec4 _Color;
uniform vec4 _HColor;  // in the light
uniform vec4 _SColor;  // in the shade
uniform float _Value;  // how much lights and edges shine
uniform vec4 _RimColor;  // an edge all around, between these two: 0 faces the eye, 1 turns away
uniform float _RimMin;
uniform float _RimMax;
uniform sampler2D _MainTex;
uniform bool has_MainTex;
uniform float _Cutoff;
uniform float _Face;
uniform float _Mouth;
uniform float _UsePartsColor;
uniform sampler2D _PartsColorMask;
uniform bool has_PartsColorMask;
uniform vec4 _PartsColorR, _PartsColorG, _PartsColorB;
uniform vec4 _PartsOwnR, _PartsOwnG, _PartsOwnB;     // where nobody dyed them: a dress comes in several colours
uniform vec4 _PartsBaseR, _PartsBaseG, _PartsBaseB;  // the colours that the corners have

out vec4 result;

void main() {
  makeWay(place);
  vec3 base = tone;
  if (has_MainTex && is(kPicture)) {
    vec4 picture = texture(_MainTex, at);
    if (picture.a < _Cutoff) discard;
    base *= picture.rgb / max(picture.a, 0.01);
  }
  if (_UsePartsColor >= 1.0) {
    vec3 share = vec3(region == 1u, region == 2u, region == 3u);
    if (is(kPicture)) share = has_PartsColorMask ? texture(_PartsColorMask, at).rgb : vec3(0);
    base = mix(base, dyed(base, _PartsBaseR.rgb, (has_PartsColorMask ? _PartsColorR : _PartsOwnR).rgb), share.r);
    base = mix(base, dyed(base, _PartsBaseG.rgb, (has_PartsColorMask ? _PartsColorG : _PartsOwnG).rgb), share.g);
    base = mix(base, dyed(base, _PartsBaseB.rgb, (has_PartsColorMask ? _PartsColorB : _PartsOwnB).rgb), share.b);
  }
  if (has_MainTex && is(kFace)) {
    vec4 drawing = drawnFace(_MainTex, _Face, _Mouth);
    base = base * (1.0 - drawing.a) + drawing.rgb;
  }

  vec3 normal = normalize(facing);
  vec3 color = painted(base, normal, _HColor.rgb, _SColor.rgb, _Value) * _Color.rgb;
  float edge = clamp((turnedAway(normal) - _RimMin) / max(_RimMax - _RimMin, 0.001), 0.0, 1.0);
  color = mix(color, _RimColor.rgb, edge * _RimColor.a);
  result = vec4(mix(color, fog.rgb, fogAt(place) * 0.85), 1) * _Color.a;
}

#endif
