#include <gmock/gmock.h>

#include "features/book/rules/balance.h"
#include "features/book/rules/book_layout.h"
#include "features/book/rules/glyph_utils.h"
#include "features/book/rules/page_curl.h"
#include "features/book/rules/pages.h"
#include "features/book/wire/book_saves.h"
#include "serialization/serializer.h"

namespace book {
namespace {

using base::Vec2;
using events::EventsRewardType;
using testing::ElementsAre;
using testing::ElementsAreArray;

// Creates a level for each character: '.' opens nothing, 'p' opens a piece of the picture, 'C' opens a piece
// and the chapter, 'c' opens only the chapter, and '?' has no id.
SegmentBalance SegmentOf(std::string_view levels, std::vector<EventBalanceReward> rewards = {}) {
  SegmentBalance segment{.Rewards = std::move(rewards)};
  for (const char kind : levels)
    segment.Levels.push_back({kind == '?' ? "" : std::to_string(segment.Levels.size()), 0,
                              kind == 'p' || kind == 'C', kind == 'c' || kind == 'C'});
  CalculateUnsavedFields(segment);
  return segment;
}

MATCHER_P2(IsNear, x, y, "") {
  return (arg - Vec2{static_cast<float>(x), static_cast<float>(y)}).Length() < 0.05f;
}

TEST(BookBalance, NumbersItsLevelsByChapterAndPiece) {
  const SegmentBalance segment = SegmentOf(".p.pppCpppp.C");
  std::vector<std::uint32_t> stages;
  for (const LevelBalance& level : segment.LevelsByChapter.at(1)) stages.push_back(level.Stage);
  EXPECT_THAT(stages, ElementsAre(1, 1, 2, 2, 3, 4, 5));
  const LevelBalance& next = segment.LevelsByChapter.at(2).front();
  EXPECT_EQ(std::tuple(next.Index, next.Chapter, next.NumberInChapter, next.Stage),
            std::tuple(7u, 2, 1u, 1u));
  EXPECT_THAT(CountLevelsPerPiece(SegmentOf(".pp.pp.C").Levels), ElementsAre(2, 3, 5, 6, 8));
}

TEST(BookBalance, ReportsAllErrors) {
  const EventBalanceReward coins{EventsRewardType::Coins, 1};
  const std::pair<SegmentBalance, std::string> cases[]{
      {SegmentOf("pppp.C", {coins}), ""},
      {SegmentOf(""), "levels_null"},
      {SegmentOf("ppppC"), "wrong_levels_number_in_chapter_1"},
      {SegmentOf("pppp.c"), "level_5_openPiece_false,wrong_pieces_number_in_chapter_1"},
      {SegmentOf("pppp.CpppppC"), "wrong_pieces_number_in_chapter_2"},
      {SegmentOf("pppp.C.."), "last_level_open\u0421hapter_false"},
      {SegmentOf("ppp?p.C", {coins, coins}), "rewards_have_duplicate_type,level_3_level_id_null"},
      {SegmentOf("pppp.C", {coins, {EventsRewardType::Hints, 0}}), "reward_1_reward_amount_zero"}};
  for (const auto& [segment, errors] : cases) EXPECT_EQ(FindErrors(segment), errors);

  EXPECT_EQ(FindErrors(SegmentOf("pppp.C"), 2), "wrong_chapters_number");
  EXPECT_EQ(FindErrors(EventBalance{}), "segments_null");
  EXPECT_EQ(FindErrors(EventBalance{{SegmentOf("pppp.C"), SegmentOf("pppp.c")}}),
            "segment_1_level_5_openPiece_false,wrong_pieces_number_in_chapter_1");
}

TEST(BookBalance, IdsAndDifficultiesDoNotChangeTheStructure) {
  SegmentBalance other = SegmentOf("pppp.C");
  other.Levels[2].LevelId = "other";
  other.Levels[3].Difficulty = 5;
  EXPECT_EQ(FindStructureDifference(SegmentOf("pppp.C"), other), "");
  EXPECT_EQ(FindStructureDifference(SegmentOf("ppp.pC"), other), "wrong_structure");
  EXPECT_EQ(FindStructureDifference(SegmentOf("pppp..C"), other), "wrong_length");
}

TEST(BookRecords, BalanceKeepsItsStoredFormat) {
  const EventBalance balance{{{{{"abc", 2, true, false}}, {{EventsRewardType::Hints, 3}}}}};
  // clang-format off
  const base::Bytes bytes{
      1, 10, 0, 1, 0, 19, 0, 0, 0, 29, 0, 48, 0, 0, 0, 22, 0, 0, 0,
      10, 1, 1, 209, 11,  11, 2, 1, 209, 12, 2, 209, 13,  12, 4, 1, 208, 2, 205, 3, 200, 4, 200,  13, 2, 1, 201, 2, 205,
      10,  1, 0,  1, 0,  3, 0, 'a', 'b', 'c', 2, 0, 0, 0, 1, 0,  1, 0,  1, 3, 0, 0, 0};
  // clang-format on
  EXPECT_EQ(serialization::Serialize(balance), bytes);
  EXPECT_EQ(serialization::Serialize(balance.Segments[0])->size(), 44u + 20);
  EXPECT_EQ(serialization::Serialize(events::EventPackagesPersistantData<EventBalance>{})->size(), 84u + 16);
}

TEST(BookRecords, SavedRecordsKeepTheirStoredFormat) {
  EventPersistantData progress;
  EXPECT_EQ(serialization::Serialize(progress)->size(), 56u + 39);
  progress.State = events::ChainState::Completed;
  progress.CurrentLevelId = "7";
  progress.IsDisappearedFromConfig = progress.IsCompleted = progress.WasSegmentSet = true;
  const base::Bytes bytes = *serialization::Serialize(progress);
  // clang-format off
  EXPECT_THAT(std::span(bytes).subspan(19), ElementsAreArray<std::uint8_t>({
      3, 17, 1, 201, 2, 205, 3, 205, 4, 213, 5, 208, 6, 205, 7, 201, 8, 204, 9, 205, 10, 205,
      11, 200, 12, 200, 13, 200, 14, 200, 15, 200, 16, 200, 17, 200,
      3,  3,  0, 0, 0, 0,  0, 0, 0, 0,  0, 0, 0, 0,  1, 0, '7',  1, 0, 0, 0,  1,  255, 255, 255, 255,
      0, 0, 0, 0,  0, 0, 0, 0,  0, 1, 0, 0, 1, 0, 1}));
  const base::Bytes common = *serialization::Serialize(EventsPersistantData{{true, {{9, progress.State}}, "1"}});
  EXPECT_THAT(std::span(common).subspan(19), ElementsAreArray<std::uint8_t>({
      2, 3, 1, 200, 2, 210, 4, 3, 208,  4, 2, 1, 205, 2, 201,  2,  1,  1, 0, 9, 0, 0, 0, 3,  1, 0, '1'}));
  // clang-format on
}

TEST(BookPages, ShowTheCurrentChapterAndDetectWhatAWinChanges) {
  using enum EventsBookStoryPageState;
  const SegmentBalance segment = SegmentOf("pppp.C.ppppCpppp.C");
  const std::vector<std::string> pictures{"a", "b", "c"};
  const auto at = [&](int level, bool isCompleted = false) {
    return GetPagesData(segment, pictures, {level, 0, isCompleted});
  };
  const EventsBookStoryPagesData second = at(8);
  EXPECT_EQ(std::tuple(second.Page(0).State, second.Page(1).State, second.Page(2).State),
            std::tuple(Finished, InProgress, Locked));
  EXPECT_EQ(std::tuple(second.CurrentPage().PictureSprite, second.CurrentPage().CurrentLevelIndex),
            std::tuple("b", 2));
  EXPECT_TRUE(at(17, true).HasFinishedAllPages());
  EXPECT_EQ(at(17, true).GetPageInProgressIndex(), -1);
  EXPECT_EQ(at(18).CurrentPageIndex, -2);

  for (const auto& [won, opensPiece, opensPage] :
       {std::tuple(0, true, false), {4, false, false}, {5, false, true}}) {
    const EventsBookStoryPagesData before = at(won), after = at(won + 1);
    EXPECT_EQ((PagesChange{before, after}.WasStageFinished()), opensPiece) << won;
    EXPECT_EQ((PagesChange{before, after}.WasPageFinished()), opensPage) << won;
  }
}

TEST(BookPages, TheRowShowsFullBlocksOfLevels) {
  for (const auto& [level, count, first, before, after] : {std::tuple(3, 12, 0, false, true),
                                                           {7, 12, 5, true, true},
                                                           {10, 12, 7, true, false},
                                                           {5, 10, 5, true, false},
                                                           {4, 6, 0, false, true},
                                                           {2, 3, 0, false, false}}) {
    const VisibleLevels window = FindVisibleLevels(level, count, 5);
    EXPECT_EQ(std::tuple(window.First, window.HasLevelsBefore, window.HasLevelsAfter),
              std::tuple(first, before, after))
        << level << " of " << count;
  }
}

TEST(BookTexts, ParagraphsAreReversedButNotTheirLines) {
  EXPECT_EQ(InverseTextByParagraphs("a\nb\n\nc\n\nd"), "d\n\nc\n\na\nb");
  EXPECT_EQ(InverseTextByParagraphs("a"), "a\n");
}

TEST(BookCurl, FoldsHalfwayBetweenTheCornerAndItsRestingPosition) {
  const PageCurl curl({600, 400});
  EXPECT_THAT(curl.GetCornerPathPoint(300), IsNear(300, -200));
  EXPECT_THAT(curl.GetCornerPathPoint(0), IsNear(0, -100));
  for (const auto& [mode, side] : {std::pair(FlipMode::RightToLeft, 1), {FlipMode::LeftToRight, -1}}) {
    const Fold dogEar = curl.CalculateFold({static_cast<float>(side * 200), -100}, mode);
    EXPECT_THAT(dogEar.BottomPoint, IsNear(side * 200, -200));
    EXPECT_NEAR(dogEar.Angle, side * -45, 0.01);
    EXPECT_NEAR(dogEar.FlapAngle, side * -90, 0.01);
    EXPECT_THAT(curl.CalculateFold(curl.GetStartCorner(mode), mode).BottomPoint, IsNear(side * 300, -200));
    const Fold landed = curl.CalculateFold(curl.GetEndCorner(mode), mode);
    EXPECT_THAT(landed.BottomPoint, IsNear(0, -200));
    EXPECT_NEAR(landed.FlapAngle, 0, 0.01);
  }
}

TEST(BookCurl, KeepsTheCornerWithinReachOfTheSpine) {
  const PageCurl curl({600, 400});
  const Fold high = curl.CalculateFold({0, 900}, FlipMode::RightToLeft);
  EXPECT_THAT(high.Corner, IsNear(0, 100));
  EXPECT_THAT(high.BottomPoint, IsNear(0, -200));
  EXPECT_THAT(curl.CalculateFold({0, -450}, FlipMode::RightToLeft).Corner, IsNear(0, -300));
}

TEST(BookLayout, FitsEveryDevice) {
  using enum BookDevice;
  struct Case {
    BookDevice device;
    float canvasHeight, safeWidth, safeBottom, timerBottom, buttonHeight;
    float scale, bookY, buttonY;
  };
  for (const Case& each : {Case{Phone, 812, 375, -382, 282, 58, 1, 0.5f, -310},
                           {Phone, 812, 342.3f, -382, 282, 58, 0.9f, 13.5f, -284},
                           {Phone, 660, 375, -330, 230, 52, 0.9f, -14, -284},
                           {TabletPortrait, 1040, 768, -500, 420, 58, 1, 30, -375},
                           {TabletLandscape, 900, 1200, -430, 262.2f, 58, 1.085f, -49.9f, -391},
                           {TabletLandscape, 700, 1000, -330, 248, 58, 1, -17, -311}}) {
    const BookLayout places = CalculateBookLayout({each.device,
                                                   each.canvasHeight,
                                                   {0, each.safeBottom, each.safeWidth, 0},
                                                   each.timerBottom,
                                                   520,
                                                   327,
                                                   each.buttonHeight});
    EXPECT_NEAR(places.Scale, each.scale, 0.001) << each.canvasHeight;
    EXPECT_NEAR(places.Position.y, each.bookY, 0.01) << each.canvasHeight;
    EXPECT_NEAR(places.ButtonY, each.buttonY, 0.01) << each.canvasHeight;
  }
}

}  // namespace
}  // namespace book
