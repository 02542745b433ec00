// Functions of LiveOpsController that return information about the current event.
#include <algorithm>

#include "features/seasons/live_ops_module.h"
#include "ui/themes/theme_manager.h"

namespace seasons {

namespace {
// The string, bytes, parser and sprite queries for levels below take their pack from here, so they
// read from the same levels pack of the current event.
PackId GetLevelPackId(const LiveOpsEvent& event) {
  return event.Config().GetPackId(LiveOpsResourceType::LevelsPack);
}
}  // namespace

// --- levels

const std::vector<LiveOpsLevel>* LiveOpsController::GetAllLevels() const {
  // Without a current event this is null. The level queries built on it turn that into nullptr,
  // std::nullopt or -1, so callers can ask at any time.
  const auto event = CurrentEvent();
  return event ? event->GetAllLevels() : nullptr;
}

const LiveOpsLevel* LiveOpsController::GetLevel(std::string_view levelId) const {
  const auto event = CurrentEvent();
  return event ? event->GetLevel(levelId) : nullptr;
}

// Compares each level's own LevelNum and not its position in the vector, so numbers may start
// anywhere and have gaps. The result points into the event's vector and becomes invalid if that
// vector is reallocated.
const LiveOpsLevel* LiveOpsController::GetLevel(int levelNum) const {
  const std::vector<LiveOpsLevel>* levels = GetAllLevels();
  if (!levels) return nullptr;
  const auto level = std::ranges::find(*levels, levelNum, &LiveOpsLevel::LevelNum);
  return level == levels->end() ? nullptr : &*level;
}

// Returns -1 both when there is no current event and when the event has no level with this id.
int LiveOpsController::GetLevelNumber(std::string_view levelId) const {
  const LiveOpsLevel* level = GetLevel(levelId);
  return level ? level->LevelNum : -1;
}

// Filters a copy, so the event's own levels stay untouched and the result keeps their order.
// std::nullopt means there are no levels to filter, whereas an empty vector means that no level
// has this state.
std::optional<std::vector<LiveOpsLevel>> LiveOpsController::GetLevels(LiveOpsLevelState state) const {
  if (!GetAllLevels()) return std::nullopt;
  std::vector<LiveOpsLevel> levels = *GetAllLevels();
  std::erase_if(levels, [state](const LiveOpsLevel& level) { return level.State != state; });
  return levels;
}

std::optional<std::vector<LiveOpsLevel>> LiveOpsController::GetStageLevels(std::string_view levelId) const {
  const auto event = CurrentEvent();
  return event ? event->GetStageLevels(levelId) : std::nullopt;
}

// Keeps the distinction made by GetLevels(): 0 if no level has this state, -1 if there is no list
// of levels. Each call copies the whole list.
int LiveOpsController::GetLevelsCount(LiveOpsLevelState state) const {
  const auto levels = GetLevels(state);
  return levels ? static_cast<int>(levels->size()) : -1;
}

int LiveOpsController::GetTotalLevelsCount() const {
  return GetAllLevels() ? static_cast<int>(GetAllLevels()->size()) : -1;
}

// Only an event in the state Started is asked for its incomplete levels. In other states, and
// without an event, the result is -1, so 0 can only come from a running event.
int LiveOpsController::GetCountOfLevelsToPlay() const {
  const auto event = CurrentEvent();
  const bool isRunning = event && event->State() == LiveOpsEventState::Started;
  return isRunning ? event->Implementation().IncompleteLevels() : -1;
}

// Only the type decides whether a reward is shown. The caller's list is not changed and the
// remaining rewards keep their order.
RewardItems LiveOpsController::GetRewardsToShow(const RewardItems& allRewards) const {
  RewardItems shown = allRewards;
  std::erase_if(shown, [this](const LiveOpsRewardItem_v3& reward) {
    return !AppStateSender().CanShowReward(reward.Type);
  });
  return shown;
}

// --- packs

std::optional<std::string> LiveOpsController::GetLevelString(std::string_view name) const {
  const auto event = CurrentEvent();
  // An empty name is turned away here, before the pack is asked for anything.
  if (!event || name.empty()) return std::nullopt;
  return _module->LevelPacks.LoadVdrString(name, GetLevelPackId(*event));
}

std::optional<base::Bytes> LiveOpsController::GetLevelBytes(std::string_view name) const {
  const auto event = CurrentEvent();
  if (!event || name.empty()) return std::nullopt;
  return _module->LevelPacks.LoadVdrBytes(name, GetLevelPackId(*event));
}

std::optional<base::VDRPackageParser> LiveOpsController::GetCurrentLevelPackParser() const {
  const auto event = CurrentEvent();
  return event ? _module->LevelPacks.GetLevelPackParser(GetLevelPackId(*event)) : std::nullopt;
}

// The caller names the pack, so unlike the other pack queries for levels this one also works
// without a current event.
engine::SharedPicture LiveOpsController::GetSprite(std::string_view path, PackId pack,
                                                   VdrTextureType type) const {
  return _module->LevelPacks.LoadVdrSprite(path, pack, type);
}

engine::SharedPicture LiveOpsController::GetSpriteFromLevelsPack(std::string_view path) const {
  const auto event = CurrentEvent();
  return event ? GetSprite(path, GetLevelPackId(*event), VdrTextureType::Standard) : nullptr;
}

// Requires an exact match of the quality and takes the first one. With awards for qualities 1 and
// 3, asking for 2 gives an empty string, as does an event without bundle data.
std::string LiveOpsController::GetCustomAward(int quality) const {
  const LiveOpsBundleData* bundle = CurrentEventBundleData();
  if (!bundle) return {};
  const auto award =
      std::ranges::find(bundle->QualityAwards, quality, &LiveOpsBundleData::QualityAward::Quality);
  return award == bundle->QualityAwards.end() ? std::string() : award->Sprite;
}

// The event is looked up before the type is checked. An unknown id therefore gives std::nullopt
// even for Banner, while Banner with a known id throws std::out_of_range. A known event without a
// pack of the requested type also gives std::nullopt.
std::optional<base::Path> LiveOpsController::GetPackFileByEventId(int eventId,
                                                                  LiveOpsResourceType type) const {
  const LiveOpsEventConfig* event = Config().Find(eventId);
  if (!event) return std::nullopt;
  if (type == LiveOpsResourceType::Banner) throw std::out_of_range("resourceType");
  return event->GetPack(type) ? std::optional(GetPackByPackId(event->GetPack(type)->id, type)) : std::nullopt;
}

base::Path LiveOpsController::GetPackByPackId(int packId, LiveOpsResourceType type) const {
  return _module->Packs.GetResourceFile({type, packId});
}

bool LiveOpsController::IsInternetConnection() const {
  return _module->Backend.IsInternetConnection();
}

bool LiveOpsController::IsNoDiskSpace() const {
  return _module->Downloads.IsNoDiskSpace();
}

// --- colours

std::optional<LiveOpsController::Gradient> LiveOpsController::TryGetEventGradientColor() {
  const auto top = ui::ThemeManager::GetColorStatic("lo_in_gradient_top");
  const auto bottom = ui::ThemeManager::GetColorStatic("lo_in_gradient_bottom");
  // A gradient needs both colours. If the theme lacks one of them, the other is dropped too.
  return top && bottom ? std::optional(Gradient{*top, *bottom}) : std::nullopt;
}

std::optional<base::Colour> LiveOpsController::TryGetWinScreenShadowColor() {
  return ui::ThemeManager::GetColorStatic("lo_in_winscreen_board_shadow");
}

}  // namespace seasons
