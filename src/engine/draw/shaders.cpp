#include "engine/draw/shaders.h"

namespace engine {

const char* const VertexShader = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec2 point;
layout(location = 4) in vec2 halfSize;
layout(location = 5) in vec4 radii;
layout(location = 6) in vec2 lineAndEdge;

uniform vec4 toView;  // converts pixels to clip space: xy is the scale, zw the offset

out vec2 vPixel;
out vec2 vTexture;
out vec4 vColour;
out vec2 vPoint;
flat out vec2 vHalf;
flat out vec4 vRadii;
flat out vec2 vLineAndEdge;

void main() {
  gl_Position = vec4(position * toView.xy + toView.zw, 0.0, 1.0);
  vPixel = position;
  vTexture = texturePlace;
  vColour = colour;
  vPoint = point;
  vHalf = halfSize;
  vRadii = radii;
  vLineAndEdge = lineAndEdge;
}
)";

const char* const FragmentShader = R"(
precision highp float;
precision highp sampler2DArray;

in vec2 vPixel;
in vec2 vTexture;
in vec4 vColour;
in vec2 vPoint;
flat in vec2 vHalf;
flat in vec4 vRadii;
flat in vec2 vLineAndEdge;
out vec4 result;

// Returns how far a point is outside a rectangle with rounded corners, or a negative number if it is inside.
// `point` is relative to the centre of the rectangle.
float DistanceToRect(vec2 point, vec2 halfSize, float radius) {
  vec2 beyond = abs(point) - halfSize + radius;
  return min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - radius;
}

#ifdef GLYPHS
uniform sampler2DArray glyphs;

// Returns how much of the pixel is covered by the glyph, from 0 to 1. The distance to the outline is
// converted from texels to pixels, so that edges are equally sharp at every size.
float Cover() {
  float page = floor(vTexture.x);
  vec2 place = vec2(vTexture.x - page, vTexture.y);
  vec2 across = dFdx(vTexture) * TEXELS;
  vec2 up = dFdy(vTexture) * TEXELS;
  float texelsPerPixel = max(sqrt(abs(across.x * up.y - across.y * up.x)), 0.0001);
  float inside = (texture(glyphs, vec3(place, page)).r - FIELD_MIDDLE) * FIELD_TEXELS + vLineAndEdge.y;
  return clamp(inside / texelsPerPixel + 0.5, 0.0, 1.0);
}
#else
float Cover() {
  vec2 side = vPoint.x < 0.0 ? vRadii.xy : vRadii.wz;
  float outside = DistanceToRect(vPoint, vHalf, vPoint.y < 0.0 ? side.x : side.y);
  float halfLine = vLineAndEdge.x * 0.5;
  outside = abs(outside + halfLine) - halfLine;
  float cover = clamp(0.5 - outside / vLineAndEdge.y, 0.0, 1.0);
  return vLineAndEdge.y > 1.0 ? cover * cover * (3.0 - 2.0 * cover) : cover;
}
#endif

#ifdef CLIPPED
uniform int clipCount;
// clipX and clipY convert a pixel to its distance from the centre of each mask. Their last component is half
// of the width or height of the mask.
uniform vec4 clipX[MOST_SHAPES];
uniform vec4 clipY[MOST_SHAPES];
uniform vec2 clipCorner[MOST_SHAPES];  // x is the corner radius; y is 1 if the mask is inverted
uniform int clipPictureCount;
uniform vec4 clipPictureX[2];
uniform vec4 clipPictureY[2];
uniform vec4 clipPicturePart[2];  // region of the texture: xy is the position, zw the size
uniform float clipPictureInverted[2];
uniform sampler2D clipPicture0;
uniform sampler2D clipPicture1;

float InPicture(int i, sampler2D picture) {
  vec3 pixel = vec3(vPixel, 1.0);
  vec2 place = vec2(dot(clipPictureX[i].xyz, pixel) / clipPictureX[i].w,
                    -dot(clipPictureY[i].xyz, pixel) / clipPictureY[i].w) * 0.5 + 0.5;
  float alpha = texture(picture, clipPicturePart[i].xy + place * clipPicturePart[i].zw).a;
  float inside = clamp((alpha - 0.5) / max(fwidth(alpha), 0.001) + 0.5, 0.0, 1.0);
  if (any(lessThan(place, vec2(0.0))) || any(greaterThan(place, vec2(1.0)))) inside = 0.0;
  return abs(clipPictureInverted[i] - inside);
}

float Clipped() {
  vec3 pixel = vec3(vPixel, 1.0);
  float cover = 1.0;
  for (int i = 0; i < clipCount; ++i) {
    vec2 point = vec2(dot(clipX[i].xyz, pixel), dot(clipY[i].xyz, pixel));
    float outside = DistanceToRect(point, vec2(clipX[i].w, clipY[i].w), clipCorner[i].x);
    float inside = clamp(0.5 - outside, 0.0, 1.0);
    cover *= abs(clipCorner[i].y - inside);
  }
  if (clipPictureCount > 0) cover *= InPicture(0, clipPicture0);
  if (clipPictureCount > 1) cover *= InPicture(1, clipPicture1);
  return cover;
}
#endif

#ifdef PICTURE
uniform sampler2D picture;
uniform vec4 colour1;
uniform vec4 colour2;

vec3 Recoloured(vec3 rgb) {
#ifdef GREY
  rgb = mix(rgb, vec3(dot(rgb, vec3(0.299, 0.587, 0.114))), colour1.a);
#endif
#ifdef OVERLAY
  rgb *= mix(vec3(1.0), colour1.rgb, colour1.a);
  vec3 over = mix(2.0 * rgb * colour2.rgb, 1.0 - 2.0 * (1.0 - rgb) * (1.0 - colour2.rgb), step(0.5, rgb));
  return mix(rgb, over, colour2.a);
#endif
  return rgb;
}
#endif

void main() {
  // From here on, all colours are multiplied by alpha, including those from textures.
  vec4 colour = vec4(vColour.rgb * vColour.a, vColour.a);
#ifdef PICTURE
  // Pictures usually have more pixels than they cover on the screen. A bias of -0.5 selects finer mipmaps,
  // which keeps the edges sharp.
  vec4 texel = texture(picture, vTexture, -0.5);
#ifdef MULTIPLIES
  texel.rgb *= texel.a;
#endif
  colour *= texel;
#if defined(GREY) || defined(OVERLAY)
  colour.rgb = Recoloured(colour.rgb / max(colour.a, 0.001)) * colour.a;
#endif
#endif
  colour *= Cover();
#ifdef CLIPPED
  colour *= Clipped();
#endif
#ifdef ADDITIVE
  colour.a = 0.0;
#endif
  result = colour;
}
)";

}  // namespace engine
