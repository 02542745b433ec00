#include "engine/draw/graphic.h"

#include "engine/draw/gradient.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

void Graphic::Describe(Fields& fields) {
  fields("color", _colour);
  fields("target", _isTarget);
  const auto previousShader = _material ? _material->GetShader() : Material::Shader::Picture;
  auto shader = previousShader;
  fields("shader", shader);
  if (shader != previousShader) _material = std::make_shared<Material>(shader);
}

void Graphic::OnDisable() {
  // Notify the renderer directly. If the node is already inactive, Node::RequestRedraw does nothing.
  engine().GetRenderer().RequestRedraw();
}

void Graphic::SetColour(Colour colour) {
  if (colour == _colour) return;
  _colour = colour;
  InvalidateMesh();
}

void Graphic::SetStateColour(Colour colour) {
  if (colour == _stateColour) return;
  _stateColour = colour;
  node().RequestRedraw();
}

void Graphic::SetMaterial(std::shared_ptr<Material> material) {
  if (material == _material) return;
  _material = std::move(material);
  InvalidateMesh();
}

void Graphic::InvalidateMesh() {
  _isMeshValid = false;
  node().RequestRedraw();
}

void Graphic::RebuildMesh() {
  _mesh.Clear();
  _mesh.shape.reset();
  _mesh.below.clear();
  _mesh.isCrisp = _mesh.hasGlyphs = false;
  _meshRect = node().LocalRect();
  _materialVersion = _material ? _material->Version() : 0;
  _isMeshValid = true;
  RunSafely(*this, "BuildMesh", [&] { BuildMesh(_mesh); });
  if (_material && _material->GetShader() == Material::Shader::Gradient)
    ApplyGradient(_mesh, _meshRect, *_material);
  for (const auto& component : node().Components()) {
    auto* modifier = dynamic_cast<IMeshModifier*>(component.get());
    if (!modifier || !component->IsEnabled()) continue;
    RunSafely(*component, "ModifyMesh", [&] { modifier->ModifyMesh(_mesh); });
  }
}

const Mesh& Graphic::GetMesh() {
  const bool isMaterialUnchanged = !_material || _material->Version() == _materialVersion;
  const bool isTextReadable =
      !_mesh.hasGlyphs || _mesh.isMirrored == (node().WorldTransform().Determinant() < 0);
  const bool isOutdated = !_isMeshValid || !isMaterialUnchanged || !isTextReadable || IsMeshOutdated();
  if (isOutdated || node().LocalRect() != _meshRect) RebuildMesh();
  return _mesh;
}

}  // namespace engine
