#include "features/daily/screens/scroll_row.h"

#include "engine/scene/fields.h"

namespace daily {

void DailyChallengeScrollRow::Describe(engine::Fields& fields) {
  fields("element", _template);
  fields("itemSize", _itemSize);
}

void DailyChallengeScrollRow::SetData(const std::vector<std::any>& items) {
  const auto setSize = [](engine::Node& node, base::Vec2 itemSize) {
    ui::LayoutElementSettings{.min = itemSize, .preferred = itemSize, .priority = 1}.Apply(node);
  };
  const float itemSize = _itemSize.Value();
  constexpr float UnsetWidth = -1;
  setSize(node(), {UnsetWidth, itemSize});
  while (_elements.size() < items.size())
    _elements.emplace_back(_template.Make<DailyChallengeAbstractScrollRowElement>(node()))->Init();
  for (std::size_t index = 0; index < _elements.size(); ++index) {
    const bool isUsed = index < items.size();
    _elements[index]->node().SetActive(isUsed);
    setSize(_elements[index]->node(), {itemSize, itemSize});
    if (isUsed) _elements[index]->SetData(items[index]);
  }
}

}  // namespace daily
