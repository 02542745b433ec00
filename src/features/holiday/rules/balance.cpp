/*
 * Derives the stages and the initially visible items from a segment's levels, finds levels and
 * stages, and checks a balance for errors. CalculateUnsavedFields() must run after the levels are
 * filled in and before stages are looked up, as the lookup reads its results. The error checks
 * build on each other: each layer puts its own prefix before the texts of the layer below.
 */
#include "features/holiday/rules/balance.h"

#include <algorithm>

#include "base/text_list.h"

namespace holiday {

namespace {
// The names become part of the error texts. Both kinds of item check go through this table, so a
// new list in LevelBalance needs an entry here to be checked.
constexpr std::pair<std::string_view, ItemIds LevelBalance::*> ItemLists[]{
    {"hide", &LevelBalance::HideItemIds},
    {"show", &LevelBalance::ShowItemIds},
    {"final_hide", &LevelBalance::FinalHideItemIds}};

template <class IsInvalid>
void AddItemIdErrors(base::TextList& errors, const LevelBalance& level, std::string_view error,
                     IsInvalid isInvalid) {
  for (const auto& [name, list] : ItemLists)
    for (std::size_t i = 0; i < (level.*list).size(); ++i)
      errors.AddIf(isInvalid((level.*list)[i]), "{0}_item_{1}_id_{2}", name, i, error);
}

// A stage ends at each level with a reward.
std::vector<RewardInfo> FindStages(const std::vector<LevelBalance>& levels) {
  std::vector<RewardInfo> stages;
  int firstLevelIndex = 0;
  for (int index = 0; index < std::ssize(levels); ++index) {
    if (!levels[static_cast<std::size_t>(index)].HasReward()) continue;
    stages.push_back(
        {.Index = static_cast<int>(stages.size()), .LevelIndexFrom = firstLevelIndex, .LevelIndexTo = index});
    // If the levels with index 2 and 4 have rewards, the stages are 0 to 2 and 3 to 4. A level
    // with index 5 then belongs to no stage.
    firstLevelIndex = index + 1;
  }
  return stages;
}

// If a level hides an item that no earlier level has shown, the item must be visible from the start.
ItemIds FindStartItemIds(const SegmentBalance& segment) {
  ItemIds startIds = segment.ListedStartItemIds;
  ItemIds shownIds = segment.ListedStartItemIds;
  for (const LevelBalance& level : segment.Levels) {
    // Hidden items are checked before this level's own shown items are added, so only earlier
    // levels count. If level 0 shows "a" and level 1 hides "a" and "b", only "b" is added to the
    // start items.
    for (const ItemIds* hiddenIds : {&level.HideItemIds, &level.FinalHideItemIds})
      for (const std::string& id : *hiddenIds)
        if (std::ranges::count(shownIds, id) == 0) startIds.push_back(id);
    shownIds.insert(shownIds.end(), level.ShowItemIds.begin(), level.ShowItemIds.end());
  }
  return startIds;
}

std::string FindLevelErrors(const LevelBalance& level, bool needsId) {
  base::TextList errors;
  errors.AddIf(needsId && level.LevelId.empty(), "level_id_null");
  AddItemIdErrors(errors, level, "null", [](const std::string& id) { return id.empty(); });
  return errors.Text();
}

void AddDuplicateIdErrors(base::TextList& errors, const std::vector<LevelBalance>& levels,
                          std::size_t levelIndex) {
  // Compares with later levels only, so each pair is reported once. Three levels with the same id
  // give three errors.
  for (std::size_t laterIndex = levelIndex + 1; laterIndex < levels.size(); ++laterIndex)
    errors.AddIf(levels[laterIndex].LevelId == levels[levelIndex].LevelId, "balance_same_id_{0}_{1}",
                 levelIndex, laterIndex);
}

std::string FindSegmentErrors(const SegmentBalance& segment, bool needsIds) {
  const auto& levels = segment.Levels;
  base::TextList errors;
  errors.AddIf(levels.empty(), "balances_null");
  for (std::size_t i = 0; i < levels.size(); ++i) {
    errors.AddWithPrefix(base::Format("balance_{0}_", i), FindLevelErrors(levels[i], needsIds));
    // Ids are compared only if they are needed. In the AnyLevel mode they may all be empty and
    // would count as duplicates.
    if (needsIds) AddDuplicateIdErrors(errors, levels, i);
  }
  for (std::size_t i = 0; i < segment.ListedStartItemIds.size(); ++i)
    errors.AddIf(segment.ListedStartItemIds[i].empty(), "start_item_{0}_empty", i);
  return errors.Text();
}
}  // namespace

void SegmentBalance::CalculateUnsavedFields() {
  RewardsInfo = FindStages(Levels);
  StartItemIds = FindStartItemIds(*this);
}

const LevelBalance* SegmentBalance::FindLevel(int index) const {
  return index >= 0 && index < LevelsCount() ? &Levels[static_cast<std::size_t>(index)] : nullptr;
}

int SegmentBalance::GetLevelIndexById(std::string_view levelId) const {
  const auto found = std::ranges::find(Levels, levelId, &LevelBalance::LevelId);
  // An empty id must not match, since levels without an id would otherwise be found by it. If
  // several levels share an id, the first one is returned.
  return levelId.empty() || found == Levels.end() ? -1 : static_cast<int>(found - Levels.begin());
}

const RewardInfo* SegmentBalance::GetRewardInfoByLevelIndex(int levelIndex) const {
  // The stages are in ascending order, so the first one that ends at or after the level contains
  // it. With stages ending at 2 and 4, index 3 gives the second stage. Index 5 lies after both and
  // gets the last one.
  for (const RewardInfo& stage : RewardsInfo)
    if (stage.LevelIndexTo >= levelIndex || IsLast(stage)) return &stage;
  return nullptr;
}

void CalculateUnsavedFields(EventBalance& balance) {
  for (SegmentBalance& segment : balance.Segments) segment.CalculateUnsavedFields();
}

std::string FindErrors(const EventBalance& balance) {
  base::TextList errors;
  errors.AddIf(balance.Segments.empty(), "segments_null");
  // Level ids are required unless any level counts.
  for (std::size_t i = 0; i < balance.Segments.size(); ++i)
    errors.AddWithPrefix(base::Format("segment_{0}_", i),
                         FindSegmentErrors(balance.Segments[i], balance.Mode != LevelsMode::AnyLevel));
  return errors.Text();
}

std::string FindErrors(const SegmentBalance& segment, std::span<const std::string> sceneIds) {
  const auto isUnknown = [&](const std::string& id) {
    // Empty ids are skipped here because the other FindErrors() reports them as "null".
    return !id.empty() && std::ranges::count(sceneIds, id) == 0;
  };
  base::TextList errors;
  for (std::size_t i = 0; i < segment.Levels.size(); ++i) {
    base::TextList levelErrors;
    AddItemIdErrors(levelErrors, segment.Levels[i], "invalid", isUnknown);
    errors.AddWithPrefix(base::Format("balance_{0}_", i), levelErrors.Text());
  }
  return errors.Text();
}

}  // namespace holiday
