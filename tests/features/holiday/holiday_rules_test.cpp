// Tests the level plan, the scene settings and the stored records of the holiday event without starting the
// game.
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

// Creates a plan with three stages: levels 0-1, 2-3 and 4-7, counted from 0. Level 8 comes after the last
// stage.
SegmentBalance MakeSamplePlan() {
  return MakeSegment({{.LevelId = "1"},
                      {.LevelId = "2", .HideItemIds = {"C"}, .ShowItemIds = {"D"}},
                      {.LevelId = "3"},
                      {.LevelId = "4", .HideItemIds = {"D"}, .ShowItemIds = {"E"}, .FinalHideItemIds = {"F"}},
                      {.LevelId = "5"},
                      {.LevelId = "6"},
                      {.LevelId = "7"},
                      {.LevelId = "8", .ShowItemIds = {"G"}},
                      {.LevelId = "9"}},
                     {"A", "B"});
}

TEST(HolidayPlan, FindsStagesAndStartItems) {
  const SegmentBalance plan = MakeSamplePlan();
  EXPECT_THAT(plan.StartItemIds, ElementsAre("A", "B", "C", "F"));
  const RewardInfo firstStage{.Index = 0, .LevelIndexFrom = 0, .LevelIndexTo = 1};
  const RewardInfo secondStage{.Index = 1, .LevelIndexFrom = 2, .LevelIndexTo = 3};
  const RewardInfo thirdStage{.Index = 2, .LevelIndexFrom = 4, .LevelIndexTo = 7};
  EXPECT_THAT(plan.RewardsInfo, ElementsAre(firstStage, secondStage, thirdStage));
  for (const auto& [level, expectedStage] : {std::pair{0, 0}, {1, 0}, {2, 1}, {7, 2}, {8, 2}})
    EXPECT_EQ(plan.GetRewardInfoByLevelIndex(level)->Index, expectedStage) << level;
  const SegmentBalance planWithoutRewards = MakeSegment({{"1"}});
  EXPECT_FALSE(planWithoutRewards.GetRewardInfoByLevelIndex(0));
}

TEST(HolidayPlan, FindsLevelsById) {
  EXPECT_EQ(MakeSamplePlan().GetLevelIndexById("4"), 3);
  const SegmentBalance planWithoutId = MakeSegment({{""}});
  EXPECT_EQ(planWithoutId.GetLevelIndexById(""), -1);
}

TEST(HolidayPlan, ReportsAllErrors) {
  const auto makeBalance = [](std::vector<LevelBalance> levels) {
    return EventBalance{.Segments = {{std::move(levels)}}};
  };
  const SegmentBalance validSegment{{{"1"}}};
  EventBalance anyLevels = makeBalance({{""}, {""}});
  anyLevels.Mode = LevelsMode::AnyLevel;
  const LevelBalance levelWithEmptyItems{
      .LevelId = "1", .HideItemIds = {""}, .ShowItemIds = {"a", ""}, .FinalHideItemIds = {""}};
  const SegmentBalance segmentWithEmptyItems{{levelWithEmptyItems}, {"a", "b", ""}};
  const std::pair<EventBalance, std::string> cases[]{
      {{}, "segments_null"},
      {{{validSegment, {}}}, "segment_1_balances_null"},
      {{{validSegment, {{{"1"}, {"2"}, {""}}}}}, "segment_1_balance_2_level_id_null"},
      {anyLevels, ""},
      {makeBalance({{"1"}, {"2"}, {"3"}, {"1"}}), "segment_0_balance_same_id_0_3"},
      {{{segmentWithEmptyItems}},
       "segment_0_balance_0_hide_item_0_id_null,show_item_1_id_null,final_hide_item_0_id_null,start_item_2_"
       "empty"}};
  for (const auto& [balance, expectedErrors] : cases) EXPECT_EQ(FindErrors(balance), expectedErrors);
  const ItemIds itemsOfScene{"C", "D", "G"};
  EXPECT_EQ(FindErrors(MakeSamplePlan(), itemsOfScene),
            "balance_3_show_item_0_id_invalid,final_hide_item_0_id_invalid");
}

TEST(HolidayScene, ContainsTheItemsOfWonLevels) {
  const SegmentBalance plan = MakeSamplePlan();
  EXPECT_THAT(GetOpenedItemIds(plan, 1), ElementsAre("A", "B", "F", "D"));
  EXPECT_THAT(GetOpenedItemIds(plan, 99), ElementsAre("A", "B", "E", "G"));
}

TEST(HolidayScene, ListsLevelsWhoseItemsHaveNotBeenShownYet) {
  const auto findNewAwardedLevels = [](const PlayerProgress& progress) {
    std::vector<int> levels;
    for (const AwardedLevel& awarded : GetNewAwardedLevels(MakeSamplePlan(), progress))
      levels.push_back(awarded.LevelIndex);
    return levels;
  };
  EXPECT_THAT(findNewAwardedLevels({.CurrentLevel = 1}), ElementsAre());
  EXPECT_THAT(findNewAwardedLevels({.CurrentLevel = 7}), ElementsAre(1, 3));
  EXPECT_THAT(findNewAwardedLevels({.CurrentLevel = 7, .LastAwardedLevel = 1, .IsWin = true}),
              ElementsAre(3, 7));
}

