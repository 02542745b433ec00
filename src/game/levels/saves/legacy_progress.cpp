/*
 * Turns the serialized objects of old saves into the current level types. The bytes are first read
 * as JSON, then the class names are checked and the member names adapted, and the JsonRecord
 * tables below map the members to fields. For level data, a last step fills in what the tables
 * can't express, before RestoreLevelData builds the result. A failure in reading, checking or
 * mapping ends the work with an empty result.
 */
#include "game/levels/saves/legacy_progress.h"

#include <algorithm>

#include "core/json/json.h"
#include "core/legacy/object_graph.h"
#include "game/core/level/level_progress.h"

using game::LevelConfig;
using namespace serialization;

namespace core {

// The strings in these tables are the member names in old saves, after the removal of a leading
// underscore. They must stay as they are even if a C++ field is renamed, or the stored values no
// longer reach their fields.
template <>
struct JsonRecord<LevelConfig> {
  using Config = LevelConfig;
  static constexpr std::tuple Fields{JsonField{"Mode", &Config::Mode},
                                     JsonField{"Difficulty", &Config::Difficulty},
                                     JsonField{"MaxMistakesCount", &Config::MaxMistakesCount},
                                     JsonField{"TimeLimit", &Config::TimeLimit},
                                     JsonField{"OriginTimeLimit", &Config::OriginTimeLimit},
                                     JsonField{"LevelId", &Config::LevelId},
                                     JsonField{"CellsData", &Config::CellsData},
                                     JsonField{"CellsVisibilityData", &Config::CellsVisibilityData},
                                     JsonField{"Height", &Config::Height},
                                     JsonField{"Width", &Config::Width},
                                     JsonField{"MaxNumber", &Config::MaxNumber},
                                     JsonField{"NonetHeight", &Config::NonetHeight},
                                     JsonField{"NonetWidth", &Config::NonetWidth},
                                     JsonField{"Groups", &Config::Groups}};
};

// The type of the settings isn't a member in the old data. SettingsTypeOf derives it from the
// class name.
template <>
struct JsonRecord<LocalLevelSettingsData> {
  static constexpr std::tuple Fields{JsonField{"errorsLimit", &LocalLevelSettingsData::ErrorsLimit}};
};

template <>
struct JsonRecord<LevelStatisticsData> {
  using Data = LevelStatisticsData;
  static constexpr std::tuple Fields{
      JsonField{"Mistakes", &Data::Mistakes},     JsonField{"AllMistakes", &Data::AllMistakes},
      JsonField{"TimePlayed", &Data::TimePlayed}, JsonField{"LastActionTime", &Data::LastActionTime},
      JsonField{"Score", &Data::Score},           JsonField{"Turns", &Data::Turns}};
};

template <>
struct JsonRecord<LevelAnalyticsData> {
  using Data = LevelAnalyticsData;
  // These stored names begin with a lower-case letter, unlike the fields and unlike the names in
  // the statistics.
  static constexpr std::tuple Fields{JsonField{"erases", &Data::Erases},
                                     JsonField{"hintsUsed", &Data::HintsUsed},
                                     JsonField{"hintsSmartUsed", &Data::HintsSmartUsed},
                                     JsonField{"secondChanceMistakesUsed", &Data::SecondChanceMistakesUsed},
                                     JsonField{"secondChanceTimeUsed", &Data::SecondChanceTimeUsed},
                                     JsonField{"hintClicks", &Data::HintClicks},
                                     JsonField{"notesFilled", &Data::NotesFilled},
                                     JsonField{"pencilOffCount", &Data::PencilOffCount},
                                     JsonField{"pencilOnCount", &Data::PencilOnCount},
                                     JsonField{"undos", &Data::Undos},
                                     JsonField{"attempts", &Data::Attempts},
                                     JsonField{"fastModeStateChangesCount", &Data::FastModeStateChangesCount},
                                     JsonField{"fastModeFilledCell", &Data::FastModeFilledCell},
                                     JsonField{"autocompleteStreaks", &Data::AutocompleteStreaks},
                                     JsonField{"autocompleteCorrections", &Data::AutocompleteCorrections},
                                     JsonField{"autocompleteFills", &Data::AutocompleteFills}};
};

template <>
struct JsonRecord<SelectedCellPositionData> {
  static constexpr std::tuple Fields{JsonField{"x", &SelectedCellPositionData::X},
                                     JsonField{"y", &SelectedCellPositionData::Y}};
};

template <>
struct JsonRecord<BoardSnapshotData> {
  using Data = BoardSnapshotData;
  // Old undo steps may lack the selected cell. ReadLegacyData handles that case after the mapping.
  static constexpr std::tuple Fields{JsonField{"Cells", &Data::Cells}, JsonField{"Edits", &Data::Edits},
                                     JsonField{"SelectedCellPosition", &Data::SelectedCellPosition}};
};

template <>
struct JsonRecord<LevelSaveData> {
  using Data = LevelSaveData;
  // FastMode isn't listed, because the old data holds a boolean and the record uses its own
  // constants. ReadLegacyData converts it.
  static constexpr std::tuple Fields{JsonField{"LocalSettings", &Data::LocalSettings},
                                     JsonField{"Statistics", &Data::Statistics},
                                     JsonField{"Analytics", &Data::Analytics},
                                     JsonField{"Cells", &Data::Cells},
                                     JsonField{"Edits", &Data::Edits},
                                     JsonField{"RewardedCells", &Data::RewardedCells},
                                     JsonField{"SelectedCellPosition", &Data::SelectedCellPosition},
                                     JsonField{"EditEnabled", &Data::EditEnabled},
                                     JsonField{"History", &Data::History},
                                     JsonField{"HintsCount", &Data::HintsCount}};
};

}  // namespace core

