// Rows of equal things: the seven cells of a week, and a row of a recycling list that has any number.
#pragma once

#include <any>

#include "engine/scene/layout.h"
#include "ui/device/device_specific.h"

namespace daily {

// Spreads the cells of the Row on its node over the width that it has.
class DailyChallengeCalendarLayoutGroupSpacesController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // dayWidth, dayCount, tabletSpacing
  void OnRectChanged() override { UpdateValue(node().Size().x); }
  void UpdateValue(float width);

 private:
  float _dayWidth = 34;
  int _dayCount = 7;
  float _tabletSpacing = 0;
};

class DailyChallengeAbstractScrollRowElement : public engine::Component {
 public:
  virtual void Init() {}
  virtual void SetData(const std::any& data) = 0;
};

// Makes the elements that it lacks and keeps those that it doesn't need.
class DailyChallengeScrollRow final : public engine::Component {
 public:
  // element (a template), itemSize; it has a Row and a LayoutElement
  void Describe(engine::Fields& fields) override;
  void SetData(const std::vector<std::any>& items);
  void WillRecycle() { SetData({}); }

 private:
  engine::Template _template;
  ui::DeviceSpecificFloat _itemSize;
  std::vector<base::Ref<DailyChallengeAbstractScrollRowElement>> _elements;
};

}  // namespace daily
