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
  auto shader = _material ? _material->GetShader() : Material::Shader::Picture;
  fields("shader", shader);
  const bool isSame = _material ? shader == _material->GetShader() : shader == Material::Shader::Picture;
  if (!isSame) _material = std::make_shared<Material>(shader);
}

void Graphic::OnDisable() {
  // Notify the renderer directly: if the node is already inactive, its RequestRedraw does nothing.
  engine().GetRenderer().MarkChanged();
}

void Graphic::SetColour(Colour colour) {
  if (colour == _colour) return;
  _colour = colour;
  MarkMesh();
}

void Graphic::SetStateColour(Colour colour) {
  if (colour == _stateColour) return;
  _stateColour = colour;
  node().RequestRedraw();
}

void Graphic::SetMaterial(std::shared_ptr<Material> material) {
  if (material == _material) return;
  _material = std::move(material);
  MarkMesh();
}

void Graphic::MarkMesh() {
  _isMeshKnown = false;
  node().RequestRedraw();
}

void Graphic::RebuildMesh() {
  _mesh.Clear();
  _mesh.shape.reset();
  _mesh.isCrisp = _mesh.hasGlyphs = false;
  _meshRect = node().LocalRect();
  _materialVersion = _material ? _material->Version() : 0;
  _isMeshKnown = true;
  RunSafely(*this, "BuildMesh", [&] { BuildMesh(_mesh); });
  if (_material && _material->GetShader() == Material::Shader::Gradient)
    ApplyGradient(_mesh, _meshRect, *_material);
  for (const auto& component : node().Components())
    if (auto* modifier = dynamic_cast<IMeshModifier*>(component.get()); modifier && component->IsEnabled())
      RunSafely(*component, "ModifyMesh", [&] { modifier->ModifyMesh(_mesh); });
}

const Mesh& Graphic::GetMesh() {
  const bool isStyleKnown = !_material || _material->Version() == _materialVersion;
  const bool isReadable = !_mesh.hasGlyphs || _mesh.isMirrored == (node().WorldTransform().Determinant() < 0);
  const bool isOld = !_isMeshKnown || !isStyleKnown || !isReadable || IsMeshOld();
  if (isOld || node().LocalRect() != _meshRect) RebuildMesh();
  return _mesh;
}

}  // namespace engine
