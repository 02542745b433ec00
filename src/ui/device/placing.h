// Places inside the parent that anchors can't say: half-way between two other things, or at a part of the
// height above the safe area.
#pragma once

#include "ui/device/safe_area.h"

namespace ui {

// Keeps its node's pivot half-way between the upper edge of one border and the lower edge of another.
class CenterRectTransform final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // topBorder, bottomBorder
  void OnCreate() override { Center(); }
  void OnLateUpdate() override { Center(); }

 private:
  void Center();
  base::Ref<engine::Node> _topBorder;
  base::Ref<engine::Node> _bottomBorder;
  base::Vec2 _known{-1, -1};  // where the two edges were
};

class PercentOfParentHeight final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // percent, safeArea, changeOnLandscape, percentOnLandscape
  void OnFieldsChanged() override { Place(); }
  void OnCreate() override;

  float Percent() const { return _percent; }
  void SetPercent(float percent);
  float PercentOnLandscape() const { return _percentOnLandscape; }
  void SetPercentOnLandscape(float percent);
  bool ChangeOnLandscape() const { return _changeOnLandscape; }
  void SetChangeOnLandscape(bool changes);

 private:
  void Place();
  float _percent = 0;
  bool _changeOnLandscape = false;  // else the one counts always
  float _percentOnLandscape = 0;
  base::Ref<SafeAreaBorders> _safeArea;
};

}  // namespace ui
