// Tests the postcards of a seasonal event: their layout, pages, stamps and level preview.
#include "base/text.h"
#include "engine/draw/image.h"
#include "engine/engine.h"
#include "features/seasons/content/pack_records.h"
#include "features/seasons/screens/postcards/postcard_screen.h"
#include "features/seasons/screens/widgets/detectable_component.h"
#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

// The cards' offset is negative and the paginator's is positive. On the tall phone they are -(136
// + 71.6) = -207.6 and 50 + 107.4 = 157.4. EXPECT_FLOAT_EQ tolerates the rounding of such
// fractions.
TEST(SeasonPostcardPositions, DivideRemainingHeightOnPhones) {
  constexpr float HeaderHeight = 136, ButtonHeight = 50;
  constexpr float RemainingHeight = 179;  // two fifths go above the cards, and three fifths above the button
  const PostcardScreenPositions onTallPhone = PostcardPhoneSizes{}.CalculatePositions({375, 744});
  EXPECT_EQ(onTallPhone.CardSize, 335);
  EXPECT_FLOAT_EQ(onTallPhone.CardsY, -(HeaderHeight + RemainingHeight * 2 / 5));
  EXPECT_FLOAT_EQ(onTallPhone.PaginatorY, ButtonHeight + RemainingHeight * 3 / 5);
  // This screen is 194 lower than the first one, which is more than the 179 that remained there.
  // The remainder must be clamped to zero, or the cards would slide over the header.
  const PostcardScreenPositions onShortPhone = PostcardPhoneSizes{}.CalculatePositions({375, 550});
  EXPECT_EQ(onShortPhone.CardsY, -HeaderHeight) << "no height remains";
  EXPECT_EQ(onShortPhone.PaginatorY, ButtonHeight);
}

// The expected values are plain numbers, so a change to any tablet size has to be repeated here.
TEST(SeasonPostcardPositions, DivideRemainingHeightOnTablets) {
  const PostcardScreenPositions onTablet = PostcardTabletSizes{}.CalculatePositions({768, 1004});
  EXPECT_EQ(onTablet.CardSize, 502);
  EXPECT_EQ(onTablet.TimerY, -68);
  EXPECT_EQ(onTablet.CardsY, -212);
  EXPECT_EQ(onTablet.PaginatorY, 230);
  EXPECT_EQ(onTablet.ButtonY, 120);
}

TEST(SeasonPostcardPositions, UseFirstMatchingSettingOfPack) {
  using enum ui::VardScreenOrientation;
  constexpr bool IsTablet = true, IsPhone = false;
  // Both entries fit a tablet in portrait orientation, so their order decides: the specific entry
  // has to stand before the general one. Swapping them would make the first expectation return
  // 400.
  const PostcardScreenSettings settings{{{.IsTablet = true, .Orientation = Portrait, .PostcardSize = 500},
                                         {.IsTablet = true, .Orientation = Everything, .PostcardSize = 400}}};
  EXPECT_EQ(settings.GetSettings(IsTablet, Portrait)->PostcardSize, 500);
  // An entry for Portrait doesn't match a request for Everything, so the search goes on to the
  // second entry.
  EXPECT_EQ(settings.GetSettings(IsTablet, Everything)->PostcardSize, 400);
  // Without a matching entry the result is empty, and callers have to check it before they use it.
  EXPECT_FALSE(settings.GetSettings(IsPhone, Portrait));
}

class SeasonPostcards : public testing::Test, public test::SeasonScreensScenario {
 protected:
  // The event has to be ready before its banner is tapped, and StartPostcards waits for that.
  void OpenCards() {
    StartPostcards();
    OpenEventScreen();
  }
  void OpenCardsWithPreviews() {
    const bool hasPreviews = true;
    StartPostcards(nullptr, hasPreviews);
    OpenEventScreen();
  }
  // Expects that no level is complete yet. Completing the whole first stage brings up the reward
  // popup, and tapping through it returns to the cards.
  void CompleteFirstCardAndClaimMedal() {
    CompleteLevelsAndReturn(1, GetLastLevelOfStage(1));
    WaitForScreen("event_reward_popup");
    Tap("page_next", 1);
  }
  // Works only from the first card. A failed ASSERT_EQ leaves just this helper, and the calling
  // test continues.
  void ShowSecondCard() {
    Tap("dotsRow");
    ASSERT_EQ(GetShownCard(), 2);
  }
  // Lists file names in the order of the child nodes. A picture counts only at full opacity, so
  // one that is still fading in is left out.
  static std::vector<std::string> ListVisiblePostcards() {
    std::vector<std::string> names;
    for (const auto* image : FindOnScreen<PostcardsViewer>().node().GetAllInChildren<engine::Image>(
             engine::NodeFilter::OnlyActive)) {
      const bool isVisible = image->IsEnabled() && image->Alpha() == 1;
      const std::string& path = image->PictureName();
      // For a path without a slash, rfind returns npos, and npos + 1 wraps to 0, so the whole name
      // is kept.
      if (isVisible && image->node().Name() == "picture") names.push_back(path.substr(path.rfind('/') + 1));
    }
    return names;
  }
  // Slides are counted from 0, but cards from 1 as in the names of the nodes.
  static int GetShownCard() { return FindOnScreen<PostcardsViewer>().SelectedSlideIndex() + 1; }
  static int GetSelectedLevel() { return FindOnScreen<PostcardScreenVc>().CurrentLevel()->LevelNum; }
};

