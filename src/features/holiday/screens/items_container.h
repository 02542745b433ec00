// The items that decorate the holiday scene, and the lighting of the scene. Lists of ids can contain both
// items and lighting effects. Each function ignores the ids that it doesn't handle.
#pragma once

#include "engine/scene/layout.h"
#include "features/holiday/screens/scene_lighting.h"

namespace holiday {

class EventPreparationItemsContainer final : public engine::Component {
 public:
  using Items = SceneLighting::Items;  // valid as long as the container exists

  void Describe(engine::Fields& fields) override;  // Fields: field, item (a template)
  void OnCreate() override;

  void Configure(const EventPreparationFieldSettings& settings, const ItemIds& shownIds);

  Items ShowItems(const ItemIds& ids);  // creates items that are shown for the first time
  Items GetItems(const ItemIds& ids);   // returns and activates those that already exist
  void HideItems(const ItemIds& ids);
  void FixSortingOrder();

  // --- lighting (see SceneLighting)
  SceneLighting::Light GetCurrentLighting() const { return _lighting.GetCurrentLighting(); }
  std::optional<engine::Tween> GetShowLightingTween(const ItemIds& ids) {
    return _lighting.GetShowLightingTween(ids);
  }
  std::optional<engine::Tween> GetHideLightingTween(const ItemIds& ids) {
    return _lighting.GetHideLightingTween(ids);
  }
  std::function<void()> GetHideLightingCallback(const ItemIds& ids) {
    return _lighting.GetHideLightingCallback(ids);
  }

 private:
  EventPreparationItem* FindItem(const std::string& id) const;
  EventPreparationItem* CreateItem(const std::string& id);
  void FitToField();

  base::Ref<EventPreparationField> _field;
  engine::Template _itemTemplate;
  EventPreparationFieldSettings _settings;
  Items _items;
  SceneLighting _lighting{*this, _field, _items};
};

}  // namespace holiday
