// Tests the animations of the holiday event: its scene, the panel with the levels, and the widget.

#include <numeric>

#include "core/services/project_context.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/engine.h"
#include "features/events/screens/events_ui.h"
#include "features/events/screens/themed_states_button.h"
#include "features/holiday/screens/reveal.h"
#include "features/holiday/screens/win_widget.h"
#include "tests/features/holiday/holiday_scenario.h"
#include "tests/support/players.h"
#include "ui/lists/recycling_list.h"
#include "ui/sound/playback_controller.h"

namespace holiday {
namespace {

using testing::ElementsAre;

// Fixture for tests that play the holiday event through its screens. A test starts the game,
// records wins, sets how many of them the player has already seen, opens the event and then
// inspects nodes by name while the animations run. The index of the last awarded level is the
// shared state that decides what is animated: wins after it are revealed one by one, and earlier
// ones are simply shown.
class HolidayScreen : public HolidayScenario {
 protected:
  // `total` is the number of wins. The player hasn't yet seen how the latest `unseen` wins have changed the
  // scene.
  struct Wins {
    // `unseen` counts from the latest win backwards and must not exceed `total`.
    int total, unseen;
  };
  // Adds these wins, opens the event and waits until the new items start to appear.
  void StartRevealingItems(Wins wins) {
    // Set before the tap, so that the flag already holds when the screen opens.
    Holiday()->Controller().CommonData().IsTutorialPopUpShown = true;
    AddWins(wins.total);
    // Levels are indexed from 0. With 4 wins and 2 unseen this gives 1, so levels 2 and 3 are left
    // to reveal. With 2 wins and 2 unseen it gives -1, which means that nothing has been seen.
    Holiday()->SetLastAwardedLevel(wins.total - wins.unseen - 1);
    Tap("banner_holiday", 0);
    // The index moves to the newest win when the reveal starts, not when it ends. A test that
    // leaves the screen midway relies on this.
    WaitUntil("the items appear", [=] { return Holiday()->LastAwardedLevelIndex() == wins.total - 1; });
  }
  // Returns the red value that a white pixel of the picture `name` has under the current lighting.
  float GetRed(const std::string& name) const {
    // A picture without a material counts as unlit. White has a red value of 1, so the
    // interpolation below then returns 1.
    const auto& material = GetNode(name).Get<engine::Image>()->GetMaterial();
    const base::Colour tint = material ? material->GetColour("_Color1") : base::Colour::White();
    // The alpha is the strength of the tint: 0 leaves the pixel white and 1 gives the full tint.
    // For example, a red of 0.4 at an alpha of 0.5 gives 0.7.
    return base::Lerp(1.0f, tint.r, tint.a);
  }
  // Unlike GetRed, this needs a picture that has a material.
  float GetOverlayStrength(const std::string& name) const {
    return GetNode(name).Get<engine::Image>()->GetMaterial()->GetColour("_Color2").a;
  }
  // Opens the screen and stops before its pictures are loaded.
  void OpenWithoutPictures() {
    constexpr int MaxFrames = 60;
    Holiday()->OpenEventScreen("banner");
    // Advances single frames and stops at the first one in which the event is open, because a
    // longer wait could let the pictures finish loading. The limit keeps the loop from running
    // forever if the event doesn't open.
    for (int frame = 0; !Holiday()->Controller().OpenedEventId() && frame < MaxFrames; ++frame)
      Engine().Frame();
    // Proves the precondition of the calling tests. ASSERT macros need a function that returns
    // void, so this helper can't return a value.
    ASSERT_FALSE(GetNode("field/centre").Get<engine::Image>()->GetPicture());
  }

