// Stands in front of every program: what the camera and the bones say, and what a mesh's corners hold.
//
// Places are in the world unless a name says otherwise. Colours are as pictures have them; what leaves a
// program is multiplied by its opacity, so opacity 0 adds light to what is there.

precision highp float;

layout(std140) uniform Picture {
  mat4 toPicture;  // from the world
  mat4 toShadow;   // from the world to the shadow map, 0 to 1
  vec4 eye;        // the camera's place; 1 for a picture without perspective
  vec4 right;      // the camera's directions, and half the picture's width,
  vec4 up;         // half its height
  vec4 forward;    // and the size of a pixel at a distance of 1
  vec4 fog;        // its colour, and how much of it there is at the far end
  vec4 fogRange;   // where it begins and ends; seconds that the game has run; how soft the edges of shadows
                   // are, in parts of the map
  vec4 shadow;     // the colour of shadows, and how dark they are
  vec4 shown;      // who must be seen: the middle, and how much around it; 0 for nobody
};

// How far in front of the camera a place lies, and the direction from there to the camera.
float distanceTo(vec3 place) { return dot(place - eye.xyz, forward.xyz); }
vec3 towardEye(vec3 place) { return eye.w > 0.5 ? -forward.xyz : normalize(eye.xyz - place); }

float fogAt(vec3 place) { return fog.a * smoothstep(fogRange.x, fogRange.y, length(eye.xyz - place)); }

// Where a direction lies in a picture of the sky; see sky.glsl for its three values.
vec2 inSky(vec3 to, float width, float turn, float horizon) {
  float across = (degrees(atan(to.x, to.z)) - turn) / width + 0.5;
  return vec2(fract(across), clamp(horizon * (1.0 - to.y / length(to.xz)), 0.002, 0.998));
}

// Programs of solid things set it to waySign() and call makeWay(place) first.
flat varying float makesWay;

#ifndef VERTEX

// Cuts a grid of holes into what stands between the eye and who must be seen, or right before the lens.
void makeWay(vec3 place) {
  if (makesWay < 0.5 || shown.w <= 0.0 || place.y < shown.y - shown.w + 0.12) return;
  vec3 from = place - eye.xyz, line = shown.xyz - eye.xyz;
  float away = length(line), along = dot(from, line) / away;
  float aside = length(from - line * (along / away)) / (shown.w * clamp(along / away, 0.25, 1.0));
  float open = along < away - 0.3 ? 0.82 * (1.0 - smoothstep(1.05, 1.6, aside)) : 0.0;
  open = max(open, 0.92 * (1.0 - smoothstep(1.6, 3.6, distanceTo(place))));
  const float kGrid[16] = float[](0.0, 8.0, 2.0, 10.0, 12.0, 4.0, 14.0, 6.0, 3.0, 11.0, 1.0, 9.0, 15.0, 7.0, 13.0, 5.0);
  ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
  if (open * 16.0 > kGrid[cell.y * 4 + cell.x] + 0.5) discard;
}

#endif

#ifdef VERTEX

// What one draw shows may stand there several times. Of each model these are the directions and colours that
// Lighting names, in its order, and then the three rows of every bone's matrix.
layout(std140) uniform Models {
  vec4 rows[1024];
};
uniform int starts[16];  // where those of each model begin

vec3 lighting(int part) { return rows[starts[gl_InstanceID] + part].xyz; }
float waySign() { return rows[starts[gl_InstanceID]].w; }

layout(location = 0) in vec3 position;  // at rest, in the model's space
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 boneNumbers;
layout(location = 4) in vec4 weights;
layout(location = 5) in uvec4 marks;  // see MeshData::Corner
layout(location = 6) in vec2 uv;

struct Placed {
  vec3 place;
  vec3 normal;
  float size;  // of the model: world units for each of its metres
};

Placed posed() {
  vec4 x = vec4(0), y = vec4(0), z = vec4(0);
  int bones = starts[gl_InstanceID] + 4;
  for (int i = 0; i < 4; ++i) {
    int row = bones + int(boneNumbers[i]) * 3;
    x += rows[row] * weights[i];
    y += rows[row + 1] * weights[i];
    z += rows[row + 2] * weights[i];
  }
  vec4 at = vec4(position, 1);
  vec3 turned = vec3(dot(x.xyz, normal.xyz), dot(y.xyz, normal.xyz), dot(z.xyz, normal.xyz));
  return Placed(vec3(dot(x, at), dot(y, at), dot(z, at)), normalize(turned), length(vec3(x.x, y.x, z.x)));
}

#endif
