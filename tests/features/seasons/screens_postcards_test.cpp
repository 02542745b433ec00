// Tests the postcards of a seasonal event: their layout, pages, stamps and level preview.
#include "base/text.h"
#include "engine/draw/image.h"
#include "engine/engine.h"
#include "features/seasons/screens/postcards/postcard_screen.h"
#include "features/seasons/screens/widgets/detectable_component.h"
#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

TEST(SeasonPostcardPositions, DivideTheRemainingHeight) {
  const PostcardScreenPositions tall = PostcardPhoneSizes{}.CalculatePositions({375, 744});
  EXPECT_EQ(tall.CardSize, 335);
  EXPECT_FLOAT_EQ(tall.CardsY, -207.6f);
  EXPECT_FLOAT_EQ(tall.PaginatorY, 157.4f);
  const PostcardScreenPositions squat = PostcardPhoneSizes{}.CalculatePositions({375, 550});
  EXPECT_EQ(squat.CardsY, -136);
  EXPECT_EQ(squat.PaginatorY, 50);
  const PostcardScreenPositions tablet = PostcardTabletSizes{}.CalculatePositions({768, 1004});
  EXPECT_EQ(tablet.CardSize, 502);
  EXPECT_EQ(tablet.TimerY, -68);
  EXPECT_EQ(tablet.CardsY, -212);
  EXPECT_EQ(tablet.PaginatorY, 230);
  EXPECT_EQ(tablet.ButtonY, 120);
}

TEST(SeasonPostcardPositions, UseTheFirstMatchingSettingOfAPack) {
  using enum ui::VardScreenOrientation;
  const PostcardScreenSettings settings{{{true, Portrait, 500}, {true, Everything, 400}}};
  EXPECT_EQ(settings.GetSettings(true, Portrait)->PostcardSize, 500);
  EXPECT_EQ(settings.GetSettings(true, Everything)->PostcardSize, 400);
  EXPECT_FALSE(settings.GetSettings(false, Portrait));
}

class SeasonPostcards : public testing::Test, public test::SeasonScreensScenario {
 protected:
  void OpenCards(bool hasPreviews = false) {
    StartPostcards(nullptr, hasPreviews);
    OpenEventScreen();
  }
  static int ShownCard() { return FindOnScreen<PostcardsViewer>().SelectedSlideIndex() + 1; }
  static int SelectedLevel() { return FindOnScreen<PostcardScreenVc>().CurrentLevel()->LevelNum; }
};

TEST_F(SeasonPostcards, ButtonDotsAndSwipesChangeTheCard) {
  OpenCards();
  EXPECT_EQ(LiveOpsDetectableComponent::GetComponent<PostcardPlayButton>("play_button"),
            &FindOnScreen<PostcardPlayButton>());
  EXPECT_EQ(Read("play"), "Play");
  for (const int card : {2, 3, 2, 1, 2}) {
    Tap("dotsRow");
    EXPECT_EQ(ShownCard(), card);
  }
  for (const auto& [distance, card] : {std::pair{-30, 3}, {-30, 3}, {30, 2}, {-30, 3}}) {
    Do("drag cards " + std::to_string(distance) + " 0 0.2");
    Wait(0.5);
    EXPECT_EQ(ShownCard(), card);
  }
  Tap("info");
  GetTo("event_screen");
  EXPECT_EQ(Read("play"), "Back to my postcard");
  Tap("play");
  EXPECT_EQ(ShownCard(), 1);
  EXPECT_EQ(Screen(), "event_screen");
}

