// The line around a figure: its back faces, grown by a pixel or two.

#include "burn.glsl"

varying vec3 line;
varying vec3 atRest;
varying vec3 place;

#ifdef VERTEX

uniform float _Outline;  // 1 is the usual width

void main() {
  Placed corner = posed();
  place = corner.place;
  makesWay = waySign();
  float distance = eye.w > 0.5 ? 1.0 : distanceTo(corner.place);
  float width = clamp(1.5 * forward.w * distance, 0.0018 * corner.size, 0.011 * corner.size);
  vec3 grown = corner.place + corner.normal * width * _Outline * float(marks.z) / 100.0;
  grown -= towardEye(grown) * 0.012 * corner.size;  // lines inside of the figure give way to its surface
  line = color.rgb * color.rgb;
  atRest = position;
  gl_Position = toPicture * vec4(grown, 1);
}

#else

uniform vec4 _Color;
uniform vec4 _OutlineColor;  // from opacity 0.5 on the line is whole

uniform float _Dissolve_power;
uniform bool has_Dissolve_power;

out vec4 result;

void main() {
  makeWay(place);
  if (has_Dissolve_power && unburnt(atRest, _Dissolve_power) < 0.0) discard;
  float opacity = _Color.a * min(_OutlineColor.a * 2.0, 1.0);
  result = vec4(mix(_OutlineColor.rgb, line, 0.38) * _Color.rgb, 1) * opacity;
}

#endif
