// Gradients with any number of stops. They replace the mesh of the graphic on their node and keep its round
// corners; with fewer than two stops the graphic stays as it is. For two colours engine::Gradient is simpler.
//
//   <Image/> <VardGradientMeshEffect type="vertical">
//     <stop position="0" color="@BackgroundBottomColor"/> <stop position="1" key="avatars_reward_top"/>
//   </VardGradientMeshEffect>
#pragma once

#include <string>
#include <vector>

#include "base/enum_names.h"
#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace ui {

// From left to right; from bottom to top.
enum class VardGradientType { HorizontalLinear = 0, VerticalLinear = 1 };
constexpr auto NamesOf(VardGradientType) {
  using enum VardGradientType;
  return base::EnumNames<VardGradientType>({{HorizontalLinear, "horizontal"}, {VerticalLinear, "vertical"}});
}

struct VardGradientPoint {
  float Position = 0;  // 0..1; the stops are taken in their order
  base::Colour Color;
  std::string ColorKey;  // of a module's theme or a pack, instead of Color; an unknown one is transparent
  void Describe(engine::Fields& fields);  // position, color, key
};

class GradientMeshEffect : public engine::Component, public engine::IMeshModifier {
 public:
  // stop (list), manualInitialize (keys are looked up once and don't follow the theme)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnFieldsChanged() override { MarkGraphic(); }
  void OnEnable() override { MarkGraphic(); }
  void OnDisable() override { MarkGraphic(); }
  void ModifyMesh(engine::Mesh& mesh) final;

  void SetPoints(std::vector<VardGradientPoint> points);

 protected:
  virtual void Build(engine::Mesh& mesh, const std::vector<VardGradientPoint>& points) const = 0;
  void MarkGraphic();

 private:
  void LookUpKeys();

  std::vector<VardGradientPoint> _points;
  bool _manualInitialize = false;
  int _theme = -1;  // in which the keys were looked up
};

// Bands between the stops; before the first and after the last there is nothing.
class VardGradientMeshEffect final : public GradientMeshEffect {
 public:
  void Describe(engine::Fields& fields) override;  // and: type
  void SetType(VardGradientType type);

 protected:
  void Build(engine::Mesh& mesh, const std::vector<VardGradientPoint>& points) const override;

 private:
  VardGradientType _type = VardGradientType::HorizontalLinear;
};

// The first stop is the middle; each other one is an ellipse, at 1 the one that touches the rectangle.
class VardRadialGradientMeshEffect final : public GradientMeshEffect {
 public:
  void Describe(engine::Fields& fields) override;  // and: pointsCount (of a ring; at least 3)

 protected:
  void Build(engine::Mesh& mesh, const std::vector<VardGradientPoint>& points) const override;

 private:
  int _pointsCount = 72;
};

}  // namespace ui
