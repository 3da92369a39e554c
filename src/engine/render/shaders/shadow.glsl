// What the light sees of those that throw shadows; only depths are kept.

#include "burn.glsl"

varying vec3 atRest;

#ifdef VERTEX

void main() {
  atRest = position;
  gl_Position = toShadow * vec4(posed().place, 1) * vec4(2, 2, 2, 1) - vec4(1, 1, 1, 0);
}

#else

uniform float _Dissolve_power;
uniform bool has_Dissolve_power;

void main() {
  if (has_Dissolve_power && unburnt(atRest, _Dissolve_power) < 0.0) discard;
}

#endif
