#include "engine/draw/shaders.h"

namespace engine {

const char* const VertexShader = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texturePosition;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec2 offsetFromCentre;
layout(location = 4) in vec2 halfSize;
layout(location = 5) in vec4 radii;
layout(location = 6) in vec2 outlineAndEdgeWidth;

uniform vec4 toView;  // converts pixels to clip space: xy is the scale, zw the offset

out vec2 vPixel;
out vec2 vTexturePosition;
out vec4 vColour;
out vec2 vOffsetFromCentre;
flat out vec2 vHalfSize;
flat out vec4 vRadii;
flat out vec2 vOutlineAndEdgeWidth;

void main() {
  gl_Position = vec4(position * toView.xy + toView.zw, 0.0, 1.0);
  vPixel = position;
  vTexturePosition = texturePosition;
  // Don't do this in the fragment shader. Mesa's software renderer has a faster method for very simple fragment
  // shaders, which calculates `rgb * a` as `rgb * rgb`.
  vColour = vec4(colour.rgb * colour.a, colour.a);
  vOffsetFromCentre = offsetFromCentre;
  vHalfSize = halfSize;
  vRadii = radii;
  vOutlineAndEdgeWidth = outlineAndEdgeWidth;
}
)";

const char* const FragmentShader = R"(
precision highp float;
precision highp sampler2DArray;

in vec2 vPixel;
in vec2 vTexturePosition;
in vec4 vColour;
in vec2 vOffsetFromCentre;
flat in vec2 vHalfSize;
flat in vec4 vRadii;  // bottom left, top left, top right, bottom right
flat in vec2 vOutlineAndEdgeWidth;
out vec4 result;

// Returns how far a point is outside a rectangle with rounded corners, or a negative number if it is inside.
// `point` is relative to the centre of the rectangle.
float DistanceToRect(vec2 point, vec2 halfSize, float radius) {
  vec2 beyondCorner = abs(point) - halfSize + radius;
  return min(max(beyondCorner.x, beyondCorner.y), 0.0) + length(max(beyondCorner, 0.0)) - radius;
}

#ifdef GLYPHS
uniform sampler2DArray glyphs;

// Returns how much of the pixel is covered by the glyph, from 0 to 1. The distance to the outline is
// converted from texels to pixels, so that edges are equally sharp at every size.
float GetCoverage() {
  float page = floor(vTexturePosition.x);
  vec2 positionOnPage = vec2(vTexturePosition.x - page, vTexturePosition.y);
  float fieldValue = texture(glyphs, vec3(positionOnPage, page)).r;
  float distanceToOutline = (fieldValue - DISTANCE_FIELD_MIDDLE) * DISTANCE_FIELD_TEXELS;
  float texelsInside = distanceToOutline + vOutlineAndEdgeWidth.y;

  vec2 pixelWidth = dFdx(vTexturePosition) * PAGE_TEXELS;
  vec2 pixelHeight = dFdy(vTexturePosition) * PAGE_TEXELS;
  float pixelArea = abs(pixelWidth.x * pixelHeight.y - pixelWidth.y * pixelHeight.x);
  float texelsPerPixel = max(sqrt(pixelArea), 0.0001);
  return clamp(texelsInside / texelsPerPixel + 0.5, 0.0, 1.0);
}
#elif defined(WITHOUT_SHAPE)
float GetCoverage() { return 1.0; }
#else
// Returns how much of the pixel is covered by the shape, from 0 to 1.
float GetCoverage() {
  vec2 bottomAndTopRadius = vOffsetFromCentre.x < 0.0 ? vRadii.xy : vRadii.wz;
  float radius = vOffsetFromCentre.y < 0.0 ? bottomAndTopRadius.x : bottomAndTopRadius.y;
  float distanceToRect = DistanceToRect(vOffsetFromCentre, vHalfSize, radius);

  // The outline lies inside the edge of the rectangle. In a filled shape, the outline is so wide that it covers
  // the whole rectangle.
  float halfOutlineWidth = vOutlineAndEdgeWidth.x * 0.5;
  float distanceToOutline = abs(distanceToRect + halfOutlineWidth) - halfOutlineWidth;

  float edgeWidth = vOutlineAndEdgeWidth.y;
  float coverage = clamp(0.5 - distanceToOutline / edgeWidth, 0.0, 1.0);
  bool isBlurred = edgeWidth > 1.0;
  return isBlurred ? coverage * coverage * (3.0 - 2.0 * coverage) : coverage;
}
#endif

#ifdef CLIPPED
uniform int clipCount;
// clipX and clipY convert a pixel to its distance from the centre of each mask. Their last component is half
// of the width or height of the mask.
uniform vec4 clipX[MAX_CLIP_SHAPES];
uniform vec4 clipY[MAX_CLIP_SHAPES];
uniform vec3 clipEdge[MAX_CLIP_SHAPES];  // corner radius, width of the edge, and 1 if the mask is inverted

