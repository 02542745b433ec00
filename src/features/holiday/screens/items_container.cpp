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

Tints TintsOf(const std::optional<EventPreparationLightingSettings>& light) {
  Tints tints = NeutralTints;
  if (light) tints[light->Type == LightingOverlayType::Multiply ? 0 : 1] = light->Color;
  return tints;
}

Tints TintsOf(const Material& material) {
  return {material.GetColour(TintNames[0]), material.GetColour(TintNames[1])};
}

void SetTints(Material& material, const Tints& tints) {
  for (std::size_t i = 0; i < tints.size(); ++i) material.SetColour(TintNames[i], tints[i]);
}

std::shared_ptr<Material> NeutralMaterial() {
  auto material = std::make_shared<Material>(Material::Shader::Overlay);
  SetTints(*material, NeutralTints);
  return material;
}

// If a tint appears or disappears, only its alpha changes. Blending its colour with transparent black would
// darken the scene in between.
Colour BlendTint(Colour from, Colour to, float progress) {
  if (progress >= 1) return to;
  return base::Lerp(from.a == 0 ? to.WithAlpha(0) : from, to.a == 0 ? from.WithAlpha(0) : to, progress);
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
  Listen(_field->LaidOut, [this] { FitToField(); });
}

void EventPreparationItemsContainer::Configure(const EventPreparationFieldSettings& settings,
                                               const ItemIds& shown) {
  _settings = settings;
  _litMaterial = NeutralMaterial();
  for (EventPreparationItem* item : _items) item->node().SetActive(false);
  FitToField();
  ShowItems(shown);
  _lightingsOn.clear();
  SwitchLighting(shown, true);
  ShowLighting(CurrentLight());
  FixSortingOrder();
}

// --- items

void EventPreparationItemsContainer::FitToField() {
  node().SetSize(_field->LandscapeSize());
  for (EventPreparationItem* item : _items) item->CalculateSize(*_field);
}

EventPreparationItem* EventPreparationItemsContainer::FindItem(const std::string& id) const {
  const auto found = std::ranges::find(_items, id, [](const auto* item) { return item->Settings().Id; });
  return found == _items.end() ? nullptr : *found;
}

EventPreparationItem* EventPreparationItemsContainer::MakeItem(const std::string& id) {
  const auto settings = std::ranges::find(_settings.Items, id, &EventPreparationItemSettings::Id);
  if (settings == _settings.Items.end()) return nullptr;
  auto& item = _itemTemplate.Make<EventPreparationItem>(node());
  item.Init(*settings);
  item.CalculateSize(*_field);
  if (IsLitBy(_shownLight, item)) item.Image().SetMaterial(_litMaterial);
  return _items.emplace_back(&item);
}

EventPreparationItemsContainer::Items EventPreparationItemsContainer::ShowItems(const ItemIds& ids) {
  for (const std::string& id : ids)
    if (!FindItem(id)) MakeItem(id);
  const Items shown = GetItems(ids);
  for (EventPreparationItem* item : shown) item->ResetColor();
  return shown;
}

EventPreparationItemsContainer::Items EventPreparationItemsContainer::GetItems(const ItemIds& ids) {
  Items found;
  for (const std::string& id : ids)
    if (EventPreparationItem* item = FindItem(id)) found.emplace_back(item)->node().SetActive(true);
  return found;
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

bool EventPreparationItemsContainer::SwitchLighting(const ItemIds& ids, bool isOn) {
  bool containsLighting = false;
  for (const EventPreparationLightingSettings& lighting : _settings.Lighting) {
    if (std::ranges::count(ids, lighting.Id) == 0) continue;
    containsLighting = true;
    std::erase_if(_lightingsOn, [&](const auto& each) { return each.Id == lighting.Id; });
    if (isOn) _lightingsOn.push_back(lighting);
  }
  return containsLighting;
}

const EventPreparationLightingSettings* EventPreparationItemsContainer::GetCurrentLighting() const {
  const auto highest =
      std::ranges::max_element(_lightingsOn, {}, &EventPreparationLightingSettings::SortingIndex);
  return highest == _lightingsOn.end() ? nullptr : &*highest;
}

EventPreparationItemsContainer::Light EventPreparationItemsContainer::CurrentLight() const {
  const auto* current = GetCurrentLighting();
  return current ? Light(*current) : std::nullopt;
}

void EventPreparationItemsContainer::ShowLighting(const Light& light) {
  _shownLight = light;
  SetTints(*_litMaterial, TintsOf(light));
  _field->SetMaterial(light ? _litMaterial : nullptr);
  for (EventPreparationItem* item : _items)
    item->Image().SetMaterial(IsLitBy(light, *item) ? _litMaterial : nullptr);
}

std::function<void()> EventPreparationItemsContainer::GetHideLightingStep(const ItemIds& ids) {
  SwitchLighting(ids, false);
  return WhileAlive([this, light = CurrentLight()] { ShowLighting(light); });
}

std::optional<engine::Tween> EventPreparationItemsContainer::GetShowLightingTween(const ItemIds& ids) {
  return SwitchLighting(ids, true) ? std::optional(GetLightingTween()) : std::nullopt;
}

std::optional<engine::Tween> EventPreparationItemsContainer::GetHideLightingTween(const ItemIds& ids) {
  return SwitchLighting(ids, false) ? std::optional(GetLightingTween()) : std::nullopt;
}

// Items that stay lit blend from the old lighting to the new one. Items that become lit fade in, and items
// that are no longer lit fade out. Each of these groups has its own material. The groups are determined when
// the tween starts, because the tweens of several stages are created before the first one is played.
engine::Tween EventPreparationItemsContainer::GetLightingTween() {
  const Light light = CurrentLight();
  const auto fadingOut = NeutralMaterial();
  const auto fadingIn = NeutralMaterial();
  engine::Sequence change = engine::MakeSequence(*this);
  change.AppendCallback([=, this] {
    SetTints(*fadingOut, TintsOf(*_litMaterial));
    _field->SetMaterial(_litMaterial);
    for (EventPreparationItem* item : _items)
      if (const bool isLit = IsLitBy(light, *item); isLit != IsLitBy(_shownLight, *item))
        item->Image().SetMaterial(isLit ? fadingIn : fadingOut);
  });
  change.AppendInterval(LightingAppearDelay);
  change.Append(Tint(_litMaterial, light)).Join(Tint(fadingIn, light)).Join(Tint(fadingOut, std::nullopt));
  change.AppendCallback([this, light] { ShowLighting(light); });
  return change;
}

engine::Tween EventPreparationItemsContainer::Tint(const std::shared_ptr<Material>& material,
                                                   const Light& light) {
  const auto from = std::make_shared<Tints>();
  const auto show = [material, from, to = TintsOf(light)](float progress) {
    SetTints(*material, {BlendTint((*from)[0], to[0], progress), BlendTint((*from)[1], to[1], progress)});
  };
  const auto begin = [material, from] {
    *from = TintsOf(*material);
    return 0.0f;
  };
  return engine::Animate(*this, begin, 1, LightingAppearDuration, show).SetEase(engine::Ease::OutSine);
}

}  // namespace holiday