TEST_F(SeasonPostcards, TapOnDotsShowsNextCardBackAndForth) {
  OpenCards();
  // The dots reverse at the last card instead of wrapping around to the first: 1, 2, 3, 2, 1, 2.
  for (const int expectedCard : {2, 3, 2, 1, 2}) {
    Tap("dotsRow");
    EXPECT_EQ(GetShownCard(), expectedCard);
  }
}

TEST_F(SeasonPostcards, SwipeShowsNeighbouringCard) {
  OpenCards();
  ShowSecondCard();
  // The wait lets the cards come to rest before the selected slide is read.
  const auto swipeCards = [this](int distance) {
    Do("drag cards " + std::to_string(distance) + " 0 0.2");
    Wait(0.5);
  };
  const int toNextCard = -30, toPreviousCard = 30;
  swipeCards(toNextCard);
  EXPECT_EQ(GetShownCard(), 3);
  // The swipe beyond the end must change nothing, and the two swipes after it check that the cards
  // still react in both directions.
  swipeCards(toNextCard);
  EXPECT_EQ(GetShownCard(), 3) << "it is the last card";
  swipeCards(toPreviousCard);
  EXPECT_EQ(GetShownCard(), 2);
  swipeCards(toNextCard);
  EXPECT_EQ(GetShownCard(), 3);
}

TEST_F(SeasonPostcards, PlayButtonIsFoundByItsId) {
  OpenCards();
  // Comparing addresses proves that the lookup by id yields the very button on the screen and not
  // another instance.
  EXPECT_EQ(LiveOpsDetectableComponent::GetComponent<PostcardPlayButton>("play_button"),
            &FindOnScreen<PostcardPlayButton>());
}

TEST_F(SeasonPostcards, TutorialReturnsToShownCard) {
  OpenCards();
  ShowSecondCard();
  Tap("info");
  GetTo("event_screen");
  EXPECT_EQ(GetShownCard(), 2);
}

// The button has two roles. On the current card it offers to play, and on another card it only
// leads back, so the last expectation checks that no level was started.
TEST_F(SeasonPostcards, PlayButtonReturnsToCurrentCard) {
  OpenCards();
  EXPECT_EQ(Read("play"), "Play");
  ShowSecondCard();
  EXPECT_EQ(Read("play"), "Back to my postcard");
  Tap("play");
  EXPECT_EQ(GetShownCard(), 1);
  EXPECT_EQ(Screen(), "event_screen");
}

TEST_F(SeasonPostcards, CoverHidesCardsWhileScreenFadesOutAndThenDisappears) {
  StartPostcards();
  // The second round destroys the windows in the middle of the fade. The cover must outlast them,
  // and the same timing must hold: first the cards vanish, then the cover, and then the map can be
  // used again.
  for (const bool isUnloaded : {false, true}) {
    OpenEventScreen();
    Tap("back", 0.05);
    EXPECT_TRUE(Sees("groundCover"));
    EXPECT_TRUE(Sees("cards"));
    if (isUnloaded) Controller().WindowsManager().Unload();  // the game does this at the end of the event
    Wait(0.1);
    EXPECT_TRUE(Sees("groundCover"));
    EXPECT_FALSE(Sees("cards"));
    Wait(0.5);
    EXPECT_FALSE(Sees("groundCover"));
    EXPECT_TRUE(CanTap("banner_season"));
  }
}

TEST_F(SeasonPostcards, ShownCardIsLoadedFirst) {
  OpenCards();
  CompleteLevelsAndReturn(1, GetLastLevelOfStage(2));
  // There is deliberately no wait before this check: at this moment only the second card may be
  // fully visible, and the others follow within 0.4 seconds.
  EXPECT_THAT(ListVisiblePostcards(), testing::ElementsAre("postcard-2"));
  Wait(0.4);
  EXPECT_THAT(ListVisiblePostcards(), testing::ElementsAre("postcard-1", "postcard-2", "postcard-3"));
}

TEST_F(SeasonPostcards, CompletedCardIsAnimatedBeforeItsMedalAppears) {
  OpenCards();
  CompleteLevelsAndReturn(1, GetLastLevelOfStage(1));
  // The animation must still be running after this wait. The popup may then take at most 0.7
  // seconds more after the back key.
  Wait(2.5);
  EXPECT_EQ(GetShownCard(), 1);
  EXPECT_EQ(Read("card_1/counter"), base::Format("{0} of {0} pieces", GetLastLevelOfStage(1)));
  EXPECT_FALSE(CanTap("play"));
  Back(0.1);
  EXPECT_EQ(Screen(), "event_screen") << "the back key is ignored during the animation";
  WaitForScreen("event_reward_popup", 0.7);
}