namespace game {

using base::GameMode;
using core::Json;

namespace {
// Old versions also stored private members, whose names begin with an underscore. Removes these underscores,
// because the names of our records have none.
Json RemoveUnderscoresOfPrivateMembers(const Json& json) {
  // Works on lists and objects at any depth and builds a copy. Other values are returned as they
  // are, so a text that begins with an underscore keeps it.
  if (json.IsList()) {
    Json::List items;
    for (const Json& item : json.Items()) items.push_back(RemoveUnderscoresOfPrivateMembers(item));
    return items;
  }
  if (!json.IsObject()) return json;
  Json::Object members;
  for (const auto& [name, value] : json.Members()) {
    // Removes one underscore at most: "_score" becomes "score", and "__score" becomes "_score".
    // SettingsTypeOf looks up the class name after this step, so the name of that member must not
    // begin with an underscore.
    const bool isPrivateMember = name.starts_with('_');
    members.emplace_back(isPrivateMember ? name.substr(1) : name, RemoveUnderscoresOfPrivateMembers(value));
  }
  return members;
}

std::string ClassNameOf(const Json& json) {
  const std::string name = json.Get(core::ClassMember).AsText().value_or("");
  // Keeps the part after the last dot, so "Some.Space.LevelStatistics" gives "LevelStatistics".
  // Without a dot, find_last_of returns npos, and adding 1 wraps it to 0, which keeps the whole
  // name.
  return name.substr(name.find_last_of('.') + 1);
}

// Returns true if the data contains only classes that can be part of a saved game. Ignores their namespaces,
// which have changed over time.
bool HasOnlyKnownClasses(const Json& json) {
  constexpr std::string_view KnownClasses[] = {
      "ClassicLevelConfig", "KillerLevelConfig",    "ClassicLevelData",          "KillerLevelData",
      "LocalLevelSettings", "DcLocalLevelSettings", "LiveOpsLocalLevelSettings", "LevelStatistics",
      "LevelAnalytics",     "BoardSnapshot",        "SelectedCellPosition"};
  // An empty list passes.
  if (json.IsList()) return std::ranges::all_of(json.Items(), HasOnlyKnownClasses);
  if (!json.IsObject()) return true;
  // An object without a class name gives an empty text here, which isn't in the list, so the whole
  // save is rejected. A class that is added to the tables above must also be added to this list.
  const bool isKnownClass = std::ranges::count(KnownClasses, ClassNameOf(json)) > 0;
  if (!isKnownClass) return false;
  // The projection passes only the values of the members to the recursive call. The class name
  // itself is a text there and passes like other plain values.
  return std::ranges::all_of(json.Members(), HasOnlyKnownClasses, &Json::Object::value_type::second);
}

std::optional<Json> ParseSavedObject(std::span<const std::uint8_t> objectGraph, std::string_view classicClass,
                                     std::string_view killerClass) {
  const std::optional<Json> json = core::ReadObjectGraph(objectGraph);
  if (!json) return {};
  const std::string className = ClassNameOf(*json);
  const bool isExpectedClass = className == classicClass || className == killerClass;
  // Both checks are needed. The list of known classes alone would accept "LevelStatistics" as the
  // outermost object, and the check of the outermost class says nothing about the objects inside
  // it.
  if (!isExpectedClass || !HasOnlyKnownClasses(*json)) return {};
  return RemoveUnderscoresOfPrivateMembers(*json);
}

// Names other than the two below, including "LocalLevelSettings", give the default type.
std::uint8_t SettingsTypeOf(const Json& settings) {
  const std::string name = ClassNameOf(settings);
  LocalSettingsType type = LocalSettingsType::Default;
  if (name == "DcLocalLevelSettings") type = LocalSettingsType::Dc;
  if (name == "LiveOpsLocalLevelSettings") type = LocalSettingsType::LiveOps;
  return static_cast<std::uint8_t>(type);
}
}  // namespace

std::optional<LevelConfig> ReadLegacyConfig(std::span<const std::uint8_t> objectGraph) {
  const auto json = ParseSavedObject(objectGraph, "ClassicLevelConfig", "KillerLevelConfig");
  LevelConfig config;
  // The conversion runs only if there is JSON to read. If it fails, the partly filled config is
  // dropped.
  if (!json || !core::FromJsonValue(*json, config)) return {};
  return config;
}

// The caller must pass the mode that belongs to the level, because it isn't compared with the
// class name in the data.
std::shared_ptr<LevelData> ReadLegacyData(GameMode mode, std::span<const std::uint8_t> objectGraph) {
  const auto json = ParseSavedObject(objectGraph, "ClassicLevelData", "KillerLevelData");
  LevelSaveData record;
  if (!json || !core::FromJsonValue(*json, record)) return nullptr;
  // Set after the conversion, from the JSON, because the record no longer knows the class name.
  record.LocalSettings.Type = SettingsTypeOf(json->Get("LocalSettings"));
  // If the member is missing or isn't a boolean, the record keeps its initial value, so a save
  // that says nothing about the mode isn't taken for one that turned it off.
  if (const auto isFastModeOn = json->Get("FastMode").AsBool())
    record.FastMode = *isFastModeOn ? SavedFastModeOn : SavedFastModeOff;
  // The first versions didn't store which cell was selected. Undo then keeps the current selection.
  constexpr SelectedCellPositionData NoCell{.X = -1, .Y = -1};
  // Pairs each undo step with its JSON by index, so it must run before the reversal. With three
  // steps, index 0 of the reversed record would belong to item 2 of the JSON.
  for (std::size_t i = 0; i < record.History.size(); ++i) {
    const Json& undoStep = json->Get("History").Items()[i];
    // Looks in the JSON, because the converted step can't show whether its position was stored or
    // is only the initial value.
    if (!undoStep.Find("SelectedCellPosition")) record.History[i].SelectedCellPosition = NoCell;
  }
  // Old versions stored the undo steps from oldest to newest.
  std::ranges::reverse(record.History);
  return RestoreLevelData(mode, record);
}

}  // namespace game
