// Keep a window's content clear of notches, rounded corners and bars, however the device is held.
//
//   <SafeAreaContent ignoreBottom="true"/>                          this node itself makes room
//   <SafeAreaBorders top="#topStrip" bottom="#bottomStrip"/>        strips as high as what must stay free
#pragma once

#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace ui {

// Applies itself when the screen or what it covers changes. Switched off, it leaves everything in its place.
class SafeAreaFitter : public SafeAreaBase {
 public:
  void OnCreate() override;
  bool IsApplied() const final { return _isApplied; }
  void Apply() final;
  void OnRotate(VardScreenOrientation) final {}  // the new size tells

 protected:
  // What covers the whole screen; none for nothing to do.
  virtual engine::Node* FullScreen() const = 0;
  // Both in the units of the full screen, from its lower left corner.
  virtual void Fit(const base::Rect& safeArea, base::Vec2 fullScreen) = 0;

 private:
  base::Vec2 _size;  // of the full screen when it was last applied
  bool _isApplied = false;
};

class SafeAreaBorders final : public SafeAreaFitter {
 public:
  void Describe(engine::Fields& fields) override;  // fullScreen, top, bottom, left, right
  void SetFullScreen(engine::Node* node) { _fullScreen = node; }
  engine::Node* Top() const { return _top.Get(); }
  engine::Node* Bottom() const { return _bottom.Get(); }
  engine::Node* Left() const { return _left.Get(); }
  engine::Node* Right() const { return _right.Get(); }

 protected:
  engine::Node* FullScreen() const override { return _fullScreen ? _fullScreen.Get() : &node(); }
  void Fit(const base::Rect& safeArea, base::Vec2 fullScreen) override;

 private:
  base::Ref<engine::Node> _fullScreen;  // none: its own node
  base::Ref<engine::Node> _top;
  base::Ref<engine::Node> _bottom;
  base::Ref<engine::Node> _left;
  base::Ref<engine::Node> _right;
};

class SafeAreaContent final : public SafeAreaFitter {
 public:
  void Describe(engine::Fields& fields) override;  // ignoreTop, ignoreBottom
  float BottomSafeAreaSize() const { return _bottomSize; }
  float TopSafeAreaSize() const { return _topSize; }

 protected:
  engine::Node* FullScreen() const override { return node().Parent(); }
  void Fit(const base::Rect& safeArea, base::Vec2 fullScreen) override;

 private:
  bool _ignoreTop = false;
  bool _ignoreBottom = false;
  float _bottomSize = 0;
  float _topSize = 0;
};

}  // namespace ui