  float GetCentreX(const std::string& name) const { return PlaceOf(name).Center().x; }
};

// Follows one gift from its stage to the centre of the field and on to the item it brings. The
// waits add up: the trail is checked 0.85 + 1.4 = 2.25 seconds after the flying gift has appeared.
TEST_F(HolidayScreen, MovesTheGiftToTheCentreAndThenToTheNewItemInAMirroredLayout) {
  constexpr double SecondsUntilGiftIsInCentre = 0.85, SecondsUntilTrailReachesItem = 1.4;
  // Arabic is written from right to left, which mirrors the layout. The option has to be set
  // before the game starts.
  setup.options = "--language ar";
  StartAndWaitForHoliday();
  UseFirstLevelPlan();
  // In this plan the first two wins belong to earlier stages and stage 3 needs two. Both unseen
  // wins are therefore in stage 3 and complete it, which releases its gift.
  StartRevealingItems({.total = 4, .unseen = 2});
  WaitFor("flight/gift");
  EXPECT_FALSE(Sees("stage_3/gift")) << "the gift has left its stage";
  // The id of the sound contains the id of the event, so it can't be a constant.
  const std::string soundId = "um_ev_preparation_animation_" + std::to_string(Holiday()->EventId());
  EXPECT_EQ(core::ProjectContext::Get<ui::PlaybackController>().GetPlayingSounds(soundId), 1);

  Wait(SecondsUntilGiftIsInCentre);
  const base::Rect gift = PlaceOf("flight/gift");
  EXPECT_NEAR(gift.Center().y, PlaceOf("field").Center().y, 25);
  EXPECT_GT(gift.width, 60) << "the gift has grown";

  Wait(SecondsUntilTrailReachesItem);
  const auto* newItem = GetNode("items/garland").Get<EventPreparationItem>();
  // The horizontal position is compared because that is what mirroring changes: a target computed
  // for the wrong side would show up here.
  EXPECT_NEAR(GetNode("particles").Find("trail")->WorldPosition().x, newItem->WorldCentre().x, 0.1);
}

// After the fourth win stage 3 is complete, so the list has moved on to stage 4 and centred it.
// The finished stage lies to its right, where a layout from left to right would have it on the
// left.
TEST_F(HolidayScreen, MirrorsOnlyTheStagesInArabic) {
  setup.options = "--language ar";
  StartAndWaitForHoliday();
  UseFirstLevelPlan();
  StartRevealingItems({.total = 4, .unseen = 2});
  WaitUntilAnimationEnds();
  EXPECT_NEAR(GetCentreX("stage_4"), GetCentreX("field"), 0.5);
  EXPECT_GT(GetCentreX("stage_3"), GetCentreX("stage_4")) << "the stages are mirrored";
  EXPECT_GT(GetCentreX("items/garland"), GetCentreX("field")) << "the scene isn't mirrored";
}

// Samples the lighting throughout the animation instead of only at its end, so a brief flash of
// brighter light also fails the test.
TEST_F(HolidayScreen, DarkensTheSceneStageByStage) {
  StartAndWaitForHoliday();
  UseFirstLevelPlan();
  // The new items are the sunset, the band, the lit garland and the dusk, among others.
  StartRevealingItems({.total = 20, .unseen = 10});
  constexpr double DuskRed = 0xAE / 255.0;
  constexpr float GoldenLightStrength = 0x66 / 255.0f;  // before the sunset
  float previousRed = 1;
  // Each call compares the scene with the previous sample and then replaces that sample, so the
  // red value may stay or fall but not rise. The small tolerance absorbs rounding.
  const auto expectSceneToDarken = [&] {
    const float red = GetRed("field/centre");
    EXPECT_LE(red, previousRed + 0.001f);
    // Compared exactly, because an item in the scene has to get the same tint as the background in
    // every frame.
    EXPECT_EQ(GetRed("items/posts-left"), red);
    // While the golden light gives way to the sunset, their strengths must not add up to more than
    // the initial 0.4.
    EXPECT_LE(GetOverlayStrength("field/centre"), GoldenLightStrength + 0.01f);
    previousRed = red;
  };
  // This condition has a side effect: whenever WaitUntil evaluates it, it also checks the
  // lighting. The wait ends when the lit lanterns are visible and the next stage shows its empty
  // counter.
  const auto checkSceneUntilDusk = [&] {
    expectSceneToDarken();
    const std::string stageAfterDusk = "stage_11";
    return IsItemShown("tree-lanterns-lit") && Read(stageAfterDusk) == "0/3";
  };
  WaitUntil("dusk", checkSceneUntilDusk, 40);
  // The last sample was taken in the same evaluation that ended the wait, so it holds the final
  // light: 0xAE / 255 is about 0.682.
  EXPECT_NEAR(previousRed, DuskRed, 0.001);
  EXPECT_EQ(GetRed("items/band"), 1) << "the lighting doesn't tint what is in front of it";
  EXPECT_FALSE(IsItemShown("garland")) << "the lit one has replaced it";
  EXPECT_LT(GetNode("items/guests").SiblingIndex(), GetNode("items/table").SiblingIndex())
      << "the guests are behind the table";
}

TEST_F(HolidayScreen, TurnsNightIntoDuskAndThenHidesFinalItemsWithoutAnimation) {
  StartAndWaitForHoliday();
  // The items that these levels hide are visible from the start: the night, the dusk and the boat.
  ReplaceLevels({{.LevelId = "1", .HideItemIds = {"night"}},
                 {.LevelId = "2", .FinalHideItemIds = {"dusk", "boat"}},
                 {.LevelId = "3", .ShowItemIds = {"fish"}}});
  // Nothing has been seen yet, so both wins are animated. The third level stays open.
  StartRevealingItems({.total = 2, .unseen = 2});
  constexpr double NightRed = 0x58 / 255.0, DuskRed = 0xAE / 255.0, SecondsUntilDusk = 4.3;
  // The expected red is that of the night alone, about 0.345. If the two effects were multiplied,
  // it would be about 0.235.
  EXPECT_NEAR(GetRed("field/centre"), NightRed, 0.001) << "the night replaces the dusk while both are active";
  Wait(SecondsUntilDusk);
  EXPECT_NEAR(GetRed("field/centre"), DuskRed, 0.001) << "the first level has hidden the night";
  // The boat is one of the final items of the second level, so it must outlast the change from
  // night to dusk.
  EXPECT_TRUE(IsItemShown("boat"));
  WaitUntilAnimationEnds();
  // A picture that no lighting affects has no material at all, so a null material proves that the
  // dusk is gone too.
  const bool isTinted = GetNode("field/centre").Get<engine::Image>()->GetMaterial() != nullptr;
  EXPECT_FALSE(isTinted) << "the second level has hidden the dusk";
  EXPECT_FALSE(IsItemShown("boat"));
}

// Covers two interruptions of a reveal: a popup on top, which must not stop it, and leaving the
// screen, which must not lose the remaining items.
TEST_F(HolidayScreen, RevealsItemsUnderAPopupAndShowsTheRestImmediatelyAfterLeaving) {
  StartAndWaitForHoliday();
  StartRevealingItems({.total = 2, .unseen = 2});
  Wait(1);
  constexpr int LastTutorialPage = 2;
  Holiday()->Ui().OpenTutorialPopup(LastTutorialPage);
  Wait(0.6);
  Tap("page_next");  // closes the last page
  // Closing the popup must not make the screen usable early, because the reveal below it is still
  // running.
  EXPECT_FALSE(GetNode("safe/play").Get<engine::Control>()->IsInteractable())
      << "the screen is still animated";
  // This is the moment between the two wins: the flowers of the first have appeared and the table
  // of the second hasn't.
  WaitUntil("the end of the first stage", [this] { return Read("stage_2") == "1/1"; });
  EXPECT_TRUE(IsItemShown("flowers"));
  EXPECT_FALSE(IsItemShown("table"));

  Back();
  EXPECT_EQ(Screen(), "start");
  Tap("banner_holiday");
  // Both wins were already marked as seen when the reveal began, so the reopened screen shows the
  // table without an animation.
  EXPECT_TRUE(IsItemShown("table"));
}

// The list recycles the stages that leave the view, so a stage that returns has to have its
// counter, ring and gift filled in again.
TEST_F(HolidayScreen, KeepsTheProgressRingOfAScrolledStage) {
  StartAndWaitForHoliday();
  UseFirstLevelPlan();
  // Two wins go to earlier stages and one to stage 3, which needs two. This gives the counter 1/2
  // and the ring fraction 0.5 below.
  AddWins(3);
  OpenScreen();
  const auto dragStages = [this](const std::string& distanceToTheRight) {
    for (int drag = 0; drag < 3; ++drag) Do("drag stages " + distanceToTheRight + " 0 1");
    Wait(2);
  };
  dragStages("-160");
  // Makes sure that the stage has really left the view. Otherwise the checks after scrolling back
  // would prove nothing.
  EXPECT_FALSE(Sees("stage_3"));
  dragStages("160");
  EXPECT_EQ(Read("stage_3"), "1/2");
  const float ringFraction = GetNode("stage_3").FindDeep("bar")->Get<engine::Image>()->FillAmount();
  EXPECT_FLOAT_EQ(ringFraction, 0.5f);
  EXPECT_TRUE(Sees("stage_3/gift"));
}

TEST_F(HolidayScreen, ShowsTwoStagesOnEachSideOfTheCurrentOne) {
  StartAndWaitForHoliday();
  OpenScreen();
  EXPECT_EQ(GetNode("safe/panel").Get<EventPreparationLevelsPanel>()->GetItemsShiftToCenter(), 2);
}

// Replaces the real scene with a minimal one, so that the size and tint of each item can be
// calculated by hand.
class HolidayItems : public HolidayScreen {
 protected:
  // Replaces the scene with three items, which have the sorting indexes 1, 3 and 5. A lighting effect tints
  // all items with a lower index than its own. The effect "aboveGround" has the index 2, so it tints one
  // item. The effect "aboveLandscape" has the index 4, so it tints two.
  EventPreparationItemsContainer& ShowThreeItems(ItemIds lighting = {}) {
    StartAndWaitForHoliday();
    OpenScreen();
    // This is a copy, so the changes below reach only the container that is configured with it.
    EventPreparationFieldSettings scene = Holiday()->Packs().GetResourcesData()->FieldSettings;
    const auto makeItem = [&](const char* id, int sortingIndex, SizeType size) {
      // All three items share one picture, since the tests look only at their size and tint.
      return EventPreparationItemSettings{
          .Id = id, .Picture = scene.Items.front().Picture, .SortingIndex = sortingIndex, .Size = size};
    };
    scene.Items = {makeItem("ground", 1, SizeType::FullField),
                   makeItem("landscape", 3, SizeType::FullFieldLandscape),
                   makeItem("screen", 5, SizeType::FullScreen)};
    scene.Lighting = {{.Id = "aboveGround", .SortingIndex = 2, .Color = {RedAboveGround, 1, 1, 1}},
                      {.Id = "aboveLandscape", .SortingIndex = 4, .Color = {RedAboveLandscape, 1, 1, 1}}};
    // "unknown" matches no item and no lighting effect, so every test of this fixture also checks
    // that such an id is tolerated. Both effects are configured, but only those passed in
    // `lighting` are active.
    ItemIds shownIds{"ground", "landscape", "screen", "unknown"};
    shownIds.insert(shownIds.end(), lighting.begin(), lighting.end());
    auto& items = *GetNode("items").Get<EventPreparationItemsContainer>();
    items.Configure(scene, shownIds);
    return items;
  }
  // The order is that of the sorting indexes: ground, landscape, screen. The matchers in the tests
  // depend on it.
  std::array<float, 3> GetRedOfItems() const {
    return {GetRed("items/ground"), GetRed("items/landscape"), GetRed("items/screen")};
  }

