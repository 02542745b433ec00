// A row that shows any number of items. No layout uses it at the moment.
#pragma once

#include <any>

#include "engine/scene/layout.h"
#include "ui/device/device_specific.h"

namespace daily {

class DailyChallengeAbstractScrollRowElement : public engine::Component {
 public:
  virtual void Init() {}  // called once, before the first item is shown
  virtual void SetData(const std::any& item) = 0;
};

class DailyChallengeScrollRow final : public engine::Component {
 public:
  // Fields: element (a template), itemSize. The node also needs the components Row and LayoutElement.
  void Describe(engine::Fields& fields) override;
  // Creates an element for each item. Surplus elements are hidden and reused later.
  void SetData(const std::vector<std::any>& items);
  void WillRecycle() { SetData({}); }

 private:
  engine::Template _template;
  ui::DeviceSpecificFloat _itemSize;
  std::vector<base::Ref<DailyChallengeAbstractScrollRowElement>> _elements;
};

}  // namespace daily
