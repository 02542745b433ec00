#include "ui/windows/ui_scene_settings.h"

#include "engine/content/assets.h"
#include "engine/engine.h"

namespace ui {

void UiSceneSettings::Blueprint::Describe(engine::Fields& fields) {
  fields("type", type);
  fields("template", blueprint);
  fields("orientation", orientation);
}

void UiSceneSettings::Describe(engine::Fields& fields) {
  fields("phone", _phone);
  fields("tablet", _tablet);
}

std::unique_ptr<UiSceneSettings> UiSceneSettings::Load(engine::Engine& engine, std::string_view name) {
  auto settings = std::make_unique<UiSceneSettings>(engine.GetTypes());
  if (name.ends_with('/')) {
    for (const std::string& file : engine.GetAssets().FindNames(name)) {
      const auto listed = Load(engine, file);
      settings->ThrowIfListed(*listed, file);
      settings->CopyFrom(*listed);
    }
    return settings;
  }
  engine::LoadRecordInto(
      engine, name, RecordName,
      [](void* record, engine::Fields& fields) { static_cast<UiSceneSettings*>(record)->Describe(fields); },
      settings.get());
  return settings;
}

void UiSceneSettings::Add(std::string type, engine::Template blueprint, VardScreenOrientation orientation) {
  _phone.push_back({std::move(type), std::move(blueprint), orientation});
}

void UiSceneSettings::CopyFrom(const UiSceneSettings& other) {
  _phone.insert(_phone.end(), other._phone.begin(), other._phone.end());
  _tablet.insert(_tablet.end(), other._tablet.begin(), other._tablet.end());
}

void UiSceneSettings::ThrowIfListed(const UiSceneSettings& other, std::string_view otherName) const {
  for (const auto device : {&UiSceneSettings::_phone, &UiSceneSettings::_tablet})
    for (const Blueprint& each : other.*device)
      if (std::ranges::count(this->*device, each.type, &Blueprint::type) > 0)
        throw std::logic_error(std::string(otherName) + ": " + each.type +
                               " is already listed in another file.");
}

bool UiSceneSettings::Fits(const Blueprint& blueprint, const engine::TypeInfo& type) const {
  const engine::TypeInfo* own = _types.Find(blueprint.type);
  return blueprint.blueprint.IsSet() && own && _types.Is(*own, type);
}

const engine::Template* UiSceneSettings::FindIn(const std::vector<Blueprint>& device,
                                                const engine::TypeInfo& type,
                                                VardScreenOrientation orientation) const {
  const engine::Template* otherOrientation = nullptr;
  for (const Blueprint& each : device) {
    if (!Fits(each, type)) continue;
    if (Share(each.orientation, orientation)) return &each.blueprint;
    if (!otherOrientation) otherOrientation = &each.blueprint;
  }
  return otherOrientation;
}

const engine::Template* UiSceneSettings::GetBlueprint(const engine::TypeInfo& type, bool isTablet,
                                                      VardScreenOrientation orientation) const {
  const engine::Template* own = FindIn(isTablet ? _tablet : _phone, type, orientation);
  return own ? own : FindIn(isTablet ? _phone : _tablet, type, orientation);
}

bool UiSceneSettings::ReplaceBlueprint(const engine::TypeInfo& type, const engine::Template& blueprint,
                                       bool isTablet) {
  for (Blueprint& each : isTablet ? _tablet : _phone) {
    if (!Fits(each, type)) continue;
    each.blueprint = blueprint;
    return true;
  }
  return false;
}

std::vector<const engine::Template*> UiSceneSettings::GetAllBlueprints(const engine::TypeInfo& type,
                                                                       bool isTablet) const {
  std::vector<const engine::Template*> all;
  for (const Blueprint& each : isTablet ? _tablet : _phone)
    if (Fits(each, type)) all.push_back(&each.blueprint);
  return all;
}

const engine::Template* UiSceneSettingsAggregate::GetBlueprint(const engine::TypeInfo& type, bool isTablet,
                                                               VardScreenOrientation orientation) const {
  for (const UiSceneSettingsBase* settings : _list)
    if (const engine::Template* found = settings->GetBlueprint(type, isTablet, orientation)) return found;
  return nullptr;
}

bool UiSceneSettingsAggregate::ReplaceBlueprint(const engine::TypeInfo& type,
                                                const engine::Template& blueprint, bool isTablet) {
  for (UiSceneSettingsBase* settings : _list)
    if (settings->ReplaceBlueprint(type, blueprint, isTablet)) return true;
  return false;
}

std::vector<const engine::Template*> UiSceneSettingsAggregate::GetAllBlueprints(const engine::TypeInfo& type,
                                                                                bool isTablet) const {
  std::vector<const engine::Template*> all;
  for (const UiSceneSettingsBase* settings : _list) {
    const auto some = settings->GetAllBlueprints(type, isTablet);
    all.insert(all.end(), some.begin(), some.end());
  }
  return all;
}

}  // namespace ui
