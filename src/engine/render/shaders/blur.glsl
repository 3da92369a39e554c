// Blurs a picture along the lines that lead out of its middle.

#include "whole.glsl"

#ifndef VERTEX

uniform sampler2D picture;
uniform float reach;

out vec4 result;

void main() {
  const int kSteps = 16;
  vec2 out_ = (at - 0.5) / max(length(at - 0.5), 0.001) * 0.055 * reach;
  vec4 sum = vec4(0);
  for (int i = 0; i < kSteps; ++i) sum += texture(picture, at + out_ * (float(i) / float(kSteps - 1) * 2.0 - 1.0));
  result = sum / float(kSteps);
}

#endif
