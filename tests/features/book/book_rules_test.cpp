#include <gmock/gmock.h>

#include "features/book/rules/balance.h"
#include "features/book/rules/book_layout.h"
#include "features/book/rules/glyph_utils.h"
#include "features/book/rules/page_curl.h"
#include "features/book/rules/pages.h"
#include "features/book/wire/book_saves.h"
#include "tests/serialization/stored_record.h"

namespace book {
namespace {

using base::Vec2;
using events::EventsRewardType;
using serialization::StoredRecord;
using serialization::StoreRecord;
using testing::ElementsAre;
using testing::ElementsAreArray;

// Creates a level for each character of `levelCodes`: 'p' uncovers a piece of the picture, 'c' ends the
// chapter, 'C' does both, and '.' does neither. '?' is like '.', but the level has no id.
SegmentBalance MakeSegment(std::string_view levelCodes, std::vector<EventBalanceReward> rewards = {}) {
  SegmentBalance segment{.Rewards = std::move(rewards)};
  for (const char code : levelCodes) {
    const bool hasId = code != '?';
    const bool uncoversPiece = code == 'p' || code == 'C', isLastOfChapter = code == 'c' || code == 'C';
    segment.Levels.push_back({.LevelId = hasId ? std::to_string(segment.Levels.size()) : "",
                              .IsOpenPiece = uncoversPiece,
                              .IsOpenChapter = isLastOfChapter});
  }
  CalculateUnsavedFields(segment);
  return segment;
}

// A chapter with the smallest valid number of levels. All except the fifth uncover a piece. The last one also
// ends the chapter.
const std::string ValidChapter = "pppp.C";

MATCHER_P2(IsNear, x, y, "") {
  return (arg - Vec2{static_cast<float>(x), static_cast<float>(y)}).Length() < 0.05f;
}

TEST(BookBalance, NumbersItsLevelsByChapterAndStage) {
  const std::string firstChapter = ".p.pppC";
  const SegmentBalance segment = MakeSegment(firstChapter + ValidChapter);
  std::vector<std::uint32_t> stages;
  for (const LevelBalance& level : segment.LevelsByChapter.at(1)) stages.push_back(level.Stage);
  EXPECT_THAT(stages, ElementsAre(1, 1, 2, 2, 3, 4, 5)) << "a 'p' uncovers a piece and ends the stage";

  const LevelBalance& secondChapter = segment.LevelsByChapter.at(2).front();
  EXPECT_EQ(secondChapter.Index, firstChapter.size());
  EXPECT_EQ(secondChapter.Chapter, 2);
  EXPECT_EQ(secondChapter.NumberInChapter, 1u);
  EXPECT_EQ(secondChapter.Stage, 1u);
}

TEST(BookBalance, ReportsAllErrors) {
  const EventBalanceReward coins{.RewardType = EventsRewardType::Coins, .Amount = 1};
  const EventBalanceReward noHints{.RewardType = EventsRewardType::Hints, .Amount = 0};
  const std::string cyrillicC = "\u0421";  // looks like a C
  const std::pair<SegmentBalance, std::string> cases[]{
      {MakeSegment(ValidChapter, {coins}), ""},
      {MakeSegment(""), "levels_null"},
      {MakeSegment("ppppC"), "wrong_levels_number_in_chapter_1"},
      {MakeSegment("pppp.c"), "level_5_openPiece_false,wrong_pieces_number_in_chapter_1"},
      {MakeSegment(ValidChapter + "pppppC"), "wrong_pieces_number_in_chapter_2"},
      {MakeSegment(ValidChapter + ".."), "last_level_open" + cyrillicC + "hapter_false"},
      {MakeSegment("ppp?p.C", {coins, coins}), "rewards_have_duplicate_type,level_3_level_id_null"},
      {MakeSegment(ValidChapter, {coins, noHints}), "reward_1_reward_amount_zero"}};
  for (const auto& [segment, expectedErrors] : cases) EXPECT_EQ(FindErrors(segment), expectedErrors);

  constexpr int ExpectedChapters = 2;
  EXPECT_EQ(FindErrors(MakeSegment(ValidChapter), ExpectedChapters), "wrong_chapters_number");
  EXPECT_EQ(FindErrors(EventBalance{}), "segments_null");
  EXPECT_EQ(FindErrors(EventBalance{.Segments = {MakeSegment(ValidChapter), MakeSegment("pppp.c")}}),
            "segment_1_level_5_openPiece_false,wrong_pieces_number_in_chapter_1");
}

TEST(BookBalance, IdsAndDifficultiesDoNotChangeTheStructure) {
  SegmentBalance changedSegment = MakeSegment("pppp.C");
  changedSegment.Levels[2].LevelId = "other";
  changedSegment.Levels[3].Difficulty = 5;
  EXPECT_EQ(FindStructureDifference(MakeSegment("pppp.C"), changedSegment), "");
  EXPECT_EQ(FindStructureDifference(MakeSegment("ppp.pC"), changedSegment), "wrong_structure");
  EXPECT_EQ(FindStructureDifference(MakeSegment("pppp..C"), changedSegment), "wrong_length");
}

TEST(BookRecords, BalanceKeepsItsStoredFormat) {
  const SegmentBalance segment{.Levels = {{.LevelId = "abc", .Difficulty = 2, .IsOpenPiece = true}},
                               .Rewards = {{.RewardType = EventsRewardType::Hints, .Amount = 3}}};
  const EventBalance balance{.Segments = {segment}};
  const StoredRecord storedBalance = StoreRecord(balance);
  // clang-format off
  EXPECT_THAT(storedBalance.header, ElementsAre(
      1,  10, 0,  1, 0,  19, 0, 0, 0,  29, 0,  48, 0, 0, 0,  22, 0, 0, 0));
  EXPECT_THAT(storedBalance.schema, ElementsAreArray<std::uint8_t>({
      10, 1, 1, 209, 11,
      11, 2, 1, 209, 12, 2, 209, 13,
      12, 4, 1, 208, 2, 205, 3, 200, 4, 200,
      13, 2, 1, 201, 2, 205}));
  EXPECT_THAT(storedBalance.content, ElementsAreArray<std::uint8_t>({
      10,  1, 0,  1, 0,  3, 0, 'a', 'b', 'c',  2, 0, 0, 0,  1,  0,  1, 0,  1,  3, 0, 0, 0}));
  // clang-format on

  const StoredRecord storedSegment = StoreRecord(segment);
  EXPECT_EQ(storedSegment.schema.size(), 24u);
  EXPECT_EQ(storedSegment.content.size(), 21u);
  const StoredRecord storedPackages = StoreRecord(events::EventPackagesPersistantData<EventBalance>{});
  EXPECT_EQ(storedPackages.schema.size(), 64u);
  EXPECT_EQ(storedPackages.content.size(), 17u);
}

TEST(BookRecords, ProgressKeepsItsStoredFormat) {
  EventPersistantData progress;
  progress.State = events::ChainState::Completed;
  progress.CurrentLevelId = "7";
  progress.IsDisappearedFromConfig = progress.IsCompleted = progress.WasSegmentSet = true;
  const StoredRecord stored = StoreRecord(progress);
  // clang-format off
  EXPECT_THAT(stored.schema, ElementsAreArray<std::uint8_t>({
      3, 17, 1, 201, 2, 205, 3, 205, 4, 213, 5, 208, 6, 205, 7, 201, 8, 204, 9, 205, 10, 205,
      11, 200, 12, 200, 13, 200, 14, 200, 15, 200, 16, 200, 17, 200}));
  EXPECT_THAT(stored.content, ElementsAreArray<std::uint8_t>({
      3,  3,  0, 0, 0, 0,  0, 0, 0, 0,  0, 0, 0, 0,  1, 0, '7',  1, 0, 0, 0,  1,  255, 255, 255, 255,
      0, 0, 0, 0,  0, 0, 0, 0,  0, 1, 0, 0, 1, 0, 1}));
  // clang-format on
  constexpr std::size_t SizeWithoutLevelId = 40;
  EXPECT_EQ(StoreRecord(EventPersistantData{}).content.size(), SizeWithoutLevelId);
}

TEST(BookRecords, DataOfAllRoundsKeepsItsStoredFormat) {
  const EventsPersistantData data{{true, {{9, events::ChainState::Completed}}, "1"}};
  const StoredRecord stored = StoreRecord(data);
  // clang-format off
  EXPECT_THAT(stored.schema, ElementsAre(2, 3, 1, 200, 2, 210, 4, 3, 208,  4, 2, 1, 205, 2, 201));
  EXPECT_THAT(stored.content, ElementsAre(2,  1,  1, 0, 9, 0, 0, 0, 3,  1, 0, '1'));
  // clang-format on
}

EventsBookStoryPagesData CreateThreePages(const BookProgress& progress) {
  const std::vector<std::string> pictures{"sheep", "moon", "cat"};
  return GetPagesData(MakeSegment(ValidChapter + ".ppppC" + ValidChapter), pictures, progress);
}

TEST(BookPages, ShowTheCurrentChapter) {
  using enum EventsBookStoryPageState;
  constexpr int ThirdLevelOfSecondChapter = 8;
  const EventsBookStoryPagesData pages = CreateThreePages({.LevelIndex = ThirdLevelOfSecondChapter});
  EXPECT_EQ(pages.Page(0).State, Finished);
  EXPECT_EQ(pages.Page(1).State, InProgress);
  EXPECT_EQ(pages.Page(2).State, Locked);
  EXPECT_EQ(pages.CurrentPage().PictureSprite, "moon");
  EXPECT_EQ(pages.CurrentPage().CurrentLevelIndex, 2);
}

TEST(BookPages, NoneIsInProgressInACompletedBook) {
  constexpr int LastLevel = 17, None = -1;
  const EventsBookStoryPagesData pages = CreateThreePages({.LevelIndex = LastLevel, .IsCompleted = true});
  EXPECT_TRUE(pages.HasFinishedAllPages());
  EXPECT_EQ(pages.GetPageInProgressIndex(), None);
}

TEST(BookPages, NoneIsOpenIfTheCurrentLevelIsInvalid) {
  constexpr int InvalidLevel = 18, None = -2;
  EXPECT_EQ(CreateThreePages({.LevelIndex = InvalidLevel}).CurrentPageIndex, None);
}

TEST(BookPages, DetectWhetherAWinFinishesAStageOrAPage) {
  struct Win {
    int levelIndex;
    bool finishesStage = false, finishesPage = false;
  };
  constexpr int LevelWithPiece = 0, LevelWithoutPiece = 4, LastLevelOfPage = 5;
  for (const auto& [levelIndex, finishesStage, finishesPage] :
       {Win{.levelIndex = LevelWithPiece, .finishesStage = true},
        {.levelIndex = LevelWithoutPiece},
        {.levelIndex = LastLevelOfPage, .finishesPage = true}}) {
    const EventsBookStoryPagesData previous = CreateThreePages({.LevelIndex = levelIndex});
    const EventsBookStoryPagesData current = CreateThreePages({.LevelIndex = levelIndex + 1});
    const PagesChange change{previous, current};
    EXPECT_EQ(change.WasStageFinished(), finishesStage) << levelIndex;
    EXPECT_EQ(change.WasPageFinished(), finishesPage) << levelIndex;
  }
}

TEST(BookPages, FindTheLevelThatUncoversEachPiece) {
  EXPECT_THAT(FindLevelsThatUncoverPieces(MakeSegment(".pp.pp.C").Levels), ElementsAre(2, 3, 5, 6, 8));
}

TEST(BookPages, TheRowShowsFullBlocksOfLevels) {
  struct Case {
    int currentLevel, levelCount;
    int firstVisible;
    bool hasLevelsBefore, hasLevelsAfter;
  };
  const Case cases[]{{3, 12, 0, false, true}, {7, 12, 5, true, true}, {10, 12, 7, true, false},
                     {5, 10, 5, true, false}, {4, 6, 0, false, true}, {2, 3, 0, false, false}};
  constexpr int VisibleCount = 5;
  for (const auto& [currentLevel, levelCount, firstVisible, hasLevelsBefore, hasLevelsAfter] : cases) {
    SCOPED_TRACE(std::to_string(currentLevel) + " of " + std::to_string(levelCount));
    const VisibleLevels visibleLevels = FindVisibleLevels(currentLevel, levelCount, VisibleCount);
    EXPECT_EQ(visibleLevels.First, firstVisible);
    EXPECT_EQ(visibleLevels.HasLevelsBefore, hasLevelsBefore);
    EXPECT_EQ(visibleLevels.HasLevelsAfter, hasLevelsAfter);
  }
}

TEST(BookTexts, ParagraphsAreReversedButNotTheirLines) {
  EXPECT_EQ(InverseTextByParagraphs("a\nb\n\nc\n\nd"), "d\n\nc\n\na\nb");
  EXPECT_EQ(InverseTextByParagraphs("a"), "a\n");
}

// The size of the open book in the tests below. The origin is its centre.
constexpr float BookWidth = 600, BookHeight = 400;

TEST(PageCurls, TheCornerRisesAboveTheSpineWhileThePageTurns) {
  const PageCurl curl({BookWidth, BookHeight});
  constexpr float Bottom = -BookHeight / 2;
  EXPECT_THAT(curl.GetCornerPathPoint(BookWidth / 2), IsNear(BookWidth / 2, Bottom));
  EXPECT_THAT(curl.GetCornerPathPoint(0), IsNear(0, Bottom + BookHeight / 4));
}

TEST(PageCurls, FoldHalfwayBetweenTheCornerAndItsRestingPosition) {
  const PageCurl curl({BookWidth, BookHeight});
  for (const auto& [mode, side] : {std::pair(FlipMode::RightToLeft, 1), {FlipMode::LeftToRight, -1}}) {
    const base::Vec2 liftedCorner{static_cast<float>(side * 200), -100};
    const Fold liftedFold = curl.CalculateFold(liftedCorner, mode);
    EXPECT_THAT(liftedFold.BottomPoint, IsNear(side * 200, -200));
    EXPECT_NEAR(liftedFold.Angle, side * -45, 0.01);
    EXPECT_NEAR(liftedFold.FlapAngle, side * -90, 0.01);

    const Fold foldAtStart = curl.CalculateFold(curl.GetStartCorner(mode), mode);
    EXPECT_THAT(foldAtStart.BottomPoint, IsNear(side * 300, -200));
    const Fold foldAtEnd = curl.CalculateFold(curl.GetEndCorner(mode), mode);
    EXPECT_THAT(foldAtEnd.BottomPoint, IsNear(0, -200));
    EXPECT_NEAR(foldAtEnd.FlapAngle, 0, 0.01);
  }
}

TEST(PageCurls, KeepTheCornerWithinReachOfTheSpine) {
  constexpr float PageWidth = BookWidth / 2, TopOfSpine = BookHeight / 2, BottomOfSpine = -BookHeight / 2;
  const float pageDiagonal = Vec2{PageWidth, BookHeight}.Length();
  const PageCurl curl({BookWidth, BookHeight});

  const Vec2 farAboveTheBook{0, 900};
  const Fold highestFold = curl.CalculateFold(farAboveTheBook, FlipMode::RightToLeft);
  EXPECT_THAT(highestFold.Corner, IsNear(0, BottomOfSpine + PageWidth));
  EXPECT_THAT(highestFold.BottomPoint, IsNear(0, BottomOfSpine));

  const Vec2 farBelowTheBook{0, -450};
  const Fold lowestFold = curl.CalculateFold(farBelowTheBook, FlipMode::RightToLeft);
  EXPECT_THAT(lowestFold.Corner, IsNear(0, TopOfSpine - pageDiagonal));
}

TEST(BookLayout, FitsEveryDevice) {
  using enum BookDevice;
  struct Space {
    float canvasHeight, safeWidth, safeBottom, timerBottom, buttonHeight;
  };
  struct ExpectedLayout {
    float scale, bookY, buttonY;
  };
  struct Case {
    std::string_view screen;
    BookDevice device;
    Space space;
    ExpectedLayout expected;
  };
  const Case cases[]{
      {"tall phone", Phone, {812, 375, -382, 282, 58}, {1, 0.5f, -310}},
      {"phone with a narrow safe area", Phone, {812, 342.3f, -382, 282, 58}, {0.9f, 13.5f, -284}},
      {"short phone", Phone, {660, 375, -330, 230, 52}, {0.9f, -14, -284}},
      {"portrait tablet", TabletPortrait, {1040, 768, -500, 420, 58}, {1, 30, -375}},
      {"landscape tablet", TabletLandscape, {900, 1200, -430, 262.2f, 58}, {1.085f, -49.9f, -391}},
      {"small landscape tablet", TabletLandscape, {700, 1000, -330, 248, 58}, {1, -17, -311}}};
  for (const auto& [screen, device, space, expected] : cases) {
    SCOPED_TRACE(screen);
    const base::Rect safeArea{0, space.safeBottom, space.safeWidth, 0};
    const BookLayout layout = CalculateBookLayout({.Device = device,
                                                   .CanvasHeight = space.canvasHeight,
                                                   .SafeArea = safeArea,
                                                   .TimerBottom = space.timerBottom,
                                                   .BookHeight = 520,
                                                   .PageWidth = 327,
                                                   .ButtonHeight = space.buttonHeight});
    EXPECT_NEAR(layout.Scale, expected.scale, 0.001);
    EXPECT_NEAR(layout.Position.y, expected.bookY, 0.01);
    EXPECT_NEAR(layout.ButtonCentre.y, expected.buttonY, 0.01);
  }
}

}  // namespace
}  // namespace book
