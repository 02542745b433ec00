#include "features/holiday/screens/items_container.h"

#include <algorithm>

namespace holiday {

void EventPreparationItemsContainer::Describe(engine::Fields& fields) {
  fields("field", _field);
  fields("item", _itemTemplate);
}

void EventPreparationItemsContainer::OnCreate() {
  Listen(_field->LayoutChanged, [this] { FitToField(); });
}

void EventPreparationItemsContainer::Configure(const EventPreparationFieldSettings& settings,
                                               const ItemIds& shownIds) {
  _settings = settings;
  for (EventPreparationItem* item : _items) item->node().SetActive(false);
  FitToField();
  ShowItems(shownIds);
  _lighting.Configure(settings.Lighting, shownIds);
  FixSortingOrder();
}

void EventPreparationItemsContainer::FitToField() {
  node().SetSize(_field->LandscapeSize());
  for (EventPreparationItem* item : _items) item->PlaceInField(*_field);
}

EventPreparationItem* EventPreparationItemsContainer::FindItem(const std::string& id) const {
  const auto found = std::ranges::find(_items, id, [](const auto* item) { return item->Settings().Id; });
  return found == _items.end() ? nullptr : *found;
}

EventPreparationItem* EventPreparationItemsContainer::CreateItem(const std::string& id) {
  const auto settings = std::ranges::find(_settings.Items, id, &EventPreparationItemSettings::Id);
  if (settings == _settings.Items.end()) return nullptr;
  auto& item = _itemTemplate.Make<EventPreparationItem>(node());
  item.Init(*settings);
  item.PlaceInField(*_field);
  _lighting.TintNewItem(item);
  return _items.emplace_back(&item);
}

EventPreparationItemsContainer::Items EventPreparationItemsContainer::ShowItems(const ItemIds& ids) {
  for (const std::string& id : ids)
    if (!FindItem(id)) CreateItem(id);
  const Items shownItems = GetItems(ids);
  for (EventPreparationItem* item : shownItems) item->ResetColor();
  return shownItems;
}

EventPreparationItemsContainer::Items EventPreparationItemsContainer::GetItems(const ItemIds& ids) {
  Items foundItems;
  for (const std::string& id : ids) {
    EventPreparationItem* item = FindItem(id);
    if (!item) continue;
    item->node().SetActive(true);
    foundItems.push_back(item);
  }
  return foundItems;
}

void EventPreparationItemsContainer::HideItems(const ItemIds& ids) {
  for (const std::string& id : ids)
    if (EventPreparationItem* item = FindItem(id)) item->node().SetActive(false);
}

void EventPreparationItemsContainer::FixSortingOrder() {
  std::ranges::sort(_items, {}, [](const auto* item) { return item->Settings().SortingIndex; });
  for (EventPreparationItem* item : _items) item->node().SetAsLastSibling();
}

}  // namespace holiday
