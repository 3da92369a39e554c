// A picture all around, behind everything. It needs no mesh.

varying vec2 corner;

#ifdef VERTEX

void main() {
  corner = vec2(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1);
  gl_Position = vec4(corner, 1, 1);
}

#else

uniform vec4 _Color;
uniform sampler2D _MainTex;
uniform bool has_MainTex;
uniform float _Width;    // degrees that the picture covers before it repeats
uniform float _Turn;     // degrees
uniform float _Horizon;  // the horizon's height in the picture, from the top

out vec4 result;

void main() {
  vec3 to = forward.xyz + right.xyz * corner.x * right.w - up.xyz * corner.y * up.w;  // rows are from the top
  vec2 at = inSky(to, _Width, _Turn, _Horizon);
  vec3 color = has_MainTex ? textureLod(_MainTex, at, 0.0).rgb : vec3(1);
  result = vec4(color * _Color.rgb, 1);
}

#endif
