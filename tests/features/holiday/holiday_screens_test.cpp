// Tests the animations of the holiday event: its scene, the panel with the levels, and the widget.

#include "core/services/project_context.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "features/events/screens/event_widgets.h"
#include "features/events/screens/events_ui.h"
#include "features/holiday/screens/reveal.h"
#include "features/holiday/screens/win_widget.h"
#include "tests/features/holiday/holiday_scenario.h"
#include "tests/support/players.h"
#include "ui/lists/recycling_list.h"
#include "ui/sound/playback_controller.h"

namespace holiday {
namespace {

using testing::ElementsAre;

class HolidayScreen : public HolidayScenario {
 protected:
  // Opens the event for a player who has won `won` levels, but hasn't yet seen what the last `unseen` of them
  // have added to the scene. Waits until these items start to appear.
  void BeginReveal(int won, int unseen) {
    Holiday()->Controller().CommonData().IsTutorialPopUpShown = true;
    CountWins(won);
    Holiday()->SetLastAwardedLevel(won - unseen - 1);
    Tap("banner_holiday", 0);
    WaitUntil("the reveal", [=] { return Holiday()->LastAwardedLevelIndex() == won - 1; });
  }
  // Returns the red value that a white pixel of the picture `name` has under the current lighting.
  float GetRed(const std::string& name) const {
    const auto& material = GetNode(name).Get<engine::Image>()->GetMaterial();
    const base::Colour tint = material ? material->GetColour("_Color1") : base::Colour::White();
    return base::Lerp(1.0f, tint.r, tint.a);
  }
  float GetCentreX(const std::string& name) const { return PlaceOf(name).x + PlaceOf(name).width / 2; }
};

TEST_F(HolidayScreen, MovesTheGiftToTheCentreInArabic) {
  setup.options = "--language ar";
  StartToBanner();
  UseFirstPlan();
  BeginReveal(4, 2);
  WaitFor("flight/gift");
  EXPECT_FALSE(Sees("stage_3/gift"));
  EXPECT_EQ(core::ProjectContext::Get<ui::PlaybackController>().GetPlayingSounds(
                "um_ev_preparation_animation_" + std::to_string(Holiday()->EventId())),
            1);
  Wait(0.85);
  const base::Rect gift = PlaceOf("flight/gift"), field = PlaceOf("field");
  EXPECT_NEAR(gift.y + gift.height / 2, field.y + field.height / 2, 25);
  EXPECT_GT(gift.width, 60);
  Wait(1.4);
  EXPECT_NEAR(GetNode("particles").Find("trail")->WorldPosition().x,
              GetNode("items/garland").Get<EventPreparationItem>()->WorldCentre().x, 0.1);
  WaitForButton();
  EXPECT_NEAR(GetCentreX("stage_4"), GetCentreX("field"), 0.5);
  EXPECT_GT(GetCentreX("stage_3"), GetCentreX("stage_4"));
  EXPECT_GT(GetCentreX("items/garland"), GetCentreX("field"));
}

TEST_F(HolidayScreen, DarkensTheSceneStageByStage) {
  StartToBanner();
  UseFirstPlan();
  BeginReveal(20, 10);  // shows the sunset, the band, the lit garland and the dusk
  float red = 1;
  WaitUntil(
      "dusk",
      [&] {
        const float now = GetRed("field/centre");
        EXPECT_LE(now, red + 0.001f);
        EXPECT_EQ(GetRed("items/posts-left"), red = now);
        EXPECT_LE(GetNode("field/centre").Get<engine::Image>()->GetMaterial()->GetColour("_Color2").a, 0.41f);
        return IsItemShown("tree-lanterns-lit") && Read("stage_11") == "0/3";
      },
      40);
  EXPECT_NEAR(red, 0xAE / 255.0, 0.001);
  EXPECT_EQ(GetRed("items/band"), 1);
  EXPECT_FALSE(IsItemShown("garland"));
  EXPECT_LT(GetNode("items/guests").SiblingIndex(), GetNode("items/table").SiblingIndex());
}

TEST_F(HolidayScreen, RestoresTheLowerLightingAndHidesFinalItemsWithoutAnimation) {
  StartToBanner();
  ReplaceBalance({{{{{"1", 0, {"night"}}, {"2", 0, {}, {}, {"dusk", "boat"}}, {"3", 0, {}, {"fish"}}}}}});
  BeginReveal(2, 2);
  EXPECT_NEAR(GetRed("field/centre"), 0x58 / 255.0, 0.001);
  Wait(4.3);
  EXPECT_NEAR(GetRed("field/centre"), 0xAE / 255.0, 0.001);
  EXPECT_TRUE(IsItemShown("boat"));
  WaitForButton();
  EXPECT_FALSE(GetNode("field/centre").Get<engine::Image>()->GetMaterial());
  EXPECT_FALSE(IsItemShown("boat"));
}

TEST_F(HolidayScreen, ContinuesTheRevealUnderAPopupButNotAfterLeaving) {
  StartToBanner();
  BeginReveal(2, 2);
  Wait(1);
  Holiday()->Ui().OpenTutorialPopup(2);
  Wait(0.6);
  Tap("page_next");
  EXPECT_FALSE(GetNode("safe/play").Get<engine::Control>()->IsInteractable());
  WaitUntil("the first stage", [this] { return Read("stage_2") == "1/1"; });
  EXPECT_TRUE(IsItemShown("flowers"));
  EXPECT_FALSE(IsItemShown("table"));
  Back();
  EXPECT_EQ(Screen(), "start");
  Tap("banner_holiday");
  EXPECT_TRUE(IsItemShown("table"));
}

TEST_F(HolidayScreen, KeepsTheProgressRingOfAScrolledStage) {
  StartToBanner();
  UseFirstPlan();
  CountWins(3);
  OpenScreen();
  const auto swipe = [this](const std::string& by) {
    for (int times = 0; times < 3; ++times) Do("drag stages " + by + " 0 1");
    Wait(2);
  };
  swipe("-160");
  EXPECT_FALSE(Sees("stage_3"));
  swipe("160");
  EXPECT_EQ(Read("stage_3"), "1/2");
  EXPECT_FLOAT_EQ(GetNode("stage_3").FindDeep("bar")->Get<engine::Image>()->FillAmount(), 0.5f);
  EXPECT_TRUE(Sees("stage_3/gift"));
  EXPECT_EQ(GetNode("safe/panel").Get<EventPreparationLevelsPanel>()->GetItemsShiftToCenter(), 2);
}

TEST_F(HolidayScreen, SizesAndLightsItems) {
  StartToBanner();
  OpenScreen();
  EventPreparationFieldSettings scene = Holiday()->Packs().GetResourcesData()->FieldSettings;
  const auto item = [&](const char* id, int order, SizeType size) {
    return EventPreparationItemSettings{id, scene.Items.front().Picture, {}, order, {}, {}, size};
  };
  scene.Items = {item("ground", 1, SizeType::FullField), item("landscape", 3, SizeType::FullFieldLandscape),
                 item("screen", 5, SizeType::FullScreen)};
  scene.Lighting = {{"low", 2, {}, {0.8f, 1, 1, 1}}, {"high", 4, {}, {0.4f, 1, 1, 1}}};
  auto& items = *GetNode("items").Get<EventPreparationItemsContainer>();
  items.Configure(scene, {"ground", "landscape", "screen", "low", "nothing"});
  EXPECT_EQ(GetNode("items/ground").Size(), GetNode("field/centre").Size());
  EXPECT_EQ(GetNode("items/landscape").Size(), GetNode("items").Size());
  EXPECT_EQ(GetNode("items/screen").Size(), GetNode("field").Size());
  EXPECT_FALSE(items.GetShowLightingTween({"ground"}));

  const auto reds = [this] {
    return std::array{GetRed("items/ground"), GetRed("items/landscape"), GetRed("items/screen")};
  };
  const auto near = [](float red) { return testing::FloatNear(red, 0.02f); };
  items.GetShowLightingTween({"high"});
  Wait(1 + 1 / 3.0);  // now the easing curve is halfway
  EXPECT_THAT(reds(), ElementsAre(near(0.6f), near(0.7f), 1));
  Wait(1);
  items.GetHideLightingTween({"high"});
  Wait(1 + 1 / 3.0);
  EXPECT_THAT(reds(), ElementsAre(near(0.6f), near(0.7f), 1));
  Wait(1);
  EXPECT_THAT(reds(), ElementsAre(near(0.8f), 1, 1));
}

TEST_F(HolidayScreen, WorksWithoutATutorialAndAGift) {
  StartToBanner();
  const_cast<EventPreparationData*>(Holiday()->Packs().GetResourcesData())->TutorialPages.clear();
  CountWins(1);
  Tap("banner_holiday", 0.15);
  GetNode("stages").Get<ui::RecyclingList>()->Release();
  WaitForButton();
  EXPECT_TRUE(IsItemShown("bunting"));
  EXPECT_EQ(Holiday()->LastAwardedLevelIndex(), 0);
  EXPECT_EQ(Holiday()->Controller().OpenedEventId(), Holiday()->EventId());
  Tap("back");
  EXPECT_FALSE(Holiday()->Controller().OpenedEventId());
}

TEST_F(HolidayScreen, ScalesTrailsToTheCamera) {
  StartToBanner();
  OpenScreen();
  auto& particles = *GetNode("particles").Get<EventPreparationParticleSystemsContainer>();
  particles.Init(10);
  particles.GetTrailsParticleSystems(2);
  std::vector<float> rates;
  for (const auto* trail : particles.GetTrailsParticleSystems(3)) {
    EXPECT_EQ(trail->node().Scale().x, 2);
    rates.push_back(trail->node().Find("tail")->Get<engine::Particles>()->settings.perDistance);
  }
  EXPECT_THAT(rates, ElementsAre(0.14f / 2, 0.14f / 4, 0.14f / 4));
}

TEST_F(HolidayScreen, CanBeClosedWhileItsPicturesAreLoading) {
  StartToBanner();
  CountWins(2);
  for (const bool retires : {false, true}) {
    Holiday()->OpenEventScreen("banner");
    for (int frame = 0; !Holiday()->Ui().IsScreenShowing && frame < 60; ++frame) Engine().Frame();
    ASSERT_FALSE(GetNode("field/centre").Get<engine::Image>()->GetPicture());
    retires ? Holiday()->FinishEvent() : Holiday()->Framework().Ui().OpenStartScreen();
    Wait(2);
    EXPECT_EQ(Screen(), "start") << retires;
    EXPECT_TRUE(CanTap("start")) << retires;
    if (!retires) {
      EXPECT_EQ(Holiday()->LastAwardedLevelIndex(), -1);
    }
  }
}

TEST_F(HolidayScreen, ColoursAButtonUpToTheFirstMissingColour) {
  StartToBanner();
  engine::Node& button = engine::CreateLayoutFromText(Engine(), R"(
      <node name="button">
        <CommonEventsThemedStatesButton stopsAtGap="true"> <look state="normal">
          <element graphic="#before" key="BannerTop"/> <element graphic="#before" key="Unknown"/>
          <element graphic="#after" key="BannerTop"/>
        </look> </CommonEventsThemedStatesButton>
        <node name="before"> <Image/> </node> <node name="after"> <Image/> </node>
      </node>)",
                                                      "button", &GetNode("start"));
  events::BindToEvent(button, *Holiday());
  EXPECT_NE(button.Find("before")->Get<engine::Image>()->GetColour(), base::Colour::White());
  EXPECT_EQ(button.Find("after")->Get<engine::Image>()->GetColour(), base::Colour::White());
}

TEST_F(HolidayScreen, UnloadsItsPicturesWhenClosed) {
  StartToBanner();
  for (const char* way : {"back", "safe/play"}) {
    OpenScreen();
    const base::Ref ground(&GetNode("field/centre").Get<engine::Image>()->GetPicture()->GetTexture());
    ASSERT_TRUE(ground);
    Tap(way, 2);
    EXPECT_FALSE(ground) << way;
  }
}

TEST_F(HolidayScreen, FitsEveryDevice) {
  for (const test::Player& player : test::Players) {
    setup.player = &player;
    StartToBanner();
    const std::string name = std::to_string(&player - &test::Players[0]);
    if (&player == &test::Players[0]) CountWins(33), Holiday()->SetLastAwardedLevel(31);
    OpenScreen();
    const base::Rect field = PlaceOf("field"), centre = PlaceOf("field/centre");
    EXPECT_GE(centre.height, field.height - 1) << name;
    EXPECT_GE(GetNode("field").Find("leftSide")->IsActive() ? PlaceOf("items").width : centre.width,
              field.width - 1)
        << name;
    SaveScreenshot("screen-" + name);
    Kill();
  }
}

// This game doesn't show the widget of the holiday event, so these tests create it themselves.
class HolidayWidget : public HolidayScenario {
 protected:
  HolidayWidget() {
    setup.overlay = R"({"values": {"holiday_preparations_enable": 0}})";
    Launch();
    const base::Subscription adding =
        core::ProjectContext::AddCallback([](events::EventsController& framework) {
          framework.Add(std::make_unique<EventPreparationController>(
              framework,
              PreparationSettings{.GameModesForWidget = {{LevelsMode::Default, {base::GameType::Default}}},
                                  .OverrideClickSoundId = "Win"}));
        });
    WaitFor("banner_holiday");
    WaitUntil("its balance", [] { return Holiday()->HasBalance(); });
    Holiday()->Controller().CommonData().IsTutorialPopUpShown = true;
  }

