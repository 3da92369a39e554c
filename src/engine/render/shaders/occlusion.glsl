// How much of the light around reaches each place: less in corners, and where things stand on others.

#include "whole.glsl"

#ifndef VERTEX

uniform highp sampler2D depths;
uniform vec2 texel;
uniform vec4 lens;     // half the picture's width and height, 1 m away; the near and the far plane
uniform float isFlat;  // 1 for a picture without perspective

out vec4 result;

const float kReach = 0.45;  // metres
const int kLooks = 12;

vec3 placeAt(vec2 p) {
  p = (floor(p / texel) + 0.5) * texel;  // where that depth was measured
  float depth = textureLod(depths, p, 0.0).r;
  float away = isFlat > 0.5 ? mix(lens.z, lens.w, depth) : lens.z * lens.w / mix(lens.w, lens.z, depth);
  return vec3((p * 2.0 - 1.0) * lens.xy * mix(away, 1.0, isFlat), away);
}

// Along the surface, not over its edge.
vec3 slope(vec2 here, vec3 place, vec2 way) {
  vec3 ahead = placeAt(here + way) - place, behind = place - placeAt(here - way);
  return abs(ahead.z) < abs(behind.z) ? ahead : behind;
}

void main() {
  vec2 here = at + 0.5 * texel;  // the middle of a depth's pixel: this picture is half as large
  vec3 place = placeAt(here);
  result = vec4(1);
  if (place.z > lens.w * 0.5) return;
  vec3 normal = normalize(cross(slope(here, place, vec2(texel.x, 0)), slope(here, place, vec2(0, texel.y))));
  if (normal.z > 0.0) normal = -normal;
  vec2 reach = min(kReach / (2.0 * lens.xy * mix(place.z, 1.0, isFlat)), vec2(0.12));
  // Each place looks elsewhere than those two pixels away, and the softening afterwards mixes just these four:
  // nothing of the pattern is left.
  ivec2 block = ivec2(gl_FragCoord.xy) / 2 % 2;
  float turn = 1.571 * float(block.x + 2 * block.y);
  float closed = 0.0;
  for (int i = 0; i < kLooks; ++i) {
    float angle = turn + float(i) * 2.4;
    vec2 away = vec2(cos(angle), sin(angle)) * sqrt((float(i) + 0.5) / float(kLooks));
    vec3 way = placeAt(here + away * reach) - place;
    float gap = max(length(way), 0.001);
    closed += max(dot(normal, way) / gap - 0.2, 0.0) * (1.0 - smoothstep(kReach * 0.5, kReach * 1.6, gap));
  }
  result = vec4(clamp(1.0 - closed * 2.2 / float(kLooks), 0.0, 1.0));
}

#endif
