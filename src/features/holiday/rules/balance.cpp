#include "features/holiday/rules/balance.h"

#include <algorithm>

#include "base/text_list.h"

namespace holiday {

namespace {
constexpr std::pair<std::string_view, ItemIds LevelBalance::*> ItemLists[]{
    {"hide", &LevelBalance::HideItemIds},
    {"show", &LevelBalance::ShowItemIds},
    {"final_hide", &LevelBalance::FinalHideItemIds}};

template <class IsWrong>
void CheckItemIds(base::TextList& errors, const LevelBalance& level, std::string_view error,
                  IsWrong isWrong) {
  for (const auto& [name, list] : ItemLists)
    for (std::size_t i = 0; i < (level.*list).size(); ++i)
      errors.AddIf(isWrong((level.*list)[i]), "{0}_item_{1}_id_{2}", name, i, error);
}

std::string FindLevelErrors(const LevelBalance& level, bool needsId) {
  base::TextList errors;
  errors.AddIf(needsId && level.LevelId.empty(), "level_id_null");
  CheckItemIds(errors, level, "null", [](const std::string& id) { return id.empty(); });
  return errors.Text();
}

std::string FindSegmentErrors(const SegmentBalance& segment, bool needsIds) {
  const auto& levels = segment.Levels;
  base::TextList errors;
  errors.AddIf(levels.empty(), "balances_null");
  for (std::size_t i = 0; i < levels.size(); ++i) {
    errors.AddWithPrefix(base::Format("balance_{0}_", i), FindLevelErrors(levels[i], needsIds));
    for (std::size_t later = i + 1; needsIds && later < levels.size(); ++later)
      errors.AddIf(levels[later].LevelId == levels[i].LevelId, "balance_same_id_{0}_{1}", i, later);
  }
  for (std::size_t i = 0; i < segment.ListedStartItemIds.size(); ++i)
    errors.AddIf(segment.ListedStartItemIds[i].empty(), "start_item_{0}_empty", i);
  return errors.Text();
}
}  // namespace

void SegmentBalance::Prepare() {
  RewardsInfo.clear();
  for (int index = 0, from = 0; index < LevelsCount(); ++index)
    if (LevelAt(index)->HasReward())
      RewardsInfo.push_back({static_cast<int>(RewardsInfo.size()), std::exchange(from, index + 1), index});

  StartItemIds = ListedStartItemIds;
  ItemIds shown = ListedStartItemIds;
  for (const LevelBalance& level : Levels) {
    for (const ItemIds* hidden : {&level.HideItemIds, &level.FinalHideItemIds})
      for (const std::string& id : *hidden)
        if (std::ranges::count(shown, id) == 0) StartItemIds.push_back(id);
    shown.insert(shown.end(), level.ShowItemIds.begin(), level.ShowItemIds.end());
  }
}

const LevelBalance* SegmentBalance::LevelAt(int index) const {
  return index >= 0 && index < LevelsCount() ? &Levels[static_cast<std::size_t>(index)] : nullptr;
}

int SegmentBalance::GetLevelIndexById(std::string_view id) const {
  const auto found = std::ranges::find(Levels, id, &LevelBalance::LevelId);
  return id.empty() || found == Levels.end() ? -1 : static_cast<int>(found - Levels.begin());
}

const RewardInfo* SegmentBalance::GetRewardInfoByLevelIndex(int levelIndex) const {
  for (const RewardInfo& stage : RewardsInfo)
    if (stage.LevelIndexTo >= levelIndex || IsLast(stage)) return &stage;
  return nullptr;
}

void EventBalance::Prepare() {
  for (SegmentBalance& segment : Segments) segment.Prepare();
}

std::string FindErrors(const EventBalance& balance) {
  base::TextList errors;
  errors.AddIf(balance.Segments.empty(), "segments_null");
  for (std::size_t i = 0; i < balance.Segments.size(); ++i)
    errors.AddWithPrefix(base::Format("segment_{0}_", i),
                         FindSegmentErrors(balance.Segments[i], balance.Mode != LevelsMode::AnyLevel));
  return errors.Text();
}

std::string FindErrors(const SegmentBalance& segment, std::span<const std::string> sceneIds) {
  const auto isUnknown = [&](const std::string& id) {
    return !id.empty() && std::ranges::count(sceneIds, id) == 0;
  };
  base::TextList errors;
  for (std::size_t i = 0; i < segment.Levels.size(); ++i) {
    base::TextList ofLevel;
    CheckItemIds(ofLevel, segment.Levels[i], "invalid", isUnknown);
    errors.AddWithPrefix(base::Format("balance_{0}_", i), ofLevel.Text());
  }
  return errors.Text();
}

}  // namespace holiday