  static constexpr float RedAboveGround = 0.8f, RedAboveLandscape = 0.4f, RedWithoutLighting = 1;
};

// Each item is compared with an existing node that has the extent it should fill.
TEST_F(HolidayItems, CanFillTheFieldTheLandscapeOrTheScreen) {
  ShowThreeItems();
  EXPECT_EQ(GetNode("items/ground").Size(), GetNode("field/centre").Size());
  EXPECT_EQ(GetNode("items/landscape").Size(), GetNode("items").Size());
  EXPECT_EQ(GetNode("items/screen").Size(), GetNode("field").Size());
}

// When several active effects lie above an item, the highest one replaces the others. With both
// active, the ground therefore has a red of 0.4, not 0.8 * 0.4 = 0.32.
TEST_F(HolidayItems, AreTintedByTheActiveLightingAboveThem) {
  EventPreparationItemsContainer& items = ShowThreeItems({"aboveGround"});
  const auto isNear = [](float red) { return testing::FloatNear(red, 0.02f); };
  constexpr double SecondsUntilHalfway = 1 + 1 / 3.0;  // because of the easing curve
  // The result is empty for an id that isn't a lighting effect.
  EXPECT_FALSE(items.GetShowLightingTween({"ground"})) << "this is an item, not a lighting effect";

  // The ground fades between the two lighting effects. The landscape fades between one of them and none.
  const float groundHalfway = std::midpoint(RedAboveGround, RedAboveLandscape);
  // Halfway, the ground is at (0.8 + 0.4) / 2 = 0.6 and the landscape at (1 + 0.4) / 2 = 0.7. The
  // screen lies above both effects and stays at exactly 1.
  const float landscapeHalfway = std::midpoint(RedWithoutLighting, RedAboveLandscape);
  const auto isHalfwayBetweenLightings =
      ElementsAre(isNear(groundHalfway), isNear(landscapeHalfway), RedWithoutLighting);
  // The returned tween isn't needed, because the fade runs without further calls.
  items.GetShowLightingTween({"aboveLandscape"});
  Wait(SecondsUntilHalfway);
  EXPECT_THAT(GetRedOfItems(), isHalfwayBetweenLightings);
  // Lets the fade finish before the opposite one starts. Hiding passes through the same halfway
  // values, so one matcher serves both directions.
  Wait(1);
  items.GetHideLightingTween({"aboveLandscape"});
  Wait(SecondsUntilHalfway);
  EXPECT_THAT(GetRedOfItems(), isHalfwayBetweenLightings);
  Wait(1);
  // With the upper effect gone, the ground returns to 0.8 from the effect that has been active all
  // along.
  EXPECT_THAT(GetRedOfItems(), ElementsAre(isNear(RedAboveGround), RedWithoutLighting, RedWithoutLighting));
}

// Opens the event directly, because StartRevealingItems would mark the tutorial as shown and so
// bypass the empty list of pages.
TEST_F(HolidayScreen, WorksWithoutATutorialAndAGift) {
  StartAndWaitForHoliday();
  const auto removeTutorial = [] {
    const EventPreparationData* resources = Holiday()->Packs().GetResourcesData();
    // The getter gives only const access, so the cast is needed to empty the loaded list in place.
    // This has to happen before the screen opens.
    const_cast<EventPreparationData*>(resources)->TutorialPages.clear();
  };
  const auto removeStagesWithTheirGifts = [this] { GetNode("stages").Get<ui::RecyclingList>()->Release(); };
  removeTutorial();
  AddWins(1);
  Tap("banner_holiday", 0.15);
  // The stages exist only once the screen is open, and they have to go while the reveal is still
  // running, so that it finds no gift to move.
  removeStagesWithTheirGifts();
  WaitUntilAnimationEnds();
  EXPECT_TRUE(IsItemShown("bunting"));
  EXPECT_EQ(Holiday()->LastAwardedLevelIndex(), 0);
  EXPECT_EQ(Holiday()->Controller().OpenedEventId(), Holiday()->EventId());
  Tap("back");
  EXPECT_FALSE(Holiday()->Controller().OpenedEventId());
}

// Trails are designed for a camera size of 5. A camera of size 10 doubles their scale and halves
// the particles per distance, so that the trail looks the same.
TEST_F(HolidayScreen, ScalesTrailsToTheCamera) {
  StartAndWaitForHoliday();
  OpenScreen();
  auto& particles = *GetNode("particles").Get<EventPreparationParticleSystemsContainer>();
  constexpr float DesignedCameraSize = 5, DesignedParticlesPerDistance = 0.14f, Scale = 2;
  constexpr std::size_t ReusedTrails = 2;
  particles.Init(Scale * DesignedCameraSize);
  // Creates two trails, which the larger request below has to reuse, adding only the third.
  particles.GetTrailsParticleSystems(ReusedTrails);
  std::vector<float> particlesPerDistance;
  for (const auto* trail : particles.GetTrailsParticleSystems(ReusedTrails + 1)) {
    EXPECT_EQ(trail->node().Scale().x, Scale);
    particlesPerDistance.push_back(
        trail->node().Find("tail")->Get<engine::Particles>()->settings.perDistance);
  }
  // The first trail gets 0.14 / 2 = 0.07 and the others 0.07 / 2 = 0.035. If reuse applied the
  // factors again, the first two would drop to 0.035 and 0.0175.
  constexpr float FirstTrail = DesignedParticlesPerDistance / Scale, OtherTrails = FirstTrail / Scale;
  EXPECT_THAT(particlesPerDistance, ElementsAre(FirstTrail, OtherTrails, OtherTrails))
      << "all trails except the first are thinner, and reusing a trail doesn't change it";
}

TEST_F(HolidayScreen, CanBeLeftWhileItsPicturesAreLoading) {
  StartAndWaitForHoliday();
  AddWins(2);
  OpenWithoutPictures();
  Holiday()->Framework().Ui().OpenStartScreen();
  // Gives the pending pictures time to arrive after the screen has gone. Their arrival must
  // neither start the reveal nor block the start screen.
  Wait(2);
  EXPECT_EQ(Screen(), "start");
  EXPECT_TRUE(CanTap("start"));
  EXPECT_EQ(Holiday()->LastAwardedLevelIndex(), -1) << "no item was revealed";
}

// Here the event itself ends under the open screen, and the game has to return to the start screen
// without being told to.
TEST_F(HolidayScreen, TheEventCanEndWhileItsPicturesAreLoading) {
  StartAndWaitForHoliday();
  AddWins(2);
  OpenWithoutPictures();
  Holiday()->FinishEvent();
  Wait(2);
  EXPECT_EQ(Screen(), "start");
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(HolidayScreen, ColoursAButtonUpToTheFirstMissingColour) {
  StartAndWaitForHoliday();
  // The elements are processed in order. "before" and "after" use the same valid key, so only the
  // unknown key between them can explain why the second stays white. "before" also shows that a
  // missing colour doesn't reset one already applied.
  engine::Node& button = engine::CreateLayoutFromText(Engine(), R"(
      <node name="button">
        <CommonEventsThemedStatesButton stopsAtGap="true"> <look state="normal">
          <element graphic="#before" key="BannerTop"/> <element graphic="#before" key="Unknown"/>
          <element graphic="#after" key="BannerTop"/>
        </look> </CommonEventsThemedStatesButton>
        <node name="before"> <Image/> </node> <node name="after"> <Image/> </node>
      </node>)",
                                                      "button", &GetNode("start"));
  // The colours come from the event, so the button has none of them until it is bound.
  events::BindToEvent(button, *Holiday());
  EXPECT_NE(button.Find("before")->Get<engine::Image>()->GetColour(), base::Colour::White());
  EXPECT_EQ(button.Find("after")->Get<engine::Image>()->GetColour(), base::Colour::White());
}

TEST_F(HolidayScreen, UnloadsItsPicturesWhenClosed) {
  StartAndWaitForHoliday();
  // Both ways out of the screen have to release the pictures, and reopening it has to load them
  // again.
  for (const char* button : {"back", "safe/play"}) {
    OpenScreen();
    // The reference doesn't keep the texture alive. It turns false when the texture is destroyed,
    // which is what the last check of the loop observes.
    const base::Ref background(&GetNode("field/centre").Get<engine::Image>()->GetPicture()->GetTexture());
    ASSERT_TRUE(background);
    Tap(button, 2);
    EXPECT_FALSE(background) << button;
  }
}

TEST_F(HolidayScreen, TheSceneFillsTheScreenOnEveryDevice) {
  for (std::size_t index = 0; index < test::Players.size(); ++index) {
    // The device has to be chosen before the game starts, so each round starts the game anew and
    // ends it with Kill.
    setup.player = &test::Players[index];
    SCOPED_TRACE(setup.player->name);
    StartAndWaitForHoliday();
    // All devices use the same saved game, so the scene only has to be completed on the first one.
    const bool isSceneComplete = Holiday()->IsWin();
    if (!isSceneComplete) {
      const int levelCount = Holiday()->SegmentBalance()->LevelsCount();
      AddWins(levelCount);
      // Marks every win as seen, so that the complete scene appears without a long reveal.
      Holiday()->SetLastAwardedLevel(levelCount - 1);
    }
    OpenScreen();
    const base::Rect field = PlaceOf("field"), centre = PlaceOf("field/centre");
    const bool hasSides = GetNode("field").Find("leftSide")->IsActive();
    // Where the side pictures are active, the centre alone is narrower than the scene, so the
    // width of the whole item container counts instead.
    const float sceneWidth = hasSides ? PlaceOf("items").width : centre.width;
    // The tolerance of 1 allows for rounding in the layout.
    EXPECT_GE(centre.height, field.height - 1);
    EXPECT_GE(sceneWidth, field.width - 1);
    SaveScreenshot("screen-" + std::to_string(index));
    Kill();
  }
}

// This game doesn't show the widget of the holiday event, so these tests create it themselves.
class HolidayWidget : public HolidayScenario {
 protected:
  // Switches off the event's regular setup and registers a controller with settings that offer a
  // widget in the default mode. It returns only when the event has its balance, because the tests
  // read levels from it straight away.
  HolidayWidget() {
    setup.overlay = R"({"values": {"holiday_preparations_enable": 0}})";
    Launch();
    const PreparationSettings settings{
        .GameModesForWidget = {{LevelsMode::Default, {base::GameType::Default}}},
        .OverrideClickSoundId = "Win"};
    // Has to stay alive until the controller has been added, so it is kept in a variable until the
    // constructor ends.
    const base::Subscription subscription =
        core::ProjectContext::AddCallback([settings](events::EventsController& framework) {
          framework.Add(std::make_unique<EventPreparationController>(framework, settings));
        });
    WaitFor("banner_holiday");
    WaitUntil("its balance", [] { return Holiday()->HasBalance(); });
    Holiday()->Controller().CommonData().IsTutorialPopUpShown = true;
  }

