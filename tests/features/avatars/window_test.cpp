// Tests the texts and the reward screen of the avatars module. Also tests parts that this game doesn't use:
// special avatars, two tabs, and a separate window with a tab bar.
#include "engine/engine.h"
#include "features/avatars/screens/avatars_localization_controller.h"
#include "features/avatars/screens/avatars_screen.h"
#include "features/avatars/screens/avatars_window_blackout.h"
#include "features/avatars/screens/unused_components.h"
#include "tests/features/avatars/catalogues.h"
#include "tests/support/scenario.h"
#include "ui/texts/localization_controller.h"

namespace avatars {
namespace {

using testing::ElementsAre;

// Fixture that operates the real windows. StartModule binds the controller as a service,
// OpenWindow shows its window, and the tests tap nodes by name. They then check what is visible,
// which analytics events were sent, and in _game.calls what the game was told.
class AvatarWindow : public test::ScenarioTest {
 protected:
  // Starts the avatars module without a default catalogue.
  void StartModule(std::string options = {}) {
    Start({.options = std::move(options), .features = std::vector<std::string>()});
    // The controller has to be bound before the Init call below, which reaches it through
    // Avatars().
    core::ProjectContext::Current()->Services().Bind(std::make_unique<AvatarsController>());
    const AvatarsModes modes{.Basic = true, .Special = true};
    Avatars().Init(AvatarsControllerSetup::FromContainer(Engine(), _game, modes), {.EnabledSwipes = true});
    Wait(0.5);
  }
  static AvatarsController& Avatars() { return AvatarsController::Instance(); }
  static ui::WindowsManager& Windows() { return core::ProjectContext::Get<ui::WindowsManager>(); }
  void OpenWindow() {
    Windows().Open<AvatarsScreenVc>(AvatarsScreenData{.NeedBackButton = true});
    Wait(1);
  }
  // Describes each screen that was opened and each tap, according to the analytics events.
  std::vector<std::string> TakeScreenEvents() {
    std::vector<std::string> lines;
    // This takes all events, so those with other names are lost to later checks. An expected
    // parameter that is missing makes value() throw.
    for (const test::Event& event : TakeEvents()) {
      const auto getText = [&event](const char* parameter) {
        return event.parameters.Get(parameter).AsText().value();
      };
      if (event.name == "avatar_screen")
        lines.push_back(getText("screen") + " opened from " + getText("placement"));
      if (event.name == "avatar_screen_action")
        lines.push_back(getText("action") + " tapped on " + getText("type"));
    }
    return lines;
  }
  // A positive distance drags the page to the right and shows the tab on the left: 80 leads from
  // the special to the basic avatars, and -80 leads back.
  void SwipePager(int distanceToTheRight) {
    Do("drag pager " + std::to_string(distanceToTheRight) + " 0 0.2");
    Wait(1);
  }

