// Pictures and shapes that no light changes.

varying vec4 tint;
varying vec2 at;

#ifdef VERTEX

uniform float _OnTop;  // 1: nothing solid hides it

void main() {
  tint = color;
  at = uv;
  gl_Position = toPicture * vec4(posed().place, 1);
  if (_OnTop == 1.0) gl_Position.z = mix(-gl_Position.w, gl_Position.z, 0.001);
}

#else

uniform vec4 _Color;
uniform sampler2D _MainTex;
uniform bool has_MainTex;
uniform float _DstBlend;  // 1 adds its light to what is behind, anything else covers it

out vec4 result;

void main() {
  result = tint * _Color;
  result.rgb *= result.a;
  if (has_MainTex) result *= texture(_MainTex, at);
  if (_DstBlend == 1.0) result.a = 0.0;
}

#endif
