// Which parts of a figure are still there while it dissolves: it burns away like paper, from the feet up.

float grain(vec3 cell) { return fract(sin(dot(cell, vec3(127.1, 311.7, 74.7))) * 43758.5453); }

float softGrain(vec3 at) {
  vec3 cell = floor(at), within = fract(at);
  within = within * within * (3.0 - 2.0 * within);
  vec4 near = vec4(grain(cell), grain(cell + vec3(1, 0, 0)), grain(cell + vec3(0, 1, 0)),
                   grain(cell + vec3(1, 1, 0)));
  vec4 far = vec4(grain(cell + vec3(0, 0, 1)), grain(cell + vec3(1, 0, 1)), grain(cell + vec3(0, 1, 1)),
                  grain(cell + vec3(1, 1, 1)));
  vec4 both = mix(near, far, within.z);
  vec2 row = mix(both.xy, both.zw, within.y);
  return mix(row.x, row.y, within.x);
}

// Below 0 where nothing is left, small along the burning edge. `whole` goes from 1 to 0.
float unburnt(vec3 atRest, float whole) {
  float height = clamp(atRest.y / 1.7, 0.0, 1.0);
  float when = softGrain(atRest * 9.0) * 0.45 + softGrain(atRest * 24.0) * 0.15 + height * 0.4;
  return when - (1.0 - whole) * 1.02 + 0.001;
}
