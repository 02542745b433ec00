// Tests the level plan, the scene settings and the stored records of the holiday event without starting the
// game.
#include <gmock/gmock.h>

#include "features/holiday/rules/field_settings.h"
#include "features/holiday/rules/player_progress.h"
#include "features/holiday/wire/records.h"
#include "tests/serialization/stored_form.h"

namespace holiday {
namespace {

using testing::ElementsAre;

SegmentBalance MakeSegment(std::vector<LevelBalance> levels, ItemIds start = {}) {
  SegmentBalance segment{std::move(levels), std::move(start)};
  segment.CalculateUnsavedFields();
  return segment;
}

// Creates a plan with nine levels. The first three stages contain the levels "1" and "2", "3" and "4", and
// "5" to "8". The level "9" belongs to no stage.
SegmentBalance MakeSamplePlan() {
  const ItemIds itemsAtTheStart{"house", "tree"};
  return MakeSegment(
      {{.LevelId = "1"},
       {.LevelId = "2", .HideItemIds = {"weeds"}, .ShowItemIds = {"buds"}},
       {.LevelId = "3"},
       {.LevelId = "4", .HideItemIds = {"buds"}, .ShowItemIds = {"flowers"}, .FinalHideItemIds = {"fence"}},
       {.LevelId = "5"},
       {.LevelId = "6"},
       {.LevelId = "7"},
       {.LevelId = "8", .ShowItemIds = {"guests"}},
       {.LevelId = "9"}},
      itemsAtTheStart);
}

// Creates a plan whose stages have these numbers of levels. The last level of each stage earns a gift.
SegmentBalance MakePlanWithStages(std::initializer_list<int> levelCounts) {
  std::vector<LevelBalance> levels;
  for (const int levelCount : levelCounts) {
    levels.resize(levels.size() + static_cast<std::size_t>(levelCount));
    levels.back().ShowItemIds = {"gift"};
  }
  return MakeSegment(std::move(levels));
}

TEST(HolidayPlan, FindsStagesAndStartItems) {
  const SegmentBalance plan = MakeSamplePlan();
  EXPECT_THAT(plan.StartItemIds, ElementsAre("house", "tree", "weeds", "fence"));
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

TEST(HolidayPlan, ReportsMissingAndDuplicateLevels) {
  const auto makePlanOfLevels = [](const std::vector<std::string>& levelIds) {
    SegmentBalance plan;
    for (const std::string& id : levelIds) plan.Levels.push_back({.LevelId = id});
    return plan;
  };
  const auto findErrors = [](std::vector<SegmentBalance> plans, LevelsMode mode = LevelsMode::Default) {
    return FindErrors(EventBalance{.Segments = std::move(plans), .Mode = mode});
  };
  const SegmentBalance validPlan = makePlanOfLevels({"1"});
  const SegmentBalance emptyPlan = makePlanOfLevels({});
  const SegmentBalance planWithEmptyId = makePlanOfLevels({"1", "2", ""});
  const SegmentBalance planWithDuplicateId = makePlanOfLevels({"1", "2", "3", "1"});
  const SegmentBalance planWithoutIds = makePlanOfLevels({"", ""});
  EXPECT_EQ(findErrors({}), "segments_null");
  EXPECT_EQ(findErrors({validPlan, emptyPlan}), "segment_1_balances_null");
  EXPECT_EQ(findErrors({validPlan, planWithEmptyId}), "segment_1_balance_2_level_id_null");
  EXPECT_EQ(findErrors({planWithDuplicateId}), "segment_0_balance_same_id_0_3");
  EXPECT_EQ(findErrors({planWithoutIds}, LevelsMode::AnyLevel), "");
}

TEST(HolidayPlan, ReportsEmptyItemIds) {
  const LevelBalance level{
      .LevelId = "1", .HideItemIds = {""}, .ShowItemIds = {"boat", ""}, .FinalHideItemIds = {""}};
  const SegmentBalance plan{.Levels = {level}, .ListedStartItemIds = {"house", "tree", ""}};
  EXPECT_EQ(FindErrors(EventBalance{.Segments = {plan}}),
            "segment_0_balance_0_hide_item_0_id_null,show_item_1_id_null,final_hide_item_0_id_null,"
            "start_item_2_empty");
}

TEST(HolidayPlan, ReportsItemsThatAreMissingInTheScene) {
  const LevelBalance validLevel{.ShowItemIds = {"boat"}};
  const LevelBalance invalidLevel{
      .HideItemIds = {"boat"}, .ShowItemIds = {"table", "dragon"}, .FinalHideItemIds = {"unicorn"}};
  const SegmentBalance plan{.Levels = {validLevel, invalidLevel}};
  const ItemIds itemsOfScene{"boat", "table"};
  EXPECT_EQ(FindErrors(plan, itemsOfScene), "balance_1_show_item_1_id_invalid,final_hide_item_0_id_invalid");
}

TEST(HolidayScene, ContainsTheItemsOfWonLevels) {
  const SegmentBalance plan = MakeSamplePlan();
  EXPECT_THAT(GetOpenedItemIds(plan, 1), ElementsAre("house", "tree", "fence", "buds"));
  EXPECT_THAT(GetOpenedItemIds(plan, 99), ElementsAre("house", "tree", "flowers", "guests"));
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

bool IsExistingPicture(const std::string& name) {
  return name == "existing";
}

std::string FindSceneErrors(std::vector<EventPreparationItemSettings> items,
                            std::vector<EventPreparationLightingSettings> lighting = {}) {
  const EventPreparationFieldSettings scene{
      .Background = "existing", .Items = std::move(items), .Lighting = std::move(lighting)};
  return scene.FindErrors(IsExistingPicture);
}

TEST(HolidayScene, ReportsInvalidItems) {
  using Item = EventPreparationItemSettings;
  const Item withoutIdAndTooFarLeft{.Id = "", .Picture = "existing", .Position = {-1, 0}};
  const Item withoutPictureAndTooLow{.Id = "boat", .Picture = "missing", .Position = {0, -1}};
  EXPECT_EQ(FindSceneErrors({withoutIdAndTooFarLeft, withoutPictureAndTooLow}),
            "item_0_id_pos_x,item_1_sprite_pos_y");
}

TEST(HolidayScene, ReportsDuplicateIdsAndSortingIndexes) {
  using Item = EventPreparationItemSettings;
  using Lighting = EventPreparationLightingSettings;
  const Item boat{.Id = "boat", .Picture = "existing", .SortingIndex = 1};
  const Item otherBoat{.Id = "boat", .Picture = "existing", .SortingIndex = 2};
  const Item tableAtSameIndex{.Id = "table", .Picture = "existing", .SortingIndex = 1};
  EXPECT_EQ(FindSceneErrors({boat, otherBoat}), "item_0_same_1_id");
  EXPECT_EQ(FindSceneErrors({boat, tableAtSameIndex}), "item_0_same_1_sort");

  const Lighting night{.Id = "night", .SortingIndex = 5};
  const Lighting otherNight{.Id = "night", .SortingIndex = 6};
  const Lighting duskAtSameIndex{.Id = "dusk", .SortingIndex = 5};
  EXPECT_EQ(FindSceneErrors({boat}, {night, otherNight}), "lighting_0_same_1_id");
  EXPECT_EQ(FindSceneErrors({boat}, {night, duskAtSameIndex}), "lighting_0_same_1_sort");

  const Lighting namedLikeTheBoat{.Id = "boat", .SortingIndex = 7};
  const Lighting atIndexOfTheBoat{.Id = "dawn", .SortingIndex = 1};
  EXPECT_EQ(FindSceneErrors({boat}, {namedLikeTheBoat, atIndexOfTheBoat}),
            "item_0_same_lighting_0_id,item_0_same_lighting_1_sort");
}

TEST(HolidayScene, ReportsMissingParts) {
  const EventPreparationLightingSettings withoutId;
  const EventPreparationItemSettings boat{.Id = "boat", .Picture = "existing", .SortingIndex = 1};
  EXPECT_EQ(FindSceneErrors({boat}, {withoutId}), "lighting_0_id");
  EXPECT_EQ(FindSceneErrors({}, {withoutId}), "items_empty") << "the lighting isn't checked without items";
  EXPECT_EQ(EventPreparationFieldSettings{}.FindErrors(IsExistingPicture), "sprite_center_null,items_empty");
  const EventPreparationFieldTabletSettings withMissingSide{.LeftSide = "existing", .RightSide = "missing"};
  EXPECT_EQ(withMissingSide.FindErrors(IsExistingPicture), "sprite_right_null");
}

TEST(HolidayPanel, ShowsTheProgressOfEachStage) {
  using enum StageState;
  using Stage = EventPreparationLevelData;
  const auto getStages = [](int currentLevel) {
    const bool isEventWon = false, isCurrentStageWon = false;
    return GetDataForLevelsPanel(MakeSamplePlan(), currentLevel, isEventWon, isCurrentStageWon).Stages;
  };
  const Stage completed{Completed, "", 1};
  EXPECT_THAT(getStages(2), ElementsAre(completed, Stage{Current, "0/2", 0}, Stage{Locked, "", 0}));
  EXPECT_THAT(getStages(6), ElementsAre(completed, completed, Stage{Current, "2/4", 0.5f}));
  EXPECT_THAT(getStages(8), testing::Each(completed));
}

TEST(HolidayPanel, CanShowTheFullProgressOrTheFinalWin) {
  using Stage = EventPreparationLevelData;
  const SegmentBalance plan = MakePlanWithStages({2, 2, 4});
  constexpr int SeventhLevel = 6, LastLevel = 7, LastStage = 2;
  const bool isEventWon = true, isCurrentStageWon = true;
  const PanelData wonStage = GetDataForLevelsPanel(plan, SeventhLevel, !isEventWon, isCurrentStageWon);
  EXPECT_EQ(wonStage.Index, LastStage);
  EXPECT_EQ(wonStage.Stages.at(LastStage),
            (Stage{.State = StageState::Current, .Text = "4/4", .Progress = 1}));
  const PanelData wonEvent = GetDataForLevelsPanel(plan, LastLevel, isEventWon, !isCurrentStageWon);
  EXPECT_EQ(wonEvent.Stages.at(LastStage),
            (Stage{.State = StageState::CompletedLast, .Text = "", .Progress = 1}));
}

// Only for players who haven't won the whole event yet.
PlayerProgress MakeProgressAfterWins(int levelsWon) {
  return {.CurrentLevel = levelsWon};
}

TEST(HolidayWidgetProgress, StartsBeforeTheLastWinForTheAnimation) {
  const SegmentBalance plan = MakePlanWithStages({2, 2, 4});
  EXPECT_EQ(GetProgressBeforeLastWin(plan, MakeProgressAfterWins(3)),
            (WidgetProgress{.Won = 0, .Target = 2, .NextTarget = 4}));
  EXPECT_EQ(GetProgressBeforeLastWin(plan, MakeProgressAfterWins(4)),
            (WidgetProgress{.Won = 1, .Target = 2, .NextTarget = 4, .EarnsGift = true}));
  constexpr int LastLevel = 7;
  EXPECT_EQ(GetProgressBeforeLastWin(plan, {.CurrentLevel = LastLevel, .IsWin = true}),
            (WidgetProgress{.Won = 3, .Target = 4, .IsLastStage = true, .EarnsGift = true}));
}

TEST(HolidayWidgetProgress, ContinuesWithTheNextStageUntilTheEventIsWon) {
  const SegmentBalance plan = MakePlanWithStages({2, 2, 4});
  EXPECT_EQ(GetCurrentProgress(plan, MakeProgressAfterWins(4)),
            (WidgetProgress{.Won = 0, .Target = 4, .IsLastStage = true}));
  constexpr int LastLevel = 7;
  EXPECT_EQ(GetCurrentProgress(plan, {.CurrentLevel = LastLevel, .IsWin = true}).Won, 4);
}

// --- stored records

TEST(HolidayRecords, CommonDataKeepsItsStoredFormat) {
  EventsPersistantData common;
  common.IsTutorialPopUpShown = true;
  common.CachedEvents = {{7, events::ChainState::Active}};
  common.Version = "1.3.6";
  const std::string header = "01 02 00 01 00 13 00 00 00 11 00 24 00 00 00 10 00 00 00 ";
  const std::string schema = "02 04 01 C8 02 D2 04 03 C8 04 D0 04 02 01 CD 02 C9 ";
  const std::string classId = "02 ", isTutorialShown = "01 ", isPlayButtonPressed = "00 ";
  const std::string oneActiveEvent = "01 00 07 00 00 00 02 ", version = "05 00 31 2E 33 2E 36";
  EXPECT_EQ(serialization::Serialize(common),
            serialization::Hex(header + schema + classId + isTutorialShown + oneActiveEvent +
                               isPlayButtonPressed + version));
}

TEST(HolidayRecords, ProgressKeepsItsSchemaAndSize) {
  EXPECT_EQ(serialization::ReadSchemaOf(EventPersistantData{}),
            "#3 byte uint uint bool float text text uint uint bool bool int int ulong");
  constexpr std::size_t SchemaSize = 30, ClassIdSize = 1, ValuesSize = 44;
  EXPECT_EQ(serialization::Serialize(EventPersistantData{})->size(),
            serialization::ContainerHeaderSize + SchemaSize + ClassIdSize + ValuesSize);
}

// A schema lists the types of each record's fields. "#4" is the id of a record type.
const std::string SchemaOfPackage = "#4 uint uint uint uint text";

TEST(HolidayRecords, PackagesAndBalanceKeepTheirSchema) {
  const std::string packages = "#5 list<#6> #10 array<#4> list<#4> ulong";
  const std::string packageOfEarlierVersions = "#6 uint uint uint";
  const std::string balance = "#10 array<#11> byte byte", segment = "#11 array<#12> array<text>";
  const std::string level = "#12 text uint array<text> array<text> array<text>";
  EXPECT_EQ(serialization::ReadSchemaOf(events::EventPackagesPersistantData<EventBalance>{}),
            packages + "; " + packageOfEarlierVersions + "; " + balance + "; " + segment + "; " + level +
                "; " + SchemaOfPackage);
}

TEST(HolidayRecords, ConfigurationKeepsItsSchema) {
  const std::string configuration = "#1 #2", event = "#2 #3 array<#4> array<#5> array<byte>";
  const std::string meta = "#3 uint uint uint text uint map<uint,uint>", award = "#5 uint uint";
  const events::MasterConfigEvent emptyEvent{.Meta = events::MasterConfigEventMeta{}};
  EXPECT_EQ(serialization::ReadSchemaOf(events::EventConfigData{.Config = emptyEvent}),
            configuration + "; " + event + "; " + meta + "; " + SchemaOfPackage + "; " + award);
}

}  // namespace
}  // namespace holiday
