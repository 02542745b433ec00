// The decorations of the scene by their ids, and the light that falls on them. Its node is as large as the
// field's landscape. An id may name an item, a lighting or nothing; each call takes those that concern it.
#pragma once

#include <optional>

#include "engine/scene/layout.h"
#include "features/holiday/screens/field.h"

namespace holiday {

class EventPreparationItemsContainer final : public engine::Component {
 public:
  using Items = std::vector<EventPreparationItem*>;  // they live as long as the container

  void Describe(engine::Fields& fields) override;  // field, item (a template)
  void OnCreate() override;

  void Configure(const EventPreparationFieldSettings& settings, const ItemIds& shown);

  Items ShowItems(const ItemIds& ids);  // each is made when it is first shown
  Items GetItems(const ItemIds& ids);   // those that have been made; they are activated
  void HideItems(const ItemIds& ids);
  void FixSortingOrder();

  // Of the lightings that are on, that with the highest sorting index.
  const EventPreparationLightingSettings* GetCurrentLighting() const;
  // The lighting counts as switched from now on; the scene follows when the tween plays. None when the ids
  // name no lighting.
  std::optional<engine::Tween> GetShowLightingTween(const ItemIds& ids);
  std::optional<engine::Tween> GetHideLightingTween(const ItemIds& ids);
  // Likewise, but the scene follows in one step, when this is called.
  std::function<void()> GetHideLightingStep(const ItemIds& ids);

 private:
  using Light = std::optional<EventPreparationLightingSettings>;

  EventPreparationItem* FindItem(const std::string& id) const;
  EventPreparationItem* MakeItem(const std::string& id);
  void FitToField();

  bool SwitchLighting(const ItemIds& ids, bool isOn);
  Light CurrentLight() const;
  void ShowLighting(const Light& light);
  engine::Tween GetLightingTween();
  engine::Tween Tint(const std::shared_ptr<engine::Material>& material, const Light& light);

  base::Ref<EventPreparationField> _field;
  engine::Template _itemTemplate;
  EventPreparationFieldSettings _settings;
  Items _items;
  std::vector<EventPreparationLightingSettings> _lightingsOn;
  Light _shownLight;                               // what is drawn; behind those while a reveal plays
  std::shared_ptr<engine::Material> _litMaterial;  // of the ground and of all that is lit
};

}  // namespace holiday
