// Components that adapt a node to the size of its parent in ways that anchors don't support.
#pragma once

#include <limits>

#include "engine/canvas/groups.h"

namespace ui {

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

  // Currently unused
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
