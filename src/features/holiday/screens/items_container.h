// The items that decorate the holiday scene, and the lighting effects that tint it. Lists of ids can contain
// both, and each function ignores the ids that it doesn't handle.
#pragma once

#include <optional>

#include "engine/scene/layout.h"
#include "features/holiday/screens/field.h"

namespace holiday {

class EventPreparationItemsContainer final : public engine::Component {
 public:
  using Items = std::vector<EventPreparationItem*>;  // valid as long as the container exists

  void Describe(engine::Fields& fields) override;  // Fields: field, item (a template)
  void OnCreate() override;

  void Configure(const EventPreparationFieldSettings& settings, const ItemIds& shownIds);

  Items ShowItems(const ItemIds& ids);  // creates items that are shown for the first time
  Items GetItems(const ItemIds& ids);   // returns and activates those that already exist
  void HideItems(const ItemIds& ids);
  void FixSortingOrder();

  // Returns the active lighting effect with the highest sorting index, or null.
  const EventPreparationLightingSettings* GetCurrentLighting() const;
  // GetShowLightingTween() and GetHideLightingTween() activate or deactivate lighting effects immediately,
  // but the scene changes only when the returned tween is played. They return std::nullopt if `ids` contains
  // no lighting effect.
  std::optional<engine::Tween> GetShowLightingTween(const ItemIds& ids);
  std::optional<engine::Tween> GetHideLightingTween(const ItemIds& ids);
  // Deactivates lighting effects immediately, but the scene changes only when the returned function is
  // called. There is no animation.
  std::function<void()> GetHideLightingCallback(const ItemIds& ids);

 private:
  using Light = std::optional<EventPreparationLightingSettings>;

  EventPreparationItem* FindItem(const std::string& id) const;
  EventPreparationItem* CreateItem(const std::string& id);
  void FitToField();

  enum class Switch { Off, On };
  // Returns true if `ids` contains a lighting effect.
  bool SwitchLighting(const ItemIds& ids, Switch newState);
  Light CurrentLight() const;
  void ShowLighting(const ItemIds& ids);  // without an animation
  void TintScene(const Light& light);
  engine::Tween GetLightingTween();
  void AssignMaterials(const Light& newLight, const std::shared_ptr<engine::Material>& newlyLitMaterial,
                       const std::shared_ptr<engine::Material>& formerlyLitMaterial);
  engine::Tween CreateTintTween(const std::shared_ptr<engine::Material>& material, const Light& light);

  base::Ref<EventPreparationField> _field;
  engine::Template _itemTemplate;
  EventPreparationFieldSettings _settings;
  Items _items;
  std::vector<EventPreparationLightingSettings> _activeLightings;
  // The lighting effect that is currently drawn. While new stages are being shown, it can differ from
  // GetCurrentLighting().
  Light _shownLight;
  std::shared_ptr<engine::Material> _litMaterial;  // for the background and all lit items
};

}  // namespace holiday
