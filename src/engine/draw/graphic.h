// Whatever draws something: a colour, a material, and a mesh that is built when it changed.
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

// May clear the mesh of the graphic on its node and add to it.
class IMeshModifier {
 public:
  virtual ~IMeshModifier() = default;
  virtual void ModifyMesh(Mesh& mesh) = 0;
};

class Graphic : public Component {
 public:
  void Describe(Fields& fields) override;  // color, target, shader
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
  virtual void SetStateColour(Colour colour);

  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  void SetMaterial(std::shared_ptr<Material> material);

  // Whether pointers find it. Images on a canvas do unless told otherwise; texts do not.
  bool IsTarget() const { return _isTarget; }
  void SetTarget(bool isTarget) { _isTarget = isTarget; }
  virtual bool DrawsSomething() const { return _colour.a > 0; }

  virtual void BuildMesh(Mesh& mesh) = 0;  // without the modifiers
  virtual Texture* GetTexture() const { return nullptr; }
  virtual bool IsMeshOld() const { return false; }  // because of something that nobody reports
  void MarkMesh();                                  // "rebuild mesh": before the next picture
  void RebuildMesh();                               // now
  const Mesh& GetMesh();

 protected:
  Colour _colour;
  bool _isTarget = false;

 private:
  Colour _stateColour;
  std::shared_ptr<Material> _material;
  Mesh _mesh;
  bool _isMeshKnown = false;
  base::Rect _meshRect;  // what the mesh was built for
  std::uint32_t _materialVersion = 0;
};

}  // namespace engine
