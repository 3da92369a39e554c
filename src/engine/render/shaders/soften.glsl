// Takes a picture into one of another size, softer, and keeps only what shines.

#include "whole.glsl"

#ifndef VERTEX

uniform sampler2D picture;
uniform vec2 reach;
uniform float from;  // how bright it must be; below 0 all is kept

out vec4 result;

vec3 kept(vec2 place) {
  vec3 color = texture(picture, place).rgb;
  return from < 0.0 ? color : color * smoothstep(from, 1.0, dot(color, vec3(0.42, 0.42, 0.16)));
}

void main() {
  vec3 sum = kept(at + reach) + kept(at - reach) + kept(at + vec2(reach.x, -reach.y)) +
             kept(at + vec2(-reach.x, reach.y));
  result = vec4(sum * 0.25, 1);
}

#endif