TEST_F(SeasonPostcards, AreHiddenByACoverThatAlwaysDisappears) {
  StartPostcards();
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

TEST_F(SeasonPostcards, TheShownCardIsLoadedFirst) {
  OpenCards();
  const auto postcardsSeen = [] {
    std::vector<std::string> names;
    for (const auto* image : FindOnScreen<PostcardsViewer>().node().GetAllInChildren<engine::Image>(false))
      if (image->node().Name() == "picture" && image->IsEnabled() && image->Alpha() == 1)
        names.push_back(image->PictureName().substr(image->PictureName().rfind('/') + 1));
    return names;
  };
  CompleteLevelsAndReturn(1, GetLastLevelOfStage(2));
  EXPECT_THAT(postcardsSeen(), testing::ElementsAre("postcard-2"));
  Wait(0.4);
  EXPECT_THAT(postcardsSeen(), testing::ElementsAre("postcard-1", "postcard-2", "postcard-3"));
}

TEST_F(SeasonPostcards, ACompletedCardIsAnimatedBeforeItsMedalAppears) {
  OpenCards();
  CompleteLevelsAndReturn(1, GetLastLevelOfStage(1));
  Wait(2.5);
  EXPECT_EQ(ShownCard(), 1);
  EXPECT_EQ(Read("card_1/counter"), base::Format("{0} of {0} pieces", GetLastLevelOfStage(1)));
  EXPECT_FALSE(CanTap("play"));
  Back(0.1);
  EXPECT_EQ(Screen(), "event_screen");
  WaitForScreen("event_reward_popup", 0.7);
  Tap("page_next", 1);
  EXPECT_EQ(ShownCard(), 2);
  EXPECT_EQ(SelectedLevel(), GetLastLevelOfStage(1) + 1);

  CompleteLevelsAndReturn(GetLastLevelOfStage(1) + 1, GetLastLevelOfStage(3));
  WaitForScreen("event_reward_popup");
  GetTo("event_screen");
  Wait(0.6);
  EXPECT_EQ(ShownCard(), 3);
  EXPECT_FALSE(Sees("timer"));
  EXPECT_EQ(Read("play"), "Next postcard");
  Tap("play");
  EXPECT_EQ(ShownCard(), 1);
}

TEST_F(SeasonPostcards, AMedalOnTheFirstCardIsShownWithoutAnimation) {
  OpenCards();
  Controller().CurrentEvent()->Progress().NotVisitedRewards = {
      {Controller().CurrentEvent()->Awards().GetAwards()[0], LiveOpsRewardType::Medal, 1}};
  CompleteLevelsAndReturn(1, 0);
  WaitForScreen("event_reward_popup", 0.2);
  Tap("page_next");
  EXPECT_EQ(ShownCard(), 1);
  EXPECT_TRUE(CanTap("play"));
}

TEST_F(SeasonPostcards, ThePreviewFollowsTheSelectedStampAndPlaysIt) {
  OpenCards(true);
  const auto middleOf = [this](const char* name) { return PlaceOf(name).x + PlaceOf(name).width / 2; };
  EXPECT_TRUE(CanTap("preview_play"));
  Tap("level_3", 0.1);  // an impatient player taps two levels
  Tap("level_4", 0.3);
  EXPECT_TRUE(CanTap("preview_play")) << "as soon as it is seen";
  Wait(0.5);
  EXPECT_EQ(SelectedLevel(), 4);
  EXPECT_EQ(FindOnScreen<LiveOpsLevelPreviewController>().Level()->LevelNum, 4);
  EXPECT_NEAR(middleOf("preview/arrow"), middleOf("level_4"), 1);
  EXPECT_TRUE(Sees("preview/board"));
  for (const auto& [tapped, isShown] :
       {std::pair{"level_4", false}, {"level_4", true}, {"dotsRow", false}, {"play", true}}) {
    Tap(tapped);
    EXPECT_EQ(CanTap("preview_play"), isShown) << tapped;
  }
  TakeEvents();
  Tap("preview_play");
  GetTo("st_game");
  const std::vector<core::Json> closed = TakeEvents("liveops_popup_close");
  ASSERT_EQ(closed.size(), 1u);
  EXPECT_EQ(closed[0].Get("action").AsText(), "play");
}

}  // namespace
}  // namespace seasons
