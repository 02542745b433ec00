// Colour gradients with any number of stops. A gradient replaces the colours of the graphic on the same node.
// For only two colours, engine::Gradient is simpler.
//
//   <Image/> <VardGradientMeshEffect type="vertical">
//     <stop position="0" color="@BackgroundBottomColor"/> <stop position="1" key="avatars_reward_top"/>
//   </VardGradientMeshEffect>
#pragma once

#include <optional>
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
  float Position = 0;  // 0 to 1; stops are drawn in the listed order
  base::Colour Color;
  // A theme colour that replaces `Color`. If the theme doesn't have it, the stop is transparent.
  std::string ColorKey;
  void Describe(engine::Fields& fields);  // Fields: position, color, key
};

class GradientMeshEffect : public engine::Component, public engine::IMeshModifier {
 public:
  // Fields:
  //   stop: a list of colour stops
  //   manualInitialize: looks up theme colours only once, instead of after each theme change
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnFieldsChanged() override { RequestMeshUpdate(); }
  void OnEnable() override { RequestMeshUpdate(); }
  void OnDisable() override { RequestMeshUpdate(); }
  void ModifyMesh(engine::Mesh& mesh) final;

  void SetPoints(std::vector<VardGradientPoint> points);

 protected:
  virtual void BuildGradient(engine::Mesh& mesh, const std::vector<VardGradientPoint>& stops) const = 0;
  void RequestMeshUpdate();

 private:
  void UpdateThemeColours();

  std::vector<VardGradientPoint> _points;
  bool _ignoresThemeChanges = false;
  std::optional<int> _theme;  // the theme that the stops' colours come from, once they have been looked up
};

// A linear gradient. Nothing is drawn before the first stop or after the last one.
class VardGradientMeshEffect final : public GradientMeshEffect {
 public:
  // Fields, in addition to those of GradientMeshEffect:
  //
  //   type
  //   smooth: the colour changes slowly near each stop, so that no edge is visible there
  void Describe(engine::Fields& fields) override;
  void SetType(VardGradientType type);  // currently unused

 protected:
  void BuildGradient(engine::Mesh& mesh, const std::vector<VardGradientPoint>& stops) const override;

 private:
  VardGradientType _type = VardGradientType::HorizontalLinear;
  bool _isSmooth = false;
};

// A radial gradient that consists of concentric ellipses. The first stop is the centre. An ellipse at
// position 1 touches the edges of the node.
class VardRadialGradientMeshEffect final : public GradientMeshEffect {
 public:
  // Fields: pointsCount (the number of points on each ellipse, at least 3); plus those of GradientMeshEffect
  void Describe(engine::Fields& fields) override;

 protected:
  void BuildGradient(engine::Mesh& mesh, const std::vector<VardGradientPoint>& stops) const override;

 private:
  int _verticesPerRing = 72;
};

}  // namespace ui