  // Creates a new widget in place of the previous one. A count of 0 shows the widget again without
  // new progress. The event has to be offering a widget, since at(0) fails on an empty list.
  void ShowWidgetAfterWins(int count) {
    AddWins(count);
    if (_widget) _widget->node().Destroy();
    const auto widgetData = Holiday()->Controller().GetWidgets(base::GameType::Default).at(0);
    engine::Node& canvas = GetNode("start").GetInParents<engine::Canvas>()->node();
    _widget = widgetData.WidgetTemplate.Make<EventPreparationWidget>(canvas);
    _widget->node().SetSize({343, 116});
    _widget->SetEvent(widgetData.Event);
    _widget->Initialize({});
    _widget->Show();
    _widget->Subscribe();
  }
  // Measures in steps of 0.05 seconds, so the result can be a little longer than the animation,
  // and the tests allow 0.11. If the animation doesn't finish, the result is 10 seconds, which
  // fails their comparisons.
  double PlayAnimationAndMeasureSeconds() {
    constexpr double SecondsPerStep = 0.05;
    constexpr int MaxSteps = 200;
    bool isFinished = false;
    _widget->LaunchAnimation([&] { isFinished = true; });
    int steps = 0;
    for (; !isFinished && steps < MaxSteps; ++steps) Wait(SecondsPerStep);
    return steps * SecondsPerStep;
  }

