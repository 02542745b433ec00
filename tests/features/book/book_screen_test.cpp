// Tests how the pages of the Story Book turn, and that their text fits.
#include "base/text.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "tests/features/book/book_scenario.h"
#include "tests/support/players.h"
#include "tests/support/swipes.h"

namespace book {
namespace {

class OpenedBook : public testing::Test, public BookScenario {
 protected:
  void OpenBookAtLevel(int levelIndex) {
    StartAndWaitForBanner();
    SkipToLevel(levelIndex);
    OpenBook(1);
  }
  std::string ReadPageNumber() const { return Read("page/pageNumber"); }
  void Swipe(std::string_view path, base::Vec2 distance, double secondsAfterwards = 1.4) {
    test::Swipe(*GetBookWindow().Find("stage/book/" + std::string(path)), distance);
    Wait(secondsAfterwards);
  }
  // Opens the first chapter and scrolls its story. Before the finger is lifted, it also moves to the left.
  void ScrollStoryOfFirstChapter() {
    OpenBookAtLevel(6);
    Swipe("page", {20, 0});
    ASSERT_EQ(ReadPageNumber(), "1/5");
    const base::Rect title = PlaceOf("page/open/story/window/lines/heading");
    const float x = title.x + title.width - 20, y = title.y + 150;
    const auto moveFinger = [this](const char* command, float newX, float newY) {
      Do(base::Format("{0} {1} {2}", command, newX, newY));
      Wait(0.3);
    };
    moveFinger("touch", x, y);
    moveFinger("move", x, y - 20);
    moveFinger("move", x, y - 40);
    moveFinger("move", x - 220, y - 40);
    Do("release");
    Wait(1.4);
  }
  // Opens the book with these settings instead of the game's own.
  void OpenBookWithSettings(const EventsBookStorySettings& settings) {
    const std::string withoutDefaultController =
        R"({"features": {"BookStory": false}, "server": {"events": {"book": {"wins": 0}}}})";
    setup.overlay = withoutDefaultController;
    Launch();
    const base::Subscription subscription =
        core::ProjectContext::AddCallback([&settings](events::EventsController& framework) {
          framework.Add(std::make_unique<EventsBookStoryController>(
              framework, core::ProjectContext::Get<ui::PlaybackController>(), settings));
        });
    ToMenu();
    OpenBook(1);
  }
};

TEST_F(OpenedBook, TurnsPagesByButtons) {
  OpenBookAtLevel(8);
  TakeEvents();
  constexpr double WhilePageIsTurning = 0.4, AfterPageWasTurned = 1.4;
  Tap("next_page", WhilePageIsTurning);
  EXPECT_EQ(Read("turning/open/picture/bar/won"), "2/6") << "levels won in the second chapter";
  const std::string ignoredTap = "tap next_page";
  Do(ignoredTap);
  Wait(1);
  EXPECT_EQ(ReadPageNumber(), "3/5");
  EXPECT_EQ(Read("page/closed"), "Chapter locked");
  Tap("next_page", AfterPageWasTurned);
  Tap("next_page", AfterPageWasTurned);
  EXPECT_FALSE(Sees("next_page"));
  Tap("previous_page", WhilePageIsTurning);
  Back();
  EXPECT_EQ(Screen(), "start");
  EXPECT_THAT(Reported("lo_screen_action", "action"),
              testing::ElementsAre("next", "next", "next", "previous", "back"));
}

TEST_F(OpenedBook, TheMainButtonReturnsToTheCurrentChapter) {
  OpenBookAtLevel(8);
  TakeEvents();
  EXPECT_EQ(ReadPageNumber(), "2/5");
  EXPECT_EQ(Read(MainButton), "Play");
  Tap("next_page", 1.4);
  EXPECT_EQ(Read(MainButton), "Back to my chapter");
  Tap(MainButton, 1.4);
  EXPECT_EQ(ReadPageNumber(), "2/5");
  EXPECT_EQ(Read(MainButton), "Play");

  Tap("previous_page", 1.4);
  EXPECT_EQ(Read("page/open/story"), "One Too Many");
  EXPECT_FALSE(Sees("previous_page"));
  Tap(MainButton, 1.4);
  EXPECT_EQ(ReadPageNumber(), "2/5");
  EXPECT_FALSE(Sees("turning"));
  EXPECT_THAT(Reported("lo_screen_action", "action"),
              testing::ElementsAre("next", "to_current", "previous", "to_current"));
}

TEST_F(OpenedBook, OnlyHorizontalSwipesTurnThePage) {
  OpenBookAtLevel(6);
  Swipe("page", {87, 50});
  EXPECT_EQ(ReadPageNumber(), "2/5") << "too steep";
  Swipe("page", {20, 0});
  EXPECT_EQ(ReadPageNumber(), "1/5");
  Swipe("page", {80, 0});
  EXPECT_EQ(ReadPageNumber(), "1/5") << "there is no previous page";
}

TEST_F(OpenedBook, ScrollsTheStoryWithoutTurningThePage) {
  ScrollStoryOfFirstChapter();
  EXPECT_EQ(ReadPageNumber(), "1/5");
  constexpr float AlmostAtTop = 0.95f;
  EXPECT_LT(GetBookWindow().GetInChildren<EventsBookStoryPageContent>()->GetScrollPosition(), AlmostAtTop);
}

TEST_F(OpenedBook, AStoryKeepsItsScrollPositionWhileThePageTurns) {
  ScrollStoryOfFirstChapter();
  const auto pages = GetBookWindow().GetAllInChildren<EventsBookStoryPageContent>();
  const auto &openPage = *pages.front(), &turningPage = *pages.back();
  const float scrollPosition = openPage.GetScrollPosition();
  Swipe("page/open/story", {-60, 0}, 0.2);
  EXPECT_NEAR(turningPage.GetScrollPosition(), scrollPosition, 0.01);
  EXPECT_EQ(ReadPageNumber(), "2/5");
}

TEST_F(OpenedBook, IsMirroredInArabic) {
  setup.options = "--language ar";
  OpenBookAtLevel(0);
  EXPECT_LT(PlaceOf("next_page").x, 20);
  Swipe("page", {60, 0});
  EXPECT_TRUE(Sees("page/closed"));
}

TEST_F(OpenedBook, OnlyLeadsForwardAfterAFinishedChapter) {
  constexpr int LastLevelOfFourthChapter = 23;
  StartAndWaitForBanner();
  SkipToLevel(LastLevelOfFourthChapter);
  AddWin();
  OpenBook();
  EXPECT_EQ(Read("page/open/story"), "Nine Warm Coats");
  EXPECT_EQ(Read(MainButton), "Next chapter");
  for (const char* hiddenNode : {"previous_page", "piece_5", "chain"})
    EXPECT_FALSE(Sees(hiddenNode)) << hiddenNode;
  Swipe("page", {60, 0});
  EXPECT_EQ(ReadPageNumber(), "4/5");
  Swipe("page", {-60, 0});
  EXPECT_EQ(ReadPageNumber(), "5/5");
  EXPECT_EQ(Read(MainButton), "Play");
  EXPECT_TRUE(Sees("previous_page"));
}

TEST_F(OpenedBook, SwipesCanBeDisabled) {
  OpenBookWithSettings({.IsPageFlipBySwipeEnabled = false});
  Swipe("page", {-60, 0});
  EXPECT_EQ(ReadPageNumber(), "1/5");
}

TEST_F(OpenedBook, TheClickSoundCanBeReplaced) {
  OpenBookWithSettings({.OverrideClickSoundId = "Win"});
  const auto& sounds = core::ProjectContext::Get<ui::PlaybackController>();
  Tap("next_page", 0.1);
  EXPECT_GT(sounds.GetPlayingSounds("Win"), 0);
  EXPECT_EQ(sounds.GetPlayingSounds("EventsBookStoryFlipAnimation"), 1);
  Back(0.05);
  EXPECT_EQ(sounds.GetPlayingSounds("EventsBookStoryFlipAnimation"), 0);
}

TEST_F(OpenedBook, PacksCanReplaceTheMainButton) {
  OpenBookAtLevel(0);
  const ui::Pack& pack = *Book()->Assets().Find(events::EventPackageType::Resources);
  const std::string defaultScreen = pack.NameOf("layouts/screen");
  const std::string replacementButton = pack.NameOf("layouts/main_button");
  const std::string screenWithReplacedButton = base::Format(
      R"(<use layout="{0}"> <node of="#play" active="false"/>
           <EventsBookStoryScreenButtons of="#stage" themedMain="{1}"/> </use>)",
      defaultScreen, replacementButton);
  engine::Node& screen =
      engine::CreateLayoutFromText(Engine(), screenWithReplacedButton, "themed", &GetBookWindow());
  screen.GetInChildren<EventsBookStoryScreenButtons>()->Initialize();
  const auto buttons = screen.GetAllInChildren<EventsBookStoryScreenMainButton>();
  ASSERT_EQ(buttons.size(), 1u) << "the default button must be deleted";
  EXPECT_TRUE(buttons[0]->node().IsSelfActive()) << "only the default button was inactive";
}

TEST_F(OpenedBook, AReleasedPageFallsToTheNearerSide) {
  OpenBookAtLevel(0);
  auto& page = *GetBookWindow().GetInChildren<EventsBookStoryBookAnimation>();
  int flips = 0, finishedAnimations = 0;
  const base::Subscription flipSubscription = page.Flipped.Subscribe([&] { ++flips; });
  const auto countFinishedAnimation = [&] { ++finishedAnimations; };
  const auto dragAndRelease = [&](FlipMode mode, float x) {
    page.DragPageToPoint(mode, {x, -150});
    page.ReleasePageWithAnimation(countFinishedAnimation);
    Wait(0.3);
    EXPECT_FALSE(Sees("turning"));
  };
  constexpr float LeftSide = -50, RightSide = 50;
  dragAndRelease(FlipMode::RightToLeft, RightSide);
  EXPECT_EQ(flips, 0);
  dragAndRelease(FlipMode::RightToLeft, LeftSide);
  EXPECT_EQ(flips, 1);
  dragAndRelease(FlipMode::LeftToRight, LeftSide);
  EXPECT_EQ(flips, 1);
  dragAndRelease(FlipMode::LeftToRight, RightSide);
  EXPECT_EQ(flips, 2);
  EXPECT_EQ(finishedAnimations, 4);

  page.DragPageToPoint(FlipMode::RightToLeft, {RightSide, -150});
  page.ReleasePageWithAnimation(countFinishedAnimation);
  page.ReleasePageWithAnimation(countFinishedAnimation);
  Wait(0.3);
  EXPECT_EQ(finishedAnimations, 5) << "a page that was already released can't be released again";
}

TEST_F(OpenedBook, APortraitTabletCutsOffTheMarginOfTheLeftPage) {
  setup.options = "--device tablet";
  OpenBookAtLevel(6);
  EXPECT_LT(PlaceOf("book/left").x, 0);
  const base::Rect picture = PlaceOf("left/frontispiece"), title = PlaceOf("left/words/bookTitle");
  EXPECT_GT(picture.x, 0);
  EXPECT_GT(title.x, 0);
  EXPECT_LT(picture.Max().y, PlaceOf("previous_page").y);
}

TEST_F(OpenedBook, ALandscapeTabletShowsBothPages) {
  setup.options = "--device tablet";
  OpenBookAtLevel(6);
  Do("rotate");
  Wait(0.5);
  const base::Rect leftPage = PlaceOf("book/left"), rightPage = PlaceOf("book/page");
  const float middleOfLeftMargin = leftPage.x / 2, spine = rightPage.x;
  EXPECT_NEAR(PlaceOf("previous_page").Center().x, middleOfLeftMargin, 1);
  EXPECT_NEAR(PlaceOf(MainButton).Center().x, spine, 1);
  Tap("next_page", 1.4);
  EXPECT_EQ(ReadPageNumber(), "3/5");
}

TEST_F(OpenedBook, UnloadsItsPicturesWhenClosed) {
  OpenBookAtLevel(0);
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const std::string name = Book()->Assets().Find(events::EventPackageType::Resources)->NameOf("chapter-1");
  const auto getPivot = [&]() -> base::Vec2& {
    return Engine().GetAssets().Find<engine::Picture>(name)->pivot;
  };
  constexpr float ChangedPivot = 0, LoadedPivot = 0.5f;
  getPivot().x = ChangedPivot;
  Tap("back", 1);
  EXPECT_EQ(getPivot().x, LoadedPivot);
}

// Runs for each player (with a device and a language) and each of the three stories.
class BookLooks : public OpenedBook, public testing::WithParamInterface<std::tuple<test::Player, int>> {
 public:
  static std::string NameOf(const testing::TestParamInfo<ParamType>& info) {
    const auto& [player, story] = info.param;
    return player.name + std::to_string(story + 1);
  }

