// The last pass over a camera's picture: blur, light that spreads, other colours, darker corners.

#include "whole.glsl"

#ifndef VERTEX

uniform sampler2D picture;
uniform sampler2D open;      // how much of the light around reaches a place
uniform float occlusion;  // how much of that counts
uniform sampler2D glow;
uniform float bloom;  // how much of it
uniform sampler2D blurred;
uniform float blur;
uniform sampler2D table;
uniform float squares;  // of the table, 0 for none
uniform float share;
uniform vec4 tint;
uniform vec4 edge;  // its colour, and how much of it lies in the corners

out vec4 result;

const vec3 kShade = vec3(0.30, 0.22, 0.42);  // darkness has a colour, too

vec3 fromTable(vec3 color) {
  vec3 step = clamp(color, 0.0, 1.0) * (squares - 1.0);
  float square = min(floor(step.b), squares - 2.0);
  vec2 place = vec2((step.r + 0.5) / squares, (step.g + 0.5) / squares);
  vec3 low = textureLod(table, vec2((square + place.x) / squares, place.y), 0.0).rgb;
  vec3 high = textureLod(table, vec2((square + 1.0 + place.x) / squares, place.y), 0.0).rgb;
  return mix(low, high, step.b - square);
}

void main() {
  vec2 fromMiddle = at - 0.5;
  result = texture(picture, at);
  if (blur > 0.0) result = mix(result, texture(blurred, at), clamp(length(fromMiddle) * blur, 0.0, 1.0));
  vec3 color = result.rgb;
  if (occlusion > 0.0) color *= mix(vec3(1), kShade, (1.0 - texture(open, at).r) * occlusion);
  if (bloom > 0.0) color += texture(glow, at).rgb * bloom * (1.0 - color);
  if (squares > 0.0) color = mix(color, fromTable(color), share);
  color = mix(color, edge.rgb, edge.a * smoothstep(0.18, 0.62, dot(fromMiddle, fromMiddle) * 1.24));
  result.rgb = color * tint.rgb;
}

#endif
