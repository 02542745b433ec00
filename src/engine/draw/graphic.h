// Whatever draws something: a colour, a material, and a mesh that is built when it changed.
//
//   class Dot final : public Graphic {
//     void BuildMesh(Mesh& mesh) override { mesh.AddQuad(node().LocalRect(), {0, 0, 1, 1}, GetColour()); }
//   };
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"
#include "engine/scene/component.h"

namespace engine {

class Picture;
class Texture;
using base::Colour;

struct Vertex {
  base::Vec2 position;   // local units of the node
  base::Vec2 texture;    // 0..1, origin at the top left
  std::uint32_t colour;  // RGBA, red lowest
};

class Mesh {
 public:
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> triangles;

  void Clear();
  void AddQuad(const base::Rect& place, const base::Rect& texture, Colour colour);
  // Bottom left, top left, top right, bottom right.
  void AddQuad(const std::array<Vertex, 4>& corners);
};

// A shader and named values, shared by reference and copied on demand: one change restyles all users.
class Material : public base::Tracked {
 public:
  enum class Shader { Picture, Text, Gradient, Soft, Grey, Overlay };
  explicit Material(Shader shader) : _shader(shader) {}
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  Shader GetShader() const { return _shader; }
  float Get(std::string_view name, float fallback = 0) const;
  void Set(std::string_view name, float value);  // such as the stroke weight of digits, "weight"
  Colour GetColour(std::string_view name) const;
  void SetColour(std::string_view name, Colour colour);  // "_ColorGradient1", "_ColorTop", …
  std::uint32_t Version() const { return _version; }

 private:
  Shader _shader;
  std::map<std::string, float, std::less<>> _numbers;
  std::map<std::string, Colour, std::less<>> _colours;
  std::uint32_t _version = 1;
};

// May clear the mesh of the graphic on its node and add to it.
class IMeshModifier {
 public:
  virtual ~IMeshModifier() = default;
  virtual void ModifyMesh(Mesh& mesh) = 0;
};

class Graphic : public Component {
 public:
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override { MarkMesh(); }
  void OnEnable() override { MarkMesh(); }
  void OnDisable() override;
  void OnRectChanged() override { MarkMesh(); }

  Colour GetColour() const { return _colour; }
  void SetColour(Colour colour);
  float Alpha() const { return _colour.a; }
  void SetAlpha(float alpha) { SetColour(_colour.WithAlpha(alpha)); }
  // Multiplies the own colour: where a control shows its state.
  Colour StateColour() const { return _stateColour; }
  void SetStateColour(Colour colour);

  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  void SetMaterial(std::shared_ptr<Material> material);

  // Whether pointers find it. Images on a canvas do unless told otherwise; texts do not.
  bool IsTarget() const { return _isTarget; }
  void SetTarget(bool isTarget) { _isTarget = isTarget; }
  virtual bool DrawsSomething() const { return _colour.a > 0; }

  virtual void BuildMesh(Mesh& mesh) = 0;  // without the modifiers
  virtual Texture* GetTexture() const { return nullptr; }
  void MarkMesh();     // "rebuild mesh": before the next picture
  void RebuildMesh();  // now
  const Mesh& GetMesh();

 protected:
  Colour _colour;
  bool _isTarget = false;

 private:
  Colour _stateColour;
  std::shared_ptr<Material> _material;
  Mesh _mesh;
  bool _isMeshKnown = false;
};

}  // namespace engine