TEST_F(SeasonPostcards, ClaimedMedalLeadsToNextCard) {
  OpenCards();
  CompleteFirstCardAndClaimMedal();
  EXPECT_EQ(GetShownCard(), 2);
  // Levels are numbered through all stages, so the level after the last one of stage 1 is the
  // first of stage 2.
  EXPECT_EQ(GetSelectedLevel(), GetLastLevelOfStage(1) + 1);
}

TEST_F(SeasonPostcards, PlayButtonTurnsPagesOnceAllCardsAreComplete) {
  OpenCards();
  CompleteFirstCardAndClaimMedal();
  // The first stage is already complete, so this range covers the second and third stages in one
  // go.
  CompleteLevelsAndReturn(GetLastLevelOfStage(1) + 1, GetLastLevelOfStage(3));
  WaitForScreen("event_reward_popup");
  GetTo("event_screen");
  Wait(0.6);
  EXPECT_EQ(GetShownCard(), 3);
  EXPECT_FALSE(Sees("timer"));
  EXPECT_EQ(Read("play"), "Next postcard");
  Tap("play");
  // Unlike the dots, the button wraps around from the last card to the first.
  EXPECT_EQ(GetShownCard(), 1);
}

TEST_F(SeasonPostcards, MedalOnFirstCardIsShownWithoutAnimation) {
  constexpr int Bronze = 1;
  OpenCards();
  LiveOpsEvent& event = *Controller().CurrentEvent();
  const LiveOpsRewardItem_v3 unseenMedal{
      .Id = event.Awards().GetAwards()[0], .Type = LiveOpsRewardType::Medal, .Data = Bronze};
  // The medal is put directly into the unseen rewards and no level is completed. No card has
  // become complete, so there is nothing to animate, and the popup leads back to card 1 instead of
  // card 2.
  event.Progress().NotVisitedRewards = RewardItems{unseenMedal};
  LeaveAndReturn();
  constexpr double MaxSecondsWithoutAnimation = 0.2;
  WaitForScreen("event_reward_popup", MaxSecondsWithoutAnimation);
  Tap("page_next");
  EXPECT_EQ(GetShownCard(), 1);
  EXPECT_TRUE(CanTap("play"));
}

TEST_F(SeasonPostcards, PreviewFollowsSelectedLevel) {
  OpenCardsWithPreviews();
  // Arrow and level differ in width, so their centres are compared.
  const auto getMiddleX = [this](const char* name) { return PlaceOf(name).x + PlaceOf(name).width / 2; };
  EXPECT_TRUE(CanTap("preview_play"));
  Tap("level_3", 0.1);  // an impatient player taps two levels
  Tap("level_4", 0.3);
  EXPECT_TRUE(CanTap("preview_play")) << "the preview is still moving";
  Wait(0.5);
  // The last tap wins: the selected level, the level in the preview and the position of the arrow
  // must all agree on level 4.
  EXPECT_EQ(GetSelectedLevel(), 4);
  EXPECT_EQ(FindOnScreen<LiveOpsLevelPreviewController>().Level()->LevelNum, 4);
  EXPECT_NEAR(getMiddleX("preview/arrow"), getMiddleX("level_4"), 1);
  EXPECT_TRUE(Sees("preview/board"));
}

TEST_F(SeasonPostcards, SecondTapOnLevelClosesItsPreview) {
  OpenCardsWithPreviews();
  // A preview is already open for the selected level. Tapping a different level moves it, and only
  // a tap on the same level closes it.
  Tap("level_4", 1);
  EXPECT_TRUE(CanTap("preview_play"));
  Tap("level_4");
  EXPECT_FALSE(CanTap("preview_play"));
  Tap("level_4");
  EXPECT_TRUE(CanTap("preview_play"));
}

TEST_F(SeasonPostcards, PreviewIsHiddenWhileOtherCardIsShown) {
  OpenCardsWithPreviews();
  Tap("level_4", 1);
  EXPECT_TRUE(CanTap("preview_play"));
  ShowSecondCard();
  EXPECT_FALSE(CanTap("preview_play"));
  // Returning to the current card must also bring back the preview that was open there.
  Tap("play");
  EXPECT_EQ(GetShownCard(), 1) << "the button returns to the current card";
  EXPECT_TRUE(CanTap("preview_play"));
}

TEST_F(SeasonPostcards, PreviewStartsItsLevel) {
  OpenCardsWithPreviews();
  // Discards the events reported so far, so that only those caused by the play button are counted.
  TakeEvents();
  Tap("preview_play");
  GetTo("st_game");
  const std::vector<core::Json> closedPopups = TakeEvents("liveops_popup_close");
  // Has to be an ASSERT, because the next line reads the first element.
  ASSERT_EQ(closedPopups.size(), 1u);
  EXPECT_EQ(closedPopups[0].Get("action").AsText(), "play");
}

}  // namespace
}  // namespace seasons
