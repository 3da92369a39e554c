// Particles, trails and beams, which no light changes. The first of the weights tells how much of a picture
// adds its light to what is behind; 0 covers it.

varying vec4 tint;
varying vec2 at;

#ifdef VERTEX

void main() {
  float seen = color.a * (1.0 - 0.6 * fogAt(position));
  tint = vec4(color.rgb, 1.0 - weights.x) * seen;
  at = uv;
  gl_Position = toPicture * vec4(position, 1);
}

#else

uniform sampler2D shape;

out vec4 result;

void main() { result = texture(shape, at) * tint; }

#endif
