/*
 * Loads lists that assign templates to window types, one list for phones and one for tablets, and
 * finds the template for a requested type. Load reads one file or merges a whole folder, and
 * refuses a folder whose files list the same type for the same device. GetBlueprint tries the
 * lists in order of preference, so a missing variant falls back to another one.
 * UiSceneSettingsAggregate puts the same questions to several settings in turn.
 */
#include "ui/windows/ui_scene_settings.h"

#include "engine/content/assets.h"
#include "engine/engine.h"

namespace ui {

void UiSceneSettings::BlueprintEntry::Describe(engine::Fields& fields) {
  fields("type", type);
  fields("template", blueprint);
  fields("orientation", orientation);
}

void UiSceneSettings::Describe(engine::Fields& fields) {
  fields("phone", _phone);
  fields("tablet", _tablet);
}

std::unique_ptr<UiSceneSettings> UiSceneSettings::Load(engine::Engine& engine, std::string_view name) {
  // A trailing slash means a folder. LoadFolder calls this function again for each file in it.
  if (name.ends_with('/')) return LoadFolder(engine, name);
  auto settings = std::make_unique<UiSceneSettings>(engine.GetTypes());
  // The loader passes the record as an untyped pointer, so this cast must match the type of the
  // object passed below.
  const auto describe = [](void* record, engine::Fields& fields) {
    static_cast<UiSceneSettings*>(record)->Describe(fields);
  };
  engine::LoadRecordInto(engine, name, RecordName, describe, settings.get());
  return settings;
}

std::unique_ptr<UiSceneSettings> UiSceneSettings::LoadFolder(engine::Engine& engine,
                                                             std::string_view folder) {
  auto allSettings = std::make_unique<UiSceneSettings>(engine.GetTypes());
  for (const std::string& file : engine.GetAssets().FindNames(folder)) {
    const auto fileSettings = Load(engine, file);
    // Check before copying. Afterwards, each entry of the file would be found as its own
    // duplicate.
    allSettings->ThrowIfDuplicate(*fileSettings, file);
    allSettings->CopyFrom(*fileSettings);
  }
  return allSettings;
}

// Adds to the phone list only. GetBlueprint still finds the entry for tablets through its
// fallback, but ReplaceBlueprint and GetAllBlueprints don't.
void UiSceneSettings::Add(std::string type, engine::Template blueprint, VardScreenOrientation orientation) {
  _phone.push_back({std::move(type), std::move(blueprint), orientation});
}

void UiSceneSettings::CopyFrom(const UiSceneSettings& other) {
  _phone.insert(_phone.end(), other._phone.begin(), other._phone.end());
  _tablet.insert(_tablet.end(), other._tablet.begin(), other._tablet.end());
}

// Compares each device's list separately, so one file may list a type for phones and another for
// tablets. Repeats within a file are allowed, for example one entry per orientation.
void UiSceneSettings::ThrowIfDuplicate(const UiSceneSettings& other, std::string_view otherName) const {
  for (const auto deviceEntries : {&UiSceneSettings::_phone, &UiSceneSettings::_tablet})
    for (const BlueprintEntry& otherEntry : other.*deviceEntries)
      if (std::ranges::count(this->*deviceEntries, otherEntry.type, &BlueprintEntry::type) > 0)
        throw std::logic_error(std::string(otherName) + ": " + otherEntry.type +
                               " is already listed in another file.");
}

// Entries without a template or with an unknown type name are skipped, so that the search goes on
// to the next one.
bool UiSceneSettings::Provides(const BlueprintEntry& entry, const engine::TypeInfo& type) const {
  const engine::TypeInfo* entryType = _types.Find(entry.type);
  return entry.blueprint.IsSet() && entryType && _types.Is(*entryType, type);
}

// Returns the first entry that fits the orientation, or else the first one for the type. If a
// portrait entry comes before a landscape one, a landscape request remembers the first but returns
// the second.
const engine::Template* UiSceneSettings::FindForDevice(const std::vector<BlueprintEntry>& entries,
                                                       const engine::TypeInfo& type,
                                                       VardScreenOrientation orientation) const {
  const engine::Template* blueprintForOtherOrientation = nullptr;
  for (const BlueprintEntry& entry : entries) {
    if (!Provides(entry, type)) continue;
    if (HaveCommonOrientation(entry.orientation, orientation)) return &entry.blueprint;
    if (!blueprintForOtherOrientation) blueprintForOtherOrientation = &entry.blueprint;
  }
  return blueprintForOtherOrientation;
}

// The device counts for more than the orientation: a tablet gets a tablet template for the wrong
// orientation before a phone template for the right one. The pointer refers to an element of a
// list, so adding entries can invalidate it.
const engine::Template* UiSceneSettings::GetBlueprint(const engine::TypeInfo& type, bool isTablet,
                                                      VardScreenOrientation orientation) const {
  const engine::Template* deviceBlueprint = FindForDevice(isTablet ? _tablet : _phone, type, orientation);
  return deviceBlueprint ? deviceBlueprint : FindForDevice(isTablet ? _phone : _tablet, type, orientation);
}

// Replaces only the first matching entry in this device's list, whatever its orientation, and
// doesn't try the other device's list.
bool UiSceneSettings::ReplaceBlueprint(const engine::TypeInfo& type, const engine::Template& blueprint,
                                       bool isTablet) {
  for (BlueprintEntry& entry : isTablet ? _tablet : _phone) {
    if (!Provides(entry, type)) continue;
    entry.blueprint = blueprint;
    return true;
  }
  return false;
}

std::vector<const engine::Template*> UiSceneSettings::GetAllBlueprints(const engine::TypeInfo& type,
                                                                       bool isTablet) const {
  std::vector<const engine::Template*> blueprints;
  for (const BlueprintEntry& entry : isTablet ? _tablet : _phone)
    if (Provides(entry, type)) blueprints.push_back(&entry.blueprint);
  return blueprints;
}

// The first settings with any template for the type win, even if a later one has a better match
// for the device or orientation.
const engine::Template* UiSceneSettingsAggregate::GetBlueprint(const engine::TypeInfo& type, bool isTablet,
                                                               VardScreenOrientation orientation) const {
  for (const UiSceneSettingsBase* settings : _list)
    if (const engine::Template* blueprint = settings->GetBlueprint(type, isTablet, orientation))
      return blueprint;
  return nullptr;
}

// Stops at the first settings that have an entry for this device. Later ones keep their templates.
bool UiSceneSettingsAggregate::ReplaceBlueprint(const engine::TypeInfo& type,
                                                const engine::Template& blueprint, bool isTablet) {
  for (UiSceneSettingsBase* settings : _list)
    if (settings->ReplaceBlueprint(type, blueprint, isTablet)) return true;
  return false;
}

// Joins the results in the order of _list and keeps duplicates.
std::vector<const engine::Template*> UiSceneSettingsAggregate::GetAllBlueprints(const engine::TypeInfo& type,
                                                                                bool isTablet) const {
  std::vector<const engine::Template*> blueprints;
  for (const UiSceneSettingsBase* settings : _list) {
    const auto settingsBlueprints = settings->GetAllBlueprints(type, isTablet);
    blueprints.insert(blueprints.end(), settingsBlueprints.begin(), settingsBlueprints.end());
  }
  return blueprints;
}

}  // namespace ui
