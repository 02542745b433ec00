// Layout components for the game's screens.
#pragma once

#include <limits>
#include <optional>

#include "engine/canvas/groups.h"

namespace ui {

// Arranges the parts of the game window side by side on tablets in landscape orientation. The board is
// square, so it doesn't request more width than it can use.
class GameWindowLayoutTabletLandscape final : public engine::LinearLayout {
 public:
  GameWindowLayoutTabletLandscape() : LinearLayout(engine::Axis::Horizontal) {}
  // Fields: board, expandElements; plus those of LinearLayout
  void Describe(engine::Fields& fields) override;
  void Arrange(engine::Axis axis) override;

 protected:
  engine::RequestedSize SizeOf(const engine::Node& child, engine::Axis axis) const override;

 private:
  engine::RequestedSize GetSizeWithExpansion(const engine::Node& child, engine::Axis axis) const;
  float GetMaxLengthOfSquareBoard(engine::Axis axis, const engine::RequestedSize& boardSize) const;
  float GetLengthInsidePadding(engine::Axis axis) const;

  base::Ref<engine::Node> _board;
  std::vector<base::Ref<engine::Node>> _expandElements;  // these share the remaining width
  std::optional<engine::Axis> _axisBeingArranged;        // only set while Arrange runs
};

// Requests a percentage of the parent's width, height or both as the size of its node.
class PercentOfParentLayoutElement final : public engine::Component, public engine::ILayoutElement {
 public:
  // Fields: offsets, useHorizontal, useVertical, horizontal (percentage), vertical (percentage)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { node().RequestLayout(); }
  void OnCreate() override;
  void OnEnable() override { node().RequestLayout(); }
  void OnDisable() override { node().RequestLayout(); }
  void OnParentChanged() override { node().RequestLayout(); }
  engine::RequestedSize GetRequestedSize(engine::Axis axis) override;
  int LayoutPriority() const override { return 1; }

 private:
  base::Vec2 _offsets;  // subtracted from the size
  bool _useHorizontal = false;
  bool _useVertical = false;
  float _percentOfParentHorizontal = 100;
  float _percentOfParentVertical = 100;
};

// Scales a node to fit its parent's width, height or both.
class ScaleFitter final : public engine::Component, public engine::ILayoutFitter {
 public:
  // Fields: horizontal, vertical, largest (the maximum scale)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { node().RequestLayout(); }
  void OnCreate() override;
  void OnEnable() override { node().RequestLayout(); }
  void Fit(engine::Axis axis) override;
  void SetFitHorizontal(bool fits);
  void SetFitVertical(bool fits);

 private:
  bool _fitHorizontal = false;
  bool _fitVertical = false;
  float _maximumScale = std::numeric_limits<float>::max();
};

// Makes a node as large as its parent, rounded up to whole device pixels, which keeps thin lines sharp.
class PixelPerfectParentFitter final : public engine::Component {
 public:
  // Fields: fitPixelPosHorizontal, fitPixelPosVertical, roundToPixels
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnCreate() override;
  void OnEnable() override { UpdateRect(); }
  void UpdateRect();

 private:
  bool _fitPixelPosHorizontal = false;
  bool _fitPixelPosVertical = true;
  int _roundToPixels = 2;  // the size is rounded up to a multiple of this
};

}  // namespace ui
