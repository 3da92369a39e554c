// A figure that burns away, or comes back that way, behind a bright edge.

#include "toon.glsl"
#include "burn.glsl"

#ifdef VERTEX

void main() { placeFigure(); }

#else

uniform sampler2D _Main_Tex;
uniform bool has_Main_Tex;
uniform vec4 _Main_Tex_Color;
uniform float _Dissolve_power;  // 1: whole, 0: gone
uniform vec4 _EdgeColor;
uniform vec4 _SColor;
uniform float _Face;

out vec4 result;

void main() {
  makeWay(place);
  float left = unburnt(atRest, _Dissolve_power);
  if (left < 0.0) discard;
  vec3 base = tone;
  if (has_Main_Tex && is(kPicture)) base *= texture(_Main_Tex, at).rgb;
  if (has_Main_Tex && is(kFace)) {
    vec4 drawing = drawnFace(_Main_Tex, _Face, 0.0);
    base = base * (1.0 - drawing.a) + drawing.rgb;
  }
  vec3 color = painted(base, normalize(facing), vec3(1), _SColor.rgb, 1.0) * _Main_Tex_Color.rgb;
  float burning = _Dissolve_power < 1.0 ? smoothstep(0.09, 0.03, left) : 0.0;
  vec3 edge = mix(_EdgeColor.rgb * _Main_Tex_Color.rgb, vec3(1, 0.98, 0.88), smoothstep(0.035, 0.01, left));
  color = mix(color, edge, burning);
  result = vec4(mix(color, fog.rgb, fogAt(place) * 0.85), 1);
}

#endif
