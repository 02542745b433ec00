// Gradients with any number of stops. They replace the mesh of the graphic on their node, but its corners
// stay round. With fewer than two stops, the graphic doesn't change. For only two colours, engine::Gradient
// is simpler.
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

// Horizontal gradients start at the left, vertical ones at the bottom.
enum class VardGradientType { HorizontalLinear = 0, VerticalLinear = 1 };
constexpr auto NamesOf(VardGradientType) {
  using enum VardGradientType;
  return base::EnumNames<VardGradientType>({{HorizontalLinear, "horizontal"}, {VerticalLinear, "vertical"}});
}

struct VardGradientPoint {
  float Position = 0;  // 0 to 1; stops aren't sorted by position
  base::Colour Color;
  // A key for ThemeManager, used instead of `Color`. Unknown keys are transparent.
  std::string ColorKey;
  void Describe(engine::Fields& fields);  // Fields: position, color, key
};

class GradientMeshEffect : public engine::Component, public engine::IMeshModifier {
 public:
  // Fields: stop (list), manualInitialize (looks up the keys only once instead of after each change of the
  // theme)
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
  int _theme = -1;  // the theme for which the keys were looked up, or −1
};

// A linear gradient. Nothing is drawn before the first and after the last stop.
class VardGradientMeshEffect final : public GradientMeshEffect {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: those of GradientMeshEffect, type
  void SetType(VardGradientType type);

 protected:
  void Build(engine::Mesh& mesh, const std::vector<VardGradientPoint>& points) const override;

 private:
  VardGradientType _type = VardGradientType::HorizontalLinear;
};

// A radial gradient. The first stop is the centre, and all others are ellipses. At position 1, the ellipse
// touches the edges of the node.
class VardRadialGradientMeshEffect final : public GradientMeshEffect {
 public:
  // Fields: those of GradientMeshEffect, pointsCount (the number of points on each ellipse, at least 3).
  void Describe(engine::Fields& fields) override;

 protected:
  void Build(engine::Mesh& mesh, const std::vector<VardGradientPoint>& points) const override;

 private:
  int _pointsCount = 72;
};

}  // namespace ui