  void ShowAfterWins(int count) {
    CountWins(count);
    if (widget) widget->node().Destroy();
    const auto offered = Holiday()->Controller().GetWidgets(base::GameType::Default).at(0);
    widget = offered.WidgetTemplate.Make<EventPreparationWidget>(
        GetNode("start").GetInParents<engine::Canvas>()->node());
    widget->node().SetSize({343, 116});
    widget->SetEvent(offered.Event);
    widget->Initialize({});
    widget->Show();
    widget->Subscribe();
  }
  double Animate() {
    bool isDone = false;
    widget->LaunchAnimation([&] { isDone = true; });
    int frames = 0;
    for (; !isDone && frames < 200; ++frames) {
      Wait(0.05);
    }
    return frames * 0.05;
  }

  base::Ref<EventPreparationWidget> widget;
};

TEST_F(HolidayWidget, FillsItsBarAndMovesEachGiftToItsButton) {
  UseFirstPlan();
  EXPECT_TRUE(Holiday()->Controller().GetWidgets(base::GameType::LiveOps).empty());
  ShowAfterWins(3);
  EXPECT_EQ(Read("card/progress"), "Next gift: 0/2");
  EXPECT_NEAR(Animate(), 0.5, 0.11);
  EXPECT_EQ(Read("card/progress"), "Next gift: 1/2");
  EXPECT_NEAR(PlaceOf("bar/fill").width, 64, 0.1);
  EXPECT_FALSE(Sees("holiday_open/badge"));

  ShowAfterWins(1);
  EXPECT_NEAR(Animate(), 1.45, 0.11);
  EXPECT_EQ(Read("card/progress"), "Next gift: 0/2");
  EXPECT_TRUE(Sees("card/gift"));
  ShowAfterWins(0);
  EXPECT_FALSE(widget->HasAnimation());
  EXPECT_TRUE(Sees("holiday_open/badge"));
  EXPECT_THAT(TakeValues("lo_widget", "progress"), ElementsAre("3", "4", "4"));

  Tap("holiday_open");
  EXPECT_EQ(core::ProjectContext::Get<ui::PlaybackController>().GetPlayingSounds("Win"), 1);
  EXPECT_THAT(TakeValues("lo_screen", "placement"), ElementsAre("widget"));
  EXPECT_FALSE(Holiday()->HasFlag(PreparationEventFlags::NeedBadgeOnWidget));
  Tap("back");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(HolidayWidget, ShowsTheCompletedStateOnce) {
  ShowAfterWins(43);
  EXPECT_NEAR(Animate(), 1.55, 0.11);
  EXPECT_EQ(Read("card/completed"), "Every lantern is lit");
  EXPECT_FALSE(Sees("card/progress"));
  widget->Initialize({});
  widget->Show();
  EXPECT_TRUE(Sees("card/tick"));
  EXPECT_TRUE(Holiday()->Controller().GetWidgets(base::GameType::Default).empty());
}

}  // namespace
}  // namespace holiday
