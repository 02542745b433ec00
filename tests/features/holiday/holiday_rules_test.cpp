// Tests the level plan, the scene settings and the stored records of the holiday event on plain data.
#include <gmock/gmock.h>

#include "features/holiday/rules/field_settings.h"
#include "features/holiday/rules/player_progress.h"
#include "features/holiday/wire/records.h"
#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"

namespace holiday {
namespace {

using testing::ElementsAre;

SegmentBalance MakeSegment(std::vector<LevelBalance> levels, ItemIds start = {}) {
  SegmentBalance segment{std::move(levels), std::move(start)};
  segment.CalculateUnsavedFields();
  return segment;
}

// Levels 0 and 1, 2 and 3, and 4 to 7 form three stages. Level 8 comes after the last stage.
SegmentBalance SamplePlan() {
  return MakeSegment({{"1"},
                      {"2", 0, {"C"}, {"D"}},
                      {"3"},
                      {"4", 0, {"D"}, {"E"}, {"F"}},
                      {"5"},
                      {"6"},
                      {"7"},
                      {"8", 0, {}, {"G"}},
                      {"9"}},
                     {"A", "B"});
}

TEST(HolidayPlan, FindsStagesAndStartItems) {
  const SegmentBalance plan = SamplePlan();
  EXPECT_THAT(plan.StartItemIds, ElementsAre("A", "B", "C", "F"));
  EXPECT_THAT(plan.RewardsInfo, ElementsAre(RewardInfo{0, 0, 1}, RewardInfo{1, 2, 3}, RewardInfo{2, 4, 7}));
  for (const auto& [level, stage] : {std::pair{0, 0}, {1, 0}, {2, 1}, {7, 2}, {8, 2}})
    EXPECT_EQ(plan.GetRewardInfoByLevelIndex(level)->Index, stage) << level;
  EXPECT_FALSE(MakeSegment({{"1"}}).GetRewardInfoByLevelIndex(0));
  EXPECT_EQ(plan.GetLevelIndexById("4"), 3);
  EXPECT_EQ(MakeSegment({{""}}).GetLevelIndexById(""), -1);
}

TEST(HolidayPlan, ReportsAllErrors) {
  const SegmentBalance sound{{{"1"}}};
  const std::pair<EventBalance, const char*> cases[]{
      {{}, "segments_null"},
      {{{sound, {}}}, "segment_1_balances_null"},
      {{{sound, {{{"1"}, {"2"}, {""}}}}}, "segment_1_balance_2_level_id_null"},
      {{{{{{""}, {""}}}}, LevelsMode::AnyLevel}, ""},
      {{{{{{"1"}, {"2"}, {"3"}, {"1"}}}}}, "segment_0_balance_same_id_0_3"},
      {{{{{{"1", 0, {""}, {"a", ""}, {""}}}, {"a", "b", ""}}}},
       "segment_0_balance_0_hide_item_0_id_null,show_item_1_id_null,final_hide_item_0_id_null,start_item_2_"
       "empty"}};
  for (const auto& [balance, faults] : cases) EXPECT_EQ(FindErrors(balance), faults);
  EXPECT_EQ(FindErrors(SamplePlan(), ItemIds{"C", "D", "G"}),
            "balance_3_show_item_0_id_invalid,final_hide_item_0_id_invalid");
}

TEST(HolidayScene, ContainsShownItemsAndListsNewAwardedLevels) {
  const SegmentBalance plan = SamplePlan();
  EXPECT_THAT(GetOpenedItemIds(plan, 1), ElementsAre("A", "B", "F", "D"));
  EXPECT_THAT(GetOpenedItemIds(plan, 99), ElementsAre("A", "B", "E", "G"));
  const auto owed = [&](PlayerProgress standing) {
    std::vector<int> levels;
    for (const AwardedLevel& each : GetNewAwardedLevels(plan, standing)) levels.push_back(each.LevelIndex);
    return levels;
  };
  EXPECT_THAT(owed({1, -1}), ElementsAre());
  EXPECT_THAT(owed({7, -1}), ElementsAre(1, 3));
  EXPECT_THAT(owed({7, 1, /*IsWin*/ true}), ElementsAre(3, 7));
}

TEST(HolidayScene, ReportsInvalidSettings) {
  const HasPicture has = [](const std::string& name) { return name == "p"; };
  const auto faults = [&](std::vector<EventPreparationItemSettings> items,
                          std::vector<EventPreparationLightingSettings> lighting) {
    return EventPreparationFieldSettings{"p", {}, std::move(items), std::move(lighting)}.FindErrors(has);
  };
  EXPECT_EQ(faults({}, {{""}}), "items_empty");
  EXPECT_EQ(faults({{"", "p", {-1, 0}}, {"b", "q", {0, -1}}}, {}), "item_0_id_pos_x,item_1_sprite_pos_y");
  EXPECT_EQ(faults({{"a", "p", {}, 1}, {"b", "p", {}, 2}, {"a", "p", {}, 2}}, {}),
            "item_0_same_2_id,item_1_same_2_sort");
  EXPECT_EQ(
      faults({{"a", "p", {}, 1}}, {{"a", 5}, {"n", 1}, {"n", 5}, {"", 7}}),
      "item_0_same_lighting_0_id,item_0_same_lighting_1_sort,lighting_0_same_2_sort,lighting_1_same_2_id,"
      "lighting_3_id");
  EXPECT_EQ(EventPreparationFieldSettings{}.FindErrors(has), "sprite_center_null,items_empty");
  EXPECT_EQ((EventPreparationFieldTabletSettings{"p", "q"}.FindErrors(has)), "sprite_right_null");
}

TEST(HolidayPanel, ShowsTheProgressOfEachStage) {
  using enum StageState;
  using Entry = EventPreparationLevelData;
  const SegmentBalance plan = SamplePlan();
  const Entry done{Completed, "", 1};
  EXPECT_THAT(GetDataForLevelsPanel(plan, 2, false, false).Stages,
              ElementsAre(done, Entry{Current, "0/2", 0}, Entry{Locked, "", 0}));
  EXPECT_EQ(GetDataForLevelsPanel(plan, 6, false, false).Stages.at(2), (Entry{Current, "2/4", 0.5f}));
  EXPECT_EQ(GetDataForLevelsPanel(plan, 6, false, true).Stages.at(2), (Entry{Current, "4/4", 1}));
  EXPECT_EQ(GetDataForLevelsPanel(plan, 7, true, false).Stages.at(2), (Entry{CompletedLast, "", 1}));
  EXPECT_EQ(GetDataForLevelsPanel(plan, 6, false, false).Index, 2);
  EXPECT_THAT(GetDataForLevelsPanel(plan, 8, false, false).Stages, testing::Each(done));
}

TEST(HolidayWidgetProgress, StartsBeforeTheLastWinForTheAnimation) {
  const SegmentBalance plan = SamplePlan();
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {3}), (WidgetProgress{0, 2, 4, false, false}));
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {4}), (WidgetProgress{1, 2, 4, false, true}));
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {8}), (WidgetProgress{3, 4, 0, true, true}));
  EXPECT_EQ(GetCurrentProgress(plan, {4}), (WidgetProgress{0, 4, 0, true, false}));
  EXPECT_EQ(GetCurrentProgress(plan, {7, -1, /*IsWin*/ true}).Won, 4);
}

