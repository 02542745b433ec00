// Layouts that the game's screens need besides rows and columns.
#pragma once

#include <limits>

#include "engine/canvas/groups.h"

namespace ui {

// A row that gives the board only as much width as it can use: no more than it asks for in height, and than
// there is room across the row.
class GameWindowLayoutTabletLandscape final : public engine::LinearLayout {
 public:
  GameWindowLayoutTabletLandscape() : LinearLayout(engine::Axis::Horizontal) {}
  void Describe(engine::Fields& fields) override;  // those of a row, board, expandElements
  void Place(engine::Axis axis) override;

 protected:
  engine::AskedSize SizeOf(const engine::Node& child, engine::Axis axis) const override;

 private:
  float RoomAcross(engine::Axis axis, float minimum, float most) const;

  base::Ref<engine::Node> _board;
  std::vector<base::Ref<engine::Node>> _expandElements;  // they share what is left over
  bool _isPlacing = false;
  bool _isPlacingAcross = false;
};

// Asks for a part of its parent's size.
class PercentOfParentLayoutElement final : public engine::Component, public engine::ILayoutElement {
 public:
  // offsets, useHorizontal, useVertical, horizontal, vertical (percent)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { node().MarkLayout(); }
  void OnCreate() override;
  void OnEnable() override { node().MarkLayout(); }
  void OnDisable() override { node().MarkLayout(); }
  void OnParentChanged() override { node().MarkLayout(); }
  engine::AskedSize Ask(engine::Axis axis) override;
  int LayoutPriority() const override { return 1; }

 private:
  base::Vec2 _offsets;  // taken off
  bool _useHorizontal = false;
  bool _useVertical = false;
  float _percentOfParentHorizontal = 100;
  float _percentOfParentVertical = 100;
};

// Scales its node so that it just fits its parent.
class ScaleFitter final : public engine::Component, public engine::ILayoutFitter {
 public:
  void Describe(engine::Fields& fields) override;  // horizontal, vertical, largest
  void OnFieldsChanged() override { node().MarkLayout(); }
  void OnCreate() override;
  void OnEnable() override { node().MarkLayout(); }
  void Fit(engine::Axis axis) override;
  void SetFitHorizontal(bool fits);
  void SetFitVertical(bool fits);

 private:
  bool _fitHorizontal = false;
  bool _fitVertical = false;
  float _largest = std::numeric_limits<float>::max();
};

// Is as large as its parent, rounded up to whole device pixels, so that thin lines in it stay sharp.
class PixelPerfectParentFitter final : public engine::Component {
 public:
  // fitPixelPosHorizontal, fitPixelPosVertical, roundToPixels
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnCreate() override;
  void OnEnable() override { UpdateRect(); }
  void UpdateRect();

 private:
  bool _fitPixelPosHorizontal = false;
  bool _fitPixelPosVertical = true;
  int _roundToPixels = 2;  // the size is a multiple of that many
};

}  // namespace ui
