// Halos of lamps, which always face the camera. The four corners of one lie at its middle: uv tells which
// corner each is, and the width of the outline gives the radius in centimetres.

varying vec3 light;
varying vec2 at;

#ifdef VERTEX

void main() {
  Placed middle = posed();
  at = uv * 2.0 - 1.0;
  float breath = 1.0 + 0.04 * sin(fogRange.z * 2.3 + dot(middle.place, vec3(3.1, 0, 1.7)));
  float radius = float(marks.z) / 100.0 * middle.size * breath;
  light = color.rgb * (1.0 - 0.6 * fogAt(middle.place));
  if (shown.w > 0.0) light *= smoothstep(1.0, 4.5, distanceTo(middle.place));  // right before the lens it blinds
  // What is near the lamp doesn't cut it, but who wears it on the back hides it.
  vec3 front = middle.place + towardEye(middle.place) * radius * 0.45;
  gl_Position = toPicture * vec4(front + (right.xyz * at.x + up.xyz * at.y) * radius, 1);
}

#else

uniform vec4 _Color;
uniform float _Emission_power;

out vec4 result;

void main() {
  float near = max(1.0 - length(at), 0.0);
  result = vec4(light * _Color.rgb * _Color.a * _Emission_power * pow(near, 2.2) * 0.62, 0);
}

#endif