// Returns the pixel's position relative to the centre of a mask.
vec2 GetOffsetFromMask(vec4 maskX, vec4 maskY) {
  vec3 pixel = vec3(vPixel, 1.0);
  return vec2(dot(maskX.xyz, pixel), dot(maskY.xyz, pixel));
}

#ifdef CLIPPED_BY_PICTURES
uniform int clipPictureCount;
uniform vec4 clipPictureX[2];
uniform vec4 clipPictureY[2];
uniform vec4 clipPicturePart[2];  // region of the texture: xy is the position, zw the size
uniform float clipPictureInverted[2];
uniform sampler2D clipPicture0;
uniform sampler2D clipPicture1;

// Returns how much of the pixel a picture mask lets through, from 0 to 1.
float GetPictureMaskVisibility(int i, sampler2D picture) {
  vec2 offset = GetOffsetFromMask(clipPictureX[i], clipPictureY[i]);
  vec2 maskHalfSize = vec2(clipPictureX[i].w, clipPictureY[i].w);
  vec2 positionInPicture = vec2(offset.x, -offset.y) / maskHalfSize * 0.5 + 0.5;
  vec2 regionCorner = clipPicturePart[i].xy;
  vec2 regionSize = clipPicturePart[i].zw;
  float alpha = texture(picture, regionCorner + positionInPicture * regionSize).a;
  float inside = clamp((alpha - 0.5) / max(fwidth(alpha), 0.001) + 0.5, 0.0, 1.0);
  bool isOutside =
      any(lessThan(positionInPicture, vec2(0.0))) || any(greaterThan(positionInPicture, vec2(1.0)));
  if (isOutside) inside = 0.0;
  return abs(clipPictureInverted[i] - inside);
}
#endif

// Returns how much of the pixel all masks let through, from 0 to 1.
float GetMaskVisibility() {
  float visibility = 1.0;
  for (int i = 0; i < clipCount; ++i) {
    vec2 offset = GetOffsetFromMask(clipX[i], clipY[i]);
    vec2 maskHalfSize = vec2(clipX[i].w, clipY[i].w);
    float cornerRadius = clipEdge[i].x;
    float edgeWidth = clipEdge[i].y;
    float isInverted = clipEdge[i].z;
    float distanceToMask = DistanceToRect(offset, maskHalfSize, cornerRadius);
    float inside = clamp((0.5 - distanceToMask) / edgeWidth, 0.0, 1.0);
    visibility *= abs(isInverted - inside);
  }
#ifdef CLIPPED_BY_PICTURES
  if (clipPictureCount > 0) visibility *= GetPictureMaskVisibility(0, clipPicture0);
  if (clipPictureCount > 1) visibility *= GetPictureMaskVisibility(1, clipPicture1);
#endif
  return visibility;
}
#endif

#ifdef PICTURE
uniform sampler2D picture;
uniform vec4 colour1;
uniform vec4 colour2;

vec3 ChangeColour(vec3 rgb) {
#ifdef OVERLAY
  vec3 tint = colour1.rgb;
  float tintStrength = colour1.a;
  rgb *= mix(vec3(1.0), tint, tintStrength);
  vec3 overlay = colour2.rgb;
  float overlayStrength = colour2.a;
  vec3 multiplied = 2.0 * rgb * overlay;
  vec3 screened = 1.0 - 2.0 * (1.0 - rgb) * (1.0 - overlay);
  vec3 overlaid = mix(multiplied, screened, step(0.5, rgb));
  rgb = mix(rgb, overlaid, overlayStrength);
#endif
  return rgb;
}
#endif

void main() {
  // All colours are multiplied by alpha, including those from textures.
  vec4 colour = vColour;
#ifdef PICTURE
  // Pictures usually have more pixels than they cover on the screen. A bias of -0.5 selects finer mipmaps,
  // which keeps the edges sharp.
  vec4 texel = texture(picture, vTexturePosition, -0.5);
#ifdef MULTIPLIES_BY_ALPHA
  texel.rgb *= texel.a;
#endif
#ifdef GREY
  // Only the picture becomes grey, so that the graphic's colour can tint it.
  float greyStrength = colour1.a;
  float brightness = dot(texel.rgb, vec3(0.299, 0.587, 0.114));
  texel.rgb = mix(texel.rgb, vec3(brightness), greyStrength);
  float whiteStrength = colour1.r;
  texel.rgb = mix(texel.rgb, vec3(texel.a), whiteStrength);
#endif
  colour *= texel;
#ifdef OVERLAY
  colour.rgb = ChangeColour(colour.rgb / max(colour.a, 0.001)) * colour.a;
#endif
#endif
  colour *= GetCoverage();
#ifdef CLIPPED
  colour *= GetMaskVisibility();
#endif
#ifdef ADDITIVE
  colour.a = 0.0;
#endif
  result = colour;
}
)";

}  // namespace engine