 protected:
  void StartWithStory(int story) {
    // Pretend that the server has already offered this story, so that it offers the same one again.
    const core::Json::Object offeredStories{{std::to_string(FirstBook), story}};
    base::WriteFileSafely(Folder() / "servers/events/stories.json", core::Json(offeredStories).ToText());
    StartAndWaitForBanner();
    ASSERT_EQ(Book()->Config().Awards.at(0).AwardId,
              servers::MedalId(servers::MedalKind::Book, FirstBook, story + 1));
  }
  void SaveScreenshotAndCheckTexts(const std::string& screenshotName) {
    SaveScreenshot(_name + "-" + screenshotName);
    for (const engine::Text* text :
         GetBookWindow().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      EXPECT_TRUE(text->Fits()) << screenshotName << ": " << text->node().Path();
  }
  const std::string _name = NameOf({GetParam(), 0});
};

TEST_P(BookLooks, AllTextsFit) {
  const auto& [player, story] = GetParam();
  setup.player = &player;
  StartWithStory(story);
  SaveScreenshot(_name + "-banner");
  constexpr int LevelInThirdChapter = 15;
  SkipToLevel(LevelInThirdChapter);
  Book()->SetCurrentLevel(LevelInThirdChapter, 0.4f);
  Tap("banner_book", 1.5);
  SaveScreenshotAndCheckTexts("tutorial");
  GetTo(BookScreen);
  SaveScreenshotAndCheckTexts("progress");
  Tap("next_page", 0.45);
  SaveScreenshot(_name + "-turning");
  Wait(1);
  SaveScreenshotAndCheckTexts("locked");

  SkipToLevel(LastLevel);
  AddWin();
  Book()->Data().LastAwardedLevelIndex = LastLevel;
  Back();
  WaitForScreen("events_reward_common");
  Wait(1);
  SaveScreenshotAndCheckTexts("reward");
  ToMenu();
  OpenBook(1);
  for (int chapter = 1; chapter <= 5; ++chapter) {
    SaveScreenshotAndCheckTexts("chapter-" + std::to_string(chapter));
    if (chapter < 5) Tap("next_page", 1.3);
  }
}
INSTANTIATE_TEST_SUITE_P(Players, BookLooks,
                         testing::Combine(testing::ValuesIn(test::Players), testing::Range(0, 3)),
                         BookLooks::NameOf);
INSTANTIATE_TEST_SUITE_P(
    OtherLanguages, BookLooks,
    testing::Combine(testing::Values(test::Player{.name = "es", .screen = test::ShortPhone, .language = "es"},
                                     test::Player{
                                         .name = "fr", .screen = test::ShortPhone, .language = "fr"}),
                     testing::Range(0, 3)),
    BookLooks::NameOf);

}  // namespace
}  // namespace book
