#include "features/holiday/screens/items_container.h"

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
  _litMaterial = CreateNeutralMaterial();
  for (EventPreparationItem* item : _items) item->node().SetActive(false);
  FitToField();
  ShowItems(shownIds);
  ShowLighting(shownIds);
  FixSortingOrder();
}

// --- items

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
  if (IsLitBy(_shownLight, item)) item.Image().SetMaterial(_litMaterial);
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

// --- light

bool EventPreparationItemsContainer::SwitchLighting(const ItemIds& ids, Switch newState) {
  bool containsLighting = false;
  for (const EventPreparationLightingSettings& lighting : _settings.Lighting) {
    if (std::ranges::count(ids, lighting.Id) == 0) continue;
    containsLighting = true;
    std::erase_if(_activeLightings,
                  [&](const auto& activeLighting) { return activeLighting.Id == lighting.Id; });
    if (newState == Switch::On) _activeLightings.push_back(lighting);
  }
  return containsLighting;
}

const EventPreparationLightingSettings* EventPreparationItemsContainer::GetCurrentLighting() const {
  const auto topLighting =
      std::ranges::max_element(_activeLightings, {}, &EventPreparationLightingSettings::SortingIndex);
  return topLighting == _activeLightings.end() ? nullptr : &*topLighting;
}

EventPreparationItemsContainer::Light EventPreparationItemsContainer::CurrentLight() const {
  const auto* current = GetCurrentLighting();
  return current ? Light(*current) : std::nullopt;
}

void EventPreparationItemsContainer::ShowLighting(const ItemIds& ids) {
  _activeLightings.clear();
  SwitchLighting(ids, Switch::On);
  TintScene(CurrentLight());
}

void EventPreparationItemsContainer::TintScene(const Light& light) {
  _shownLight = light;
  SetTints(*_litMaterial, GetTints(light));
  _field->SetMaterial(light ? _litMaterial : nullptr);
  for (EventPreparationItem* item : _items)
    item->Image().SetMaterial(IsLitBy(light, *item) ? _litMaterial : nullptr);
}

std::function<void()> EventPreparationItemsContainer::GetHideLightingCallback(const ItemIds& ids) {
  SwitchLighting(ids, Switch::Off);
  return WhileAlive([this, light = CurrentLight()] { TintScene(light); });
}

std::optional<engine::Tween> EventPreparationItemsContainer::GetShowLightingTween(const ItemIds& ids) {
  return SwitchLighting(ids, Switch::On) ? std::optional(GetLightingTween()) : std::nullopt;
}

std::optional<engine::Tween> EventPreparationItemsContainer::GetHideLightingTween(const ItemIds& ids) {
  return SwitchLighting(ids, Switch::Off) ? std::optional(GetLightingTween()) : std::nullopt;
}

engine::Tween EventPreparationItemsContainer::GetLightingTween() {
  const Light newLight = CurrentLight();
  const auto formerlyLitMaterial = CreateNeutralMaterial();
  const auto newlyLitMaterial = CreateNeutralMaterial();
  engine::Sequence animation = engine::MakeSequence(*this);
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
void EventPreparationItemsContainer::AssignMaterials(const Light& newLight,
                                                     const std::shared_ptr<Material>& newlyLitMaterial,
                                                     const std::shared_ptr<Material>& formerlyLitMaterial) {
  SetTints(*formerlyLitMaterial, GetTints(*_litMaterial));
  _field->SetMaterial(_litMaterial);
  for (EventPreparationItem* item : _items) {
    const bool wasLit = IsLitBy(_shownLight, *item), willBeLit = IsLitBy(newLight, *item);
    if (wasLit != willBeLit) item->Image().SetMaterial(willBeLit ? newlyLitMaterial : formerlyLitMaterial);
  }
}

engine::Tween EventPreparationItemsContainer::CreateTintTween(const std::shared_ptr<Material>& material,
                                                              const Light& light) {
  const auto startTints = std::make_shared<Tints>();
  const auto showProgress = [material, startTints, endTints = GetTints(light)](float progress) {
    SetTints(*material, {BlendTint((*startTints)[0], endTints[0], progress),
                         BlendTint((*startTints)[1], endTints[1], progress)});
  };
  const auto getStartProgress = [] { return 0.0f; };
  return engine::Animate(*this, getStartProgress, 1, LightingAppearDuration, showProgress)
      .SetEase(engine::Ease::OutSine)
      .OnStart([material, startTints] { *startTints = GetTints(*material); });
}

}  // namespace holiday
