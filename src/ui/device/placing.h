// Components that position a node in ways that anchors don't support.
#pragma once

#include "ui/device/safe_area.h"

namespace ui {

// Centres a node vertically between two other nodes.
class CenterRectTransform final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: topBorder, bottomBorder
  void OnCreate() override { CenterBetweenBorders(); }
  void OnLateUpdate() override { CenterBetweenBorders(); }

 private:
  void CenterBetweenBorders();
  base::Ref<engine::Node> _topBorder;
  base::Ref<engine::Node> _bottomBorder;
  base::Vec2 _lastEdges{-1, -1};  // the positions of the two edges at the last update
};

// Places a node at a percentage of its parent's height, measured from the bottom edge. With `safeArea`,
// measured from the bottom of the safe area.
class PercentOfParentHeight final : public engine::Component {
 public:
  // Fields: percent, safeArea, changeOnLandscape, percentOnLandscape
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { UpdatePosition(); }
  void OnCreate() override;

  // Currently unused
  float Percent() const { return _percent; }
  void SetPercent(float percent);
  float PercentOnLandscape() const { return _percentOnLandscape; }
  void SetPercentOnLandscape(float percent);
  bool ChangeOnLandscape() const { return _changeOnLandscape; }
  void SetChangeOnLandscape(bool changes);

 private:
  void UpdatePosition();
  float _percent = 0;
  bool _changeOnLandscape = false;  // whether to use `_percentOnLandscape` in landscape
  float _percentOnLandscape = 0;
  base::Ref<SafeAreaBorders> _safeArea;
};

}  // namespace ui