// --- stored records

template <class T>
std::vector<int> DescriptionOf(const T& record) {
  const base::Bytes bytes = serialization::Serialize(record).value();
  return {bytes.begin() + 19, bytes.begin() + 19 + bytes.at(9)};
}

TEST(HolidayRecords, CommonDataKeepsItsStoredFormat) {
  EventsPersistantData common;
  common.IsTutorialPopUpShown = true;
  common.CachedEvents = {{7, events::ChainState::Active}};
  common.Version = "1.3.6";
  EXPECT_EQ(serialization::Serialize(common),
            serialization::Hex(
                "01 02 00 01 00 13 00 00 00 11 00 24 00 00 00 10 00 00 00 02 04 01 C8 02 D2 04 03 C8 04 "
                "D0 04 02 01 CD 02 C9 02 01 01 00 07 00 00 00 02 00 05 00 31 2E 33 2E 36"));
}

TEST(HolidayRecords, KeepTheirSchema) {
  EXPECT_THAT(DescriptionOf(EventPersistantData{}),
              testing::ElementsAreArray({3, 14,  1, 201, 2,  205, 3,  205, 4,  200, 5,  213, 6,  208, 7, 208,
                                         8, 205, 9, 205, 10, 200, 11, 200, 12, 204, 13, 204, 14, 207}));
  EXPECT_EQ(serialization::Serialize(EventPersistantData{})->size(), 94u);
  EXPECT_THAT(DescriptionOf(events::EventPackagesPersistantData<EventBalance>{}),
              testing::ElementsAreArray(
                  {5,  5, 1, 210, 6,  2,   10,  3,   209, 4,   4,   210, 4, 5,   207,  // the packages
                   6,  3, 1, 205, 2,  205, 3,   205,       // a package of earlier versions
                   10, 3, 1, 209, 11, 2,   201, 3,   201,  // the balance
                   11, 2, 1, 209, 12, 2,   209, 208,       // a segment
                   12, 5, 1, 208, 2,  205, 3,   209, 208, 4,   209, 208, 5, 209, 208,  // a level
                   4,  5, 1, 205, 2,  205, 3,   205, 4,   205, 5,   208}));
  EXPECT_EQ(DescriptionOf(events::EventConfigData{{{events::MasterConfigEventMeta{}}}}).size(), 51u);
}

}  // namespace
}  // namespace holiday