TEST(HolidayScene, ReportsInvalidSettings) {
  const HasPicture hasPicture = [](const std::string& name) { return name == "existing"; };
  const auto makeItem = [](std::string id, int sortingIndex) {
    return EventPreparationItemSettings{
        .Id = std::move(id), .Picture = "existing", .SortingIndex = sortingIndex};
  };
  const auto findErrors = [&](std::vector<EventPreparationItemSettings> items,
                              std::vector<EventPreparationLightingSettings> lighting) {
    return EventPreparationFieldSettings{
        .Background = "existing", .Items = std::move(items), .Lighting = std::move(lighting)}
        .FindErrors(hasPicture);
  };
  EXPECT_EQ(findErrors({}, {{""}}), "items_empty");
  EXPECT_EQ(findErrors({{"", "existing", {-1, 0}}, {"b", "missing", {0, -1}}}, {}),
            "item_0_id_pos_x,item_1_sprite_pos_y");
  EXPECT_EQ(findErrors({makeItem("a", 1), makeItem("b", 2), makeItem("a", 2)}, {}),
            "item_0_same_2_id,item_1_same_2_sort");
  EXPECT_EQ(
      findErrors({makeItem("a", 1)}, {{"a", 5}, {"n", 1}, {"n", 5}, {"", 7}}),
      "item_0_same_lighting_0_id,item_0_same_lighting_1_sort,lighting_0_same_2_sort,lighting_1_same_2_id,"
      "lighting_3_id");
  EXPECT_EQ(EventPreparationFieldSettings{}.FindErrors(hasPicture), "sprite_center_null,items_empty");
  const EventPreparationFieldTabletSettings withMissingSide{.LeftSide = "existing", .RightSide = "missing"};
  EXPECT_EQ(withMissingSide.FindErrors(hasPicture), "sprite_right_null");
}

TEST(HolidayPanel, ShowsTheProgressOfEachStage) {
  using enum StageState;
  using Stage = EventPreparationLevelData;
  const auto getStages = [](int currentLevel) {
    const bool isWin = false, needFullProgress = false;
    return GetDataForLevelsPanel(MakeSamplePlan(), currentLevel, isWin, needFullProgress).Stages;
  };
  const Stage completed{Completed, "", 1};
  EXPECT_THAT(getStages(2), ElementsAre(completed, Stage{Current, "0/2", 0}, Stage{Locked, "", 0}));
  EXPECT_THAT(getStages(6), ElementsAre(completed, completed, Stage{Current, "2/4", 0.5f}));
  EXPECT_THAT(getStages(8), testing::Each(completed));
}

TEST(HolidayPanel, CanShowTheFullProgressOrTheFinalWin) {
  using enum StageState;
  using Stage = EventPreparationLevelData;
  const SegmentBalance plan = MakeSamplePlan();
  const bool isWin = true, needFullProgress = true;
  const PanelData fullProgress = GetDataForLevelsPanel(plan, 6, !isWin, needFullProgress);
  EXPECT_EQ(fullProgress.Index, 2);
  EXPECT_EQ(fullProgress.Stages.at(2), (Stage{Current, "4/4", 1}));
  const PanelData finalWin = GetDataForLevelsPanel(plan, 7, isWin, !needFullProgress);
  EXPECT_EQ(finalWin.Stages.at(2), (Stage{CompletedLast, "", 1}));
}

TEST(HolidayWidgetProgress, StartsBeforeTheLastWinForTheAnimation) {
  const SegmentBalance plan = MakeSamplePlan();
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {.CurrentLevel = 3}),
            (WidgetProgress{.Won = 0, .Target = 2, .NextTarget = 4}));
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {.CurrentLevel = 4}),
            (WidgetProgress{.Won = 1, .Target = 2, .NextTarget = 4, .EarnsGift = true}));
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {.CurrentLevel = 8}),
            (WidgetProgress{.Won = 3, .Target = 4, .IsLastStage = true, .EarnsGift = true}));
  EXPECT_EQ(GetCurrentProgress(plan, {.CurrentLevel = 4}),
            (WidgetProgress{.Won = 0, .Target = 4, .IsLastStage = true}));
  EXPECT_EQ(GetCurrentProgress(plan, {.CurrentLevel = 7, .IsWin = true}).Won, 4);
}

// --- stored records

template <class T>
std::vector<int> GetSchema(const T& record) {
  constexpr int HeaderLength = 19, SchemaLengthPosition = 9;
  const base::Bytes bytes = serialization::Serialize(record).value();
  const auto schemaStart = bytes.begin() + HeaderLength;
  return {schemaStart, schemaStart + bytes.at(SchemaLengthPosition)};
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
  EXPECT_THAT(GetSchema(EventPersistantData{}),
              testing::ElementsAreArray({3, 14,  1, 201, 2,  205, 3,  205, 4,  200, 5,  213, 6,  208, 7, 208,
                                         8, 205, 9, 205, 10, 200, 11, 200, 12, 204, 13, 204, 14, 207}));
  EXPECT_EQ(serialization::Serialize(EventPersistantData{})->size(), 94u);
  EXPECT_THAT(GetSchema(events::EventPackagesPersistantData<EventBalance>{}),
              testing::ElementsAreArray(
                  {5,  5, 1, 210, 6,  2,   10,  3,   209, 4,   4,   210, 4, 5,   207,  // the packages
                   6,  3, 1, 205, 2,  205, 3,   205,       // a package of earlier versions
                   10, 3, 1, 209, 11, 2,   201, 3,   201,  // the balance
                   11, 2, 1, 209, 12, 2,   209, 208,       // a segment
                   12, 5, 1, 208, 2,  205, 3,   209, 208, 4,   209, 208, 5, 209, 208,  // a level
                   4,  5, 1, 205, 2,  205, 3,   205, 4,   205, 5,   208}));
  EXPECT_EQ(GetSchema(events::EventConfigData{{{events::MasterConfigEventMeta{}}}}).size(), 51u);
}

}  // namespace
}  // namespace holiday
