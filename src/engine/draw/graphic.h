// The base class of all components that draw something. It has a colour, a material and a mesh, which is
// rebuilt after changes.
//
//   class Dot final : public Graphic {
//     void BuildMesh(Mesh& mesh) override { mesh.AddQuad(node().LocalRect(), {0, 0, 1, 1}, GetColour()); }
//   };
#pragma once

#include <memory>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/scene/component.h"

namespace engine {

class Texture;

// A component that changes the mesh of the graphic on the same node. It may also clear the mesh and build a
// new one.
class IMeshModifier {
 public:
  virtual ~IMeshModifier() = default;
  virtual void ModifyMesh(Mesh& mesh) = 0;
};

class Graphic : public Component {
 public:
  void Describe(Fields& fields) override;  // Fields: color, target, shader
  void OnFieldsChanged() override { InvalidateMesh(); }
  void OnEnable() override { InvalidateMesh(); }
  void OnDisable() override;
  void OnRectChanged() override { InvalidateMesh(); }

  Colour GetColour() const { return _colour; }
  void SetColour(Colour colour);
  float Alpha() const { return _colour.a; }
  void SetAlpha(float alpha) { SetColour(_colour.WithAlpha(alpha)); }
  // The graphic's own colour is multiplied by this one. Controls use this to show states such as pressed or
  // disabled.
  Colour StateColour() const { return _stateColour; }
  virtual void SetStateColour(Colour colour);

  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  void SetMaterial(std::shared_ptr<Material> material);

  // Returns true if touches and clicks can hit this graphic. By default, they can hit images, but not text.
  bool IsTarget() const { return _isTarget; }
  void SetTarget(bool isTarget) { _isTarget = isTarget; }
  virtual bool DrawsSomething() const { return _colour.a > 0; }

  virtual void BuildMesh(Mesh& mesh) = 0;  // called before the mesh modifiers
  virtual Texture* GetTexture() const { return nullptr; }
  // Override this if the mesh can become outdated without a call to InvalidateMesh.
  virtual bool IsMeshOutdated() const { return false; }
  void InvalidateMesh();  // rebuilds the mesh before it is drawn again
  void RebuildMesh();     // rebuilds the mesh immediately
  const Mesh& GetMesh();

 protected:
  Colour _colour;
  bool _isTarget = false;

 private:
  Colour _stateColour;
  std::shared_ptr<Material> _material;
  Mesh _mesh;
  bool _isMeshValid = false;
  base::Rect _meshRect;  // the node's rectangle when the mesh was built
  std::uint32_t _materialVersion = 0;
};

}  // namespace engine
