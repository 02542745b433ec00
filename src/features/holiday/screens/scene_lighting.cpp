#include "features/holiday/screens/scene_lighting.h"

#include <algorithm>

#include "engine/motion/animate.h"

namespace holiday {

using base::Colour;
using engine::Material;

namespace {
// The shader multiplies the picture by the first colour, and then blends the second one in overlay mode. The
// alpha of each colour is its strength.
constexpr std::array<std::string_view, 2> TintNames{"_Color1", "_Color2"};
using Tints = std::array<Colour, 2>;
constexpr Tints NeutralTints{Colour{0, 0, 0, 0}, Colour{0.5f, 0.5f, 0.5f, 0}};

Tints GetTints(const std::optional<EventPreparationLightingSettings>& lighting) {
  Tints tints = NeutralTints;
  if (lighting) tints[lighting->Type == LightingOverlayType::Multiply ? 0 : 1] = lighting->Color;
  return tints;
}

Tints GetTints(const Material& material) {
  return {material.GetColour(TintNames[0]), material.GetColour(TintNames[1])};
}

void SetTints(Material& material, const Tints& tints) {
  for (std::size_t i = 0; i < tints.size(); ++i) material.SetColour(TintNames[i], tints[i]);
}

std::shared_ptr<Material> CreateNeutralMaterial() {
  auto material = std::make_shared<Material>(Material::Shader::Overlay);
  SetTints(*material, NeutralTints);
  return material;
}

// If a tint appears or disappears, only its alpha changes. Blending its colour with transparent black would
// darken the scene in between.
Colour BlendTint(Colour oldTint, Colour newTint, float progress) {
  if (progress >= 1) return newTint;
  const Colour start = oldTint.a == 0 ? newTint.WithAlpha(0) : oldTint;
  const Colour end = newTint.a == 0 ? oldTint.WithAlpha(0) : newTint;
  return base::Lerp(start, end, progress);
}

bool IsLitBy(const std::optional<EventPreparationLightingSettings>& light, const EventPreparationItem& item) {
  return light && item.Settings().SortingIndex < light->SortingIndex;
}
}  // namespace

void SceneLighting::Configure(std::vector<EventPreparationLightingSettings> effects,
                              const ItemIds& activeIds) {
  _effects = std::move(effects);
  _litMaterial = CreateNeutralMaterial();
  _activeEffects.clear();
  SwitchLighting(activeIds, Switch::On);
  TintScene(GetCurrentLighting());
}

void SceneLighting::TintNewItem(EventPreparationItem& item) const {
  if (IsLitBy(_shownLight, item)) item.Image().SetMaterial(_litMaterial);
}

bool SceneLighting::SwitchLighting(const ItemIds& ids, Switch newState) {
  bool containsLighting = false;
  for (const EventPreparationLightingSettings& lighting : _effects) {
    if (std::ranges::count(ids, lighting.Id) == 0) continue;
    containsLighting = true;
    std::erase_if(_activeEffects,
                  [&](const auto& activeLighting) { return activeLighting.Id == lighting.Id; });
    if (newState == Switch::On) _activeEffects.push_back(lighting);
  }
  return containsLighting;
}

SceneLighting::Light SceneLighting::GetCurrentLighting() const {
  const auto topLighting =
      std::ranges::max_element(_activeEffects, {}, &EventPreparationLightingSettings::SortingIndex);
  return topLighting == _activeEffects.end() ? std::nullopt : Light(*topLighting);
}

void SceneLighting::TintScene(const Light& light) {
  _shownLight = light;
  SetTints(*_litMaterial, GetTints(light));
  _field->SetMaterial(light ? _litMaterial : nullptr);
  for (EventPreparationItem* item : _items)
    item->Image().SetMaterial(IsLitBy(light, *item) ? _litMaterial : nullptr);
}

std::function<void()> SceneLighting::GetHideLightingCallback(const ItemIds& ids) {
  SwitchLighting(ids, Switch::Off);
  return _owner.WhileAlive([this, light = GetCurrentLighting()] { TintScene(light); });
}

std::optional<engine::Tween> SceneLighting::GetShowLightingTween(const ItemIds& ids) {
  return SwitchLighting(ids, Switch::On) ? std::optional(GetLightingTween()) : std::nullopt;
}

std::optional<engine::Tween> SceneLighting::GetHideLightingTween(const ItemIds& ids) {
  return SwitchLighting(ids, Switch::Off) ? std::optional(GetLightingTween()) : std::nullopt;
}

engine::Tween SceneLighting::GetLightingTween() {
  const Light newLight = GetCurrentLighting();
  const auto formerlyLitMaterial = CreateNeutralMaterial();
  const auto newlyLitMaterial = CreateNeutralMaterial();
  engine::Sequence animation = engine::MakeSequence(_owner);
  // Several tweens may be created before the first one is played, so assign the materials when this one
  // starts.
  animation.AppendCallback([=, this] { AssignMaterials(newLight, newlyLitMaterial, formerlyLitMaterial); });
  animation.AppendInterval(LightingAppearDelay);
  animation.Append(CreateTintTween(_litMaterial, newLight))
      .Join(CreateTintTween(newlyLitMaterial, newLight))
      .Join(CreateTintTween(formerlyLitMaterial, std::nullopt));
  animation.AppendCallback([this, newLight] { TintScene(newLight); });
  return animation;
}

// Items that stay lit keep their material, which blends from the old lighting to the new one.
void SceneLighting::AssignMaterials(const Light& newLight, const std::shared_ptr<Material>& newlyLitMaterial,
                                    const std::shared_ptr<Material>& formerlyLitMaterial) {
  SetTints(*formerlyLitMaterial, GetTints(*_litMaterial));
  _field->SetMaterial(_litMaterial);
  for (EventPreparationItem* item : _items) {
    const bool wasLit = IsLitBy(_shownLight, *item), willBeLit = IsLitBy(newLight, *item);
    if (wasLit != willBeLit) item->Image().SetMaterial(willBeLit ? newlyLitMaterial : formerlyLitMaterial);
  }
}

engine::Tween SceneLighting::CreateTintTween(const std::shared_ptr<Material>& material, const Light& light) {
  const auto startTints = std::make_shared<Tints>();
  const auto showProgress = [material, startTints, endTints = GetTints(light)](float progress) {
    SetTints(*material, {BlendTint((*startTints)[0], endTints[0], progress),
                         BlendTint((*startTints)[1], endTints[1], progress)});
  };
  const auto getStartProgress = [] { return 0.0f; };
  return engine::Animate(_owner, getStartProgress, 1, LightingAppearDuration, showProgress)
      .SetEase(engine::Ease::OutSine)
      .OnStart([material, startTints] { *startTints = GetTints(*material); });
}

}  // namespace holiday
