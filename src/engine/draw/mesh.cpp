/*
 * Appends geometry to growing lists, so earlier indices stay valid until Clear.
 */
#include "engine/draw/mesh.h"

namespace engine {

void Mesh::Clear() {
  vertices.clear();
  triangles.clear();
  strokes.clear();
}

void Mesh::AddQuad(const base::Rect& rect, const base::Rect& texture, Colour colour) {
  const std::uint32_t rgba = colour.ToRgba8();
  const float right = rect.x + rect.width;
  const float top = rect.y + rect.height;
  const float textureRight = texture.x + texture.width;
  // Texture rows run downwards, so the lower corners get the larger y.
  const float textureBottom = texture.y + texture.height;
  AddQuad({Vertex{{rect.x, rect.y}, {texture.x, textureBottom}, rgba},
           Vertex{{rect.x, top}, {texture.x, texture.y}, rgba},
           Vertex{{right, top}, {textureRight, texture.y}, rgba},
           Vertex{{right, rect.y}, {textureRight, textureBottom}, rgba}});
}

void Mesh::AddQuad(const std::array<Vertex, 4>& corners) {
  // Indices have 16 bits, so a mesh can address at most 65536 vertices.
  const auto first = static_cast<std::uint16_t>(vertices.size());
  vertices.insert(vertices.end(), corners.begin(), corners.end());
  // If four vertices exist already, this adds the triangles 4, 5, 6 and 6, 7, 4.
  for (const int corner : {0, 1, 2, 2, 3, 0}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
}

}  // namespace engine