  // Turns false when the widget's node is destroyed. It is empty until the first widget is shown.
  base::Ref<EventPreparationWidget> _widget;
};

TEST_F(HolidayWidget, FillsItsBarAfterAWin) {
  UseFirstLevelPlan();
  // The settings of the fixture list only the default mode, so another type of game gets no
  // widget.
  EXPECT_TRUE(Holiday()->Controller().GetWidgets(base::GameType::LiveOps).empty());
  constexpr int WinsInEarlierStages = 2;
  ShowWidgetAfterWins(WinsInEarlierStages + 1);
  // Before its animation the widget shows the progress without the latest win.
  EXPECT_EQ(Read("card/progress"), "Next gift: 0/2");
  constexpr double FillingSeconds = 0.5, BarWidth = 128;
  EXPECT_NEAR(PlayAnimationAndMeasureSeconds(), FillingSeconds, 0.11);
  EXPECT_EQ(Read("card/progress"), "Next gift: 1/2");
  // One of two wins fills half of the bar: 128 / 2 = 64.
  EXPECT_NEAR(PlaceOf("bar/fill").width, BarWidth / 2, 0.1);
  EXPECT_FALSE(Sees("holiday_open/badge"));
}

TEST_F(HolidayWidget, MovesAGiftToItsButtonWhichOpensTheEvent) {
  UseFirstLevelPlan();
  // The fourth win completes stage 3, so the gift flies to the button and the counter moves on to
  // the next stage, which starts at 0/2.
  ShowWidgetAfterWins(4);
  EXPECT_EQ(Read("card/progress"), "Next gift: 1/2");
  constexpr double FillingSeconds = 0.5, GiftFlightSeconds = 0.45, ButtonPulseSeconds = 0.5;
  // The three phases run one after another: 0.5 + 0.45 + 0.5 = 1.45 seconds.
  EXPECT_NEAR(PlayAnimationAndMeasureSeconds(), FillingSeconds + GiftFlightSeconds + ButtonPulseSeconds,
              0.11);
  EXPECT_EQ(Read("card/progress"), "Next gift: 0/2");
  EXPECT_TRUE(Sees("card/gift"));

  constexpr int NoNewWins = 0;
  ShowWidgetAfterWins(NoNewWins);
  // The latest win has already been animated, but the badge remains until the event is opened.
  EXPECT_FALSE(_widget->HasAnimation());
  EXPECT_TRUE(Sees("holiday_open/badge"));
  // One value for each time the widget was shown, both after four wins.
  EXPECT_THAT(TakeValues("lo_widget", "progress"), ElementsAre("4", "4"));

  Tap("holiday_open");
  // "Win" is the click sound that the fixture sets in place of the usual one.
  EXPECT_EQ(core::ProjectContext::Get<ui::PlaybackController>().GetPlayingSounds("Win"), 1);
  EXPECT_THAT(TakeValues("lo_screen", "placement"), ElementsAre("widget"));
  EXPECT_FALSE(Holiday()->HasFlag(PreparationEventFlags::NeedBadgeOnWidget));
  Tap("back");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(HolidayWidget, ShowsTheLastWinAndIsNotOfferedAgain) {
  const int allLevels = Holiday()->SegmentBalance()->LevelsCount();
  ShowWidgetAfterWins(allLevels);
  constexpr double SecondsUntilCompletion = 1, HideBarSeconds = 0.25, ShowTickSeconds = 0.3;
  // The phases add up to 1 + 0.25 + 0.3 = 1.55 seconds.
  EXPECT_NEAR(PlayAnimationAndMeasureSeconds(), SecondsUntilCompletion + HideBarSeconds + ShowTickSeconds,
              0.11);
  EXPECT_EQ(Read("card/completed"), "Every lantern is lit");
  EXPECT_FALSE(Sees("card/progress"));
  // Reuses the existing widget, because ShowWidgetAfterWins asks the controller for one and it no
  // longer offers any.
  const auto showSameWidgetAgain = [this] {
    _widget->Initialize({});
    _widget->Show();
  };
  showSameWidgetAgain();
  EXPECT_TRUE(Sees("card/tick"));
  const bool isOfferedAfterNextLevel = !Holiday()->Controller().GetWidgets(base::GameType::Default).empty();
  EXPECT_FALSE(isOfferedAfterNextLevel);
}

}  // namespace
}  // namespace holiday
