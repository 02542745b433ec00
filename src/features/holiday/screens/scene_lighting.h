// The lighting effects that tint the holiday scene. Only the active effect with the highest sorting index is
// drawn.
//
// A list of ids can contain lighting effects and items, which are the decorations of the scene. The functions
// of this class ignore the items.
#pragma once

#include <optional>

#include "features/holiday/screens/field.h"
#include "features/holiday/screens/scene_item.h"

namespace holiday {

class SceneLighting {
 public:
  using Items = std::vector<EventPreparationItem*>;
  using Light = std::optional<EventPreparationLightingSettings>;

  // Tints `field` and `items`, and animates them on behalf of `owner`, which must own this object. Items can
  // be added later.
  SceneLighting(engine::Component& owner, const base::Ref<EventPreparationField>& field, const Items& items)
      : _owner(owner), _field(field), _items(items) {}
  SceneLighting(const SceneLighting&) = delete;

  // Defines the possible lighting effects, and shows those in `activeIds` without an animation.
  void Configure(std::vector<EventPreparationLightingSettings> effects, const ItemIds& activeIds);
  void TintNewItem(EventPreparationItem& item) const;
  Light GetCurrentLighting() const;  // std::nullopt if no effect is active

  // These functions change which effects are active, and return an animation that shows the change. The scene
  // doesn't change before the animation is played. Returns std::nullopt if `ids` contains no lighting effect.
  std::optional<engine::Tween> GetShowLightingTween(const ItemIds& ids);
  std::optional<engine::Tween> GetHideLightingTween(const ItemIds& ids);
  // Like GetHideLightingTween(), but returns a function that changes the scene without an animation.
  std::function<void()> GetHideLightingCallback(const ItemIds& ids);

 private:
  enum class Switch { Off, On };
  // Returns true if `ids` contains a lighting effect.
  bool SwitchLighting(const ItemIds& ids, Switch newState);
  void TintScene(const Light& light);
  engine::Tween GetLightingTween();
  void AssignMaterials(const Light& newLight, const std::shared_ptr<engine::Material>& newlyLitMaterial,
                       const std::shared_ptr<engine::Material>& formerlyLitMaterial);
  engine::Tween CreateTintTween(const std::shared_ptr<engine::Material>& material, const Light& light);

  engine::Component& _owner;
  const base::Ref<EventPreparationField>& _field;
  const Items& _items;
  std::vector<EventPreparationLightingSettings> _effects;
  std::vector<EventPreparationLightingSettings> _activeEffects;
  // The effect that is currently drawn. While new stages are being shown, it can differ from
  // GetCurrentLighting().
  Light _shownLight;
  std::shared_ptr<engine::Material> _litMaterial;  // for the background and all lit items
};

}  // namespace holiday
