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
  float depth = textureLod(depths, p, 0.0).r;
  float away = isFlat > 0.5 ? mix(lens.z, lens.w, depth) : lens.z * lens.w / mix(lens.w, lens.z, depth);
  return vec3((p * 2.0 - 1.0) * lens.xy * mix(away, 1.0, isFlat), away);
}

// Along the surface, not over its edge.
vec3 slope(vec3 place, vec2 way) {
  vec3 ahead = placeAt(at + way) - place, behind = place - placeAt(at - way);
  return abs(ahead.z) < abs(behind.z) ? ahead : behind;
}

void main() {
  vec3 place = placeAt(at);
  result = vec4(1);
  if (place.z > lens.w * 0.5) return;
  vec3 normal = normalize(cross(slope(place, vec2(texel.x, 0)), slope(place, vec2(0, texel.y))));
  if (normal.z > 0.0) normal = -normal;
  vec2 reach = min(kReach / (2.0 * lens.xy * mix(place.z, 1.0, isFlat)), vec2(0.12));
  float turn = 6.283 * fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584))));
  float closed = 0.0;
  for (int i = 0; i < kLooks; ++i) {
    float angle = turn + float(i) * 2.4;
    vec2 away = vec2(cos(angle), sin(angle)) * sqrt((float(i) + 0.5) / float(kLooks));
    vec3 way = placeAt(at + away * reach) - place;
    float gap = max(length(way), 0.001);
    closed += max(dot(normal, way) / gap - 0.2, 0.0) * (1.0 - smoothstep(kReach * 0.5, kReach * 1.6, gap));
  }
  result = vec4(clamp(1.0 - closed * 2.2 / float(kLooks), 0.0, 1.0));
}

#endif
