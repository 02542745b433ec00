// Components for rows whose items all have the same size, such as the days of a week.
#pragma once

#include <any>

#include "engine/scene/layout.h"
#include "ui/device/device_specific.h"

namespace daily {

// Sets the spacing of a row of days so that it fills the available width. Tablets use a fixed spacing.
class DailyChallengeCalendarLayoutGroupSpacesController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: dayWidth, dayCount, tabletSpacing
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

// A row that shows any number of items. Surplus elements are hidden and reused later.
class DailyChallengeScrollRow final : public engine::Component {
 public:
  // Fields: element (a template), itemSize. The node also needs the components Row and LayoutElement.
  void Describe(engine::Fields& fields) override;
  void SetData(const std::vector<std::any>& items);
  void WillRecycle() { SetData({}); }

 private:
  engine::Template _template;
  ui::DeviceSpecificFloat _itemSize;
  std::vector<base::Ref<DailyChallengeAbstractScrollRowElement>> _elements;
};

}  // namespace daily