  test::FakeGame _game;
};

TEST_F(AvatarWindow, SwitchesTabsByTapsAndSwipes) {
  StartModule();
  OpenWindow();
  Tap("Special");
  EXPECT_TRUE(Sees("No special avatars yet"));
  SaveScreenshot("special_empty");
  SwipePager(80);
  EXPECT_TRUE(CanTap("avatar_0"));
  SwipePager(-80);
  Tap("bar/back");
  EXPECT_EQ(Screen(), "start");
  // A tap on a tab gives two events, first the tap and then the opened screen. A swipe only gives
  // the second, which names the tab it came from.
  EXPECT_THAT(
      TakeScreenEvents(),
      ElementsAre("avatars_basic opened from me_screen", "special_tab tapped on avatars_basic",
                  "avatars_special opened from avatars_basic", "avatars_basic opened from avatars_special",
                  "avatars_special opened from avatars_basic", "back tapped on avatar_screen"));
}

TEST_F(AvatarWindow, ATapOnTheOpenTabHasNoEffect) {
  StartModule();
  OpenWindow();
  Tap("Special");
  EXPECT_THAT(_game.calls, ElementsAre("click"));
  // Drops the events of the first tap, so that the final check only sees those of the second one.
  TakeEvents();
  Tap("Special");
  EXPECT_THAT(_game.calls, ElementsAre("click"));
  EXPECT_THAT(TakeScreenEvents(), testing::IsEmpty());
}

TEST_F(AvatarWindow, OpensOnTheTabThatWasOpenLast) {
  StartModule();
  OpenWindow();
  Tap("Special");
  Tap("bar/back");
  // The window was closed in between, so the last tab has to be remembered outside it.
  OpenWindow();
  EXPECT_TRUE(Sees("No special avatars yet"));
}

TEST_F(AvatarWindow, SpecialAvatarsHaveATranslatedName) {
  StartModule();
  const AvatarId ids[]{1001, 1002, 1003, 1004};
  Avatars().ClaimSpecialAvatars(ids, "");
  Wait(1);
  OpenWindow();
  Tap("Special");
  EXPECT_THAT(Texts("avatar_1001"), ElementsAre("Jade Dragon", "03/10/2026"));
  Tap("avatar_1001");
  SaveScreenshot("special");
  // The tap on the avatar has also selected it.
  EXPECT_EQ(Avatars().DataController().Data.UserAvatarId, 1001u);
  // The window is closed before the language changes and opened again afterwards, so the German
  // name is read from newly filled content.
  Back();
  ui::LocalizationController::Instance()->SetLanguage("de");
  Wait(1);
  OpenWindow();
  EXPECT_EQ(Read("avatar_1001"), "Jadedrache");
}

TEST_F(AvatarWindow, WithoutACatalogueItSendsOneRequestAndRetriesOnATap) {
  StartModule("--offline");
  OpenWindow();
  EXPECT_TRUE(Sees("No connection"));
  SaveScreenshot("offline");
  Do("network on");
  // Drops the requests recorded so far. The next call then only returns those of the following two
  // seconds, and there must be none: the module doesn't retry by itself when the network returns.
  Do("requests");
  Wait(2);
  EXPECT_TRUE(Do("requests").Get("requests").Items().empty());
  // The response is slowed down so that the loading text stays visible long enough to be checked.
  Do("fail avatars slow");
  Tap("retry");
  EXPECT_TRUE(Sees("Loading…"));
  SaveScreenshot("loading");
  WaitFor("avatar_1");
  EXPECT_THAT(TakeScreenEvents(), testing::Contains("retry tapped on avatars_basic"));
}

TEST_F(AvatarWindow, TheTabBarHidesTheWindowBeforeNotifyingTheGame) {
  // The tabs have to be set before the module starts.
  _game.tabs = {base::TabBarButtonType::Main, base::TabBarButtonType::Me};
  StartModule();
  OpenWindow();
  SaveScreenshot("tab_bar");
  // This is the tab of the window that is already open, so the game isn't told anything, not even
  // about a click.
  Tap("tab_me");
  EXPECT_THAT(_game.calls, testing::IsEmpty());
  // Shortly after this tap the game has only received the click. The call "main" follows within
  // the next 0.3 seconds, when the window is hidden.
  Tap("tab_main", 0.1);
  EXPECT_THAT(_game.calls, ElementsAre("click"));
  Wait(0.3);
  EXPECT_THAT(_game.calls, ElementsAre("click", "main"));
  EXPECT_FALSE(Sees("pane"));
}

TEST_F(AvatarWindow, TheRewardScreenOpensAndClosesBehindABlackout) {
  // The transition takes 0.6 seconds. The checks at 0.2 and 0.4 seconds lie on both sides of the
  // moment when the content is switched behind the blackout.
  const auto createTransition = [](ui::VardTransitionType type) {
    constexpr float Seconds = 0.6f;
    return std::make_shared<AvatarsWindowTransitionWithBlackout>(type, base::Colour::White(), Seconds);
  };
  const auto tryOpenReward = [](bool fromMainScreen, ui::WindowTransition transition) {
    return Avatars().TryOpenRewardScreen("menu", {}, fromMainScreen, std::move(transition));
  };
  StartModule();
  Avatars().AddBasicAvatarProgress({{test::Wins, 1}});
  // The reward is refused while the player isn't coming from the main screen. The same reward is
  // accepted in the next line, so the refusal must not use it up.
  EXPECT_FALSE(tryOpenReward(false, {})) << "no widget has shown the progress";
  EXPECT_TRUE(tryOpenReward(true, createTransition(ui::VardTransitionType::Forward)));
  Wait(0.2);
  EXPECT_TRUE(Sees("avatars_reward/blackout"));
  // After 0.2 seconds the blackout is visible but the new content is not. After 0.4 seconds both
  // are.
  EXPECT_FALSE(Sees("avatars_reward/content/sky"));
  Wait(0.2);
  EXPECT_TRUE(Sees("avatars_reward/blackout"));
  EXPECT_TRUE(Sees("avatars_reward/content/sky"));
  WaitFor("ok");
  // TryCommand is used because the tap is expected to be refused, which must not fail the test.
  TryCommand("tap ok");
  EXPECT_THAT(_game.calls, testing::IsEmpty()) << "taps are ignored during the transition";
  Wait(2);
  EXPECT_FALSE(Sees("avatars_reward/blackout"));
  Tap("close");
  EXPECT_THAT(_game.calls, ElementsAre("click", "to the main screen"));
  EXPECT_THAT(TakeScreenEvents(),
              ElementsAre("avatars_new_unlocked opened from menu", "later tapped on avatars_new_unlocked"));
  Windows().Back(createTransition(ui::VardTransitionType::Back));
  // On the way back the order is reversed: after 0.4 seconds the reward content is already gone,
  // while the blackout is still there.
  Wait(0.4);
  EXPECT_TRUE(Sees("avatars_reward/blackout"));
  EXPECT_FALSE(Sees("avatars_reward/content/sky"));
  EXPECT_FALSE(tryOpenReward(true, {})) << "the only reward has been shown";
}

TEST_F(AvatarWindow, PicturesOfGeneralAvatarsAreLoadedById) {
  StartModule();
  constexpr AvatarId Known = 1002, Cancelled = 1003, Unknown = 77;
  std::vector<bool> hasPicture;
  // Starts loading a picture and returns the running request. The caller has to keep the result,
  // because destroying it cancels the request.
  const auto requestPicture = [&](AvatarId id) {
    const engine::PictureRequest request = Avatars().GetAvatar(id, AvatarType::General);
    return request([&](const auto& picture) { hasPicture.push_back(picture != nullptr); });
  };
  const auto knownRequest = requestPicture(Known);
  // The result is dropped at once, which cancels this request. Its callback never runs, so it adds
  // nothing to hasPicture.
  requestPicture(Cancelled);
  Wait(1);
  // Started after the first wait, so that the order of the results is certain. An unknown id does
  // call the callback, but with a null picture.
  const auto unknownRequest = requestPicture(Unknown);
  Wait(1);
  EXPECT_THAT(hasPicture, ElementsAre(true, false)) << "the cancelled request has no result";
  // The ids are remembered when they are requested, so the cancelled and the unknown one are
  // included.
  EXPECT_THAT(Avatars().DataController().Data.CachedGeneralIds, ElementsAre(Known, Cancelled, Unknown));
}

TEST_F(AvatarWindow, IncompleteProgressIsNeverRoundedUpToTheGoal) {
  StartModule();
  const AvatarsLocalizationController& texts = Avatars().LocalizationController();
  struct Case {
    std::uint32_t current, required;
    std::string text;
  };
  // The current value is rounded down while the goal isn't reached: 1999 of 2000 gives 1.9K,
  // because 2K would look complete. Once it is reached, both numbers read the same: 1250 gives
  // 1.3K for 1250, but 1.2K for 1309.
  const Case cases[]{{999, 1000, "999 of 1K"},     {1999, 2000, "1.9K of 2K"},
                     {1250, 1250, "1.3K of 1.3K"}, {1250, 1309, "1.2K of 1.3K"},
                     {0, 999'999, "0 of 1000K"},   {1'550'000, 2'010'000, "1.5M of 2.1M"}};
  for (const auto& [current, required, text] : cases)
    EXPECT_EQ(texts.GetProgressTextLocalized(current, required), text);
}

TEST_F(AvatarWindow, LargeNumbersAreShortenedExceptForMissingPoints) {
  StartModule();
  const AvatarsLocalizationController& texts = Avatars().LocalizationController();
  EXPECT_EQ(texts.FormatNumber(1260, Rounding::Nearest), "1.3K");
  // Rounding to the nearest tenth would give 1.2K here. Rounding up goes to 1.3K even for a
  // remainder of 1.
  EXPECT_EQ(texts.FormatNumber(1201, Rounding::Ceiling), "1.3K");
  EXPECT_EQ(texts.GetMissingAmountLocalized(test::Points, 3'990'700), "Points needed: 3,990,700");
}

TEST_F(AvatarWindow, ObjectsRotateOnlyWhileVisible) {
  StartModule();
  engine::Node& node = engine::CreateLayoutFromText(
      Engine(), R"(<node name="a"><AvatarsRotatingObject degreePerSecond="90"/></node>)", "decoration",
      Windows().GetTop()->GetView());
  // Shown, hidden and shown again for one second each. At 90 degrees per second, an object that
  // also turned while hidden would reach 270, and one that started again from 0 would end at 90.
  for (const bool isShown : {true, false, true}) {
    node.SetActive(isShown);
    Wait(1);
  }
  const float degreesInTwoVisibleSeconds = 180;
  // The tolerance allows for waits that don't end exactly on a full second.
  EXPECT_NEAR(node.Rotation(), degreesInTwoVisibleSeconds, 4);
}

TEST_F(AvatarWindow, AThemedObjectIgnoresAllColoursAfterAnUnknownOne) {
  StartModule();
  // The normal state lists the unknown colour before a known one, and both apply to the same node.
  // With the opposite order, the known colour would already be applied when the unknown one is
  // reached.
  engine::Node& node = engine::CreateLayoutFromText(Engine(), R"(<node name="a"><Image/>
      <AvatarsThemedSelectableObject>
        <normal graphic="#a" key="unknown"/> <normal graphic="#a" key="um_avatars_tabs_bg"/>
        <selected graphic="#a" key="um_avatars_icon_selection"/>
      </AvatarsThemedSelectableObject></node>)",
                                                    "decoration", Windows().GetTop()->GetView());
  auto& themedObject = *node.Get<AvatarsThemedSelectableObject>();
  themedObject.Initialize(*ui::ThemeManager::Instance());
  const bool isSelected = true;
  // The selected state comes first to give the image a known colour. If the normal state then
  // applied its second colour, the image would change and the last check would fail.
  themedObject.SetState(isSelected);
  const base::Colour selectedColour = base::Colour::FromRgb(0x1B67CD);
  EXPECT_EQ(node.Get<engine::Image>()->GetColour(), selectedColour);
  themedObject.SetState(!isSelected);
  EXPECT_EQ(node.Get<engine::Image>()->GetColour(), selectedColour)
      << "the first colour of the normal state is unknown, so the second one isn't applied";
}

}  // namespace
}  // namespace avatars
