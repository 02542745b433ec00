// Components that keep a window's content clear of notches, rounded corners and system bars.
//
//   <SafeAreaContent ignoreBottom="true"/>                     resizes its own node
//   <SafeAreaBorders top="#topStrip" bottom="#bottomStrip"/>   makes the strips as high as the covered parts
#pragma once

#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace ui {

// The base class of the components in this file. It applies the safe area again whenever the screen changes.
class SafeAreaFitter : public SafeAreaBase {
 public:
  void OnCreate() override;
  bool IsApplied() const final { return _isApplied; }
  void Apply() final;
  // Does nothing, because a rotation also resizes the full-screen node, which calls Apply.
  void OnRotate(VardScreenOrientation) final {}

 protected:
  // Returns the node that covers the whole screen, or null if there is nothing to do.
  virtual engine::Node* FullScreen() const = 0;
  // `fullScreen` is the size of the full-screen node, and `safeArea` uses the same units.
  virtual void Fit(const base::Rect& safeArea, base::Vec2 fullScreen) = 0;

 private:
  base::Vec2 _fullScreenSize;  // the size of the full-screen node at the last update
  bool _isApplied = false;
};

class SafeAreaBorders final : public SafeAreaFitter {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: fullScreen, top, bottom, left, right
  void SetFullScreen(engine::Node* node) { _fullScreen = node; }
  engine::Node* Top() const { return _top.Get(); }
  engine::Node* Bottom() const { return _bottom.Get(); }
  engine::Node* Left() const { return _left.Get(); }
  engine::Node* Right() const { return _right.Get(); }

 protected:
  engine::Node* FullScreen() const override { return _fullScreen ? _fullScreen.Get() : &node(); }
  void Fit(const base::Rect& safeArea, base::Vec2 fullScreen) override;

 private:
  base::Ref<engine::Node> _fullScreen;  // null means this component's node
  base::Ref<engine::Node> _top;
  base::Ref<engine::Node> _bottom;
  base::Ref<engine::Node> _left;
  base::Ref<engine::Node> _right;
};

class SafeAreaContent final : public SafeAreaFitter {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: ignoreTop, ignoreBottom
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
