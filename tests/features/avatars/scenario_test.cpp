#include "tests/support/scenario.h"

#include "base/time_utils.h"
#include "engine/engine.h"
#include "features/avatars/host/avatars_provider.h"
#include "features/avatars/host/win_screen_parts.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/screens/avatars_localization_controller.h"
#include "features/avatars/screens/avatars_widget.h"
#include "tests/features/avatars/catalogues.h"
#include "tests/support/players.h"

namespace avatars {
namespace {

using core::ProjectContext;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr const char* Reward = "avatars_reward_screen";

class AvatarScenario : public test::ScenarioTest {
 protected:
  AvatarScenario() { setup.features = {{"me", "avatars"}}; }

  static AvatarsDataController& Store() { return AvatarsController::Instance().DataController(); }
  // Adds wins whose animations and popups count as already seen.
  static void Earn(std::uint32_t amount) {
    auto& game = ProjectContext::Get<ISudokuAvatarsController>();
    game.AddProgress(amount);
    game.ResetRewardPopups();
    if (auto* current = Store().GetCurrentBasicAvatarModel(false)) current->UpdateLastWidgetProgress();
  }
  static std::uint32_t CostOfAll() {
    std::uint32_t wins = 0;
    for (const AvatarBasicModel& avatar : Store().Data.BasicModels) wins += avatar.GetProgress().Required;
    return wins;
  }
  void OpenPane() {
    ToMenu();
    Tap("tab_me");
    if (!Sees("avatars_pane")) Tap("me_avatars");
  }
  void WinAndGetTo(const std::string& screen) {
    NewGame();
    Win();
    GetTo(screen);
    Wait(1);
  }
  bool IsDrawn(const std::string& name) {
    const engine::Node* node = ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView()->FindDeep(name);
    return node->GetInChildren<AvatarsSpriteContainer>()->GetState() == ui::PictureHolder::State::Shown;
  }
  // Returns the avatars that the simulated server has stored: their ids, and when the player obtained them.
  std::map<std::int64_t, std::int64_t> OnTheServer() {
    std::map<std::int64_t, std::int64_t> owned;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folder().parent_path()))
      if (file.path().parent_path().string().ends_with("profile/avatars")) {
        const core::Json kept = core::Json::Parse(base::ReadText(file.path()).value()).value();
        for (const core::Json& avatar : kept.Items())
          EXPECT_TRUE(
              owned.emplace(*avatar.Get("id").AsInteger(), *avatar.Get("obtained_at").AsInteger()).second);
      }
    return owned;
  }
};

TEST_F(AvatarScenario, TheFirstWinBringsAFriendAndTheFourthTheNext) {
  setup.features = {};
  Start();
  WinAndGetTo(Reward);
  EXPECT_THAT(Texts(), ElementsAre("New avatar!", "Show it next to your name", "Use it now", "Later"));
  Tap("ok");
  EXPECT_THAT(Texts("avatars_widget"), ElementsAre("Next avatar", "Win games to unlock", "0 of 3"));
  PlayAndWin();
  EXPECT_EQ(Read("avatars_widget/card/progress"), "1 of 3");

  KillAndStart();
  OpenPane();
  EXPECT_THAT(Texts("avatar_1"), ElementsAre("Received", "03/10/2026"));
  EXPECT_THAT(Texts("avatar_2"), ElementsAre("1 of 3"));
  EXPECT_TRUE(Sees("avatar_1/avatar/selector/chosen"));
  EXPECT_TRUE(IsDrawn("user_avatar"));

  Earn(1);
  WinAndGetTo(Reward);
  Back();
  EXPECT_EQ(Screen(), "st_win");
  EXPECT_EQ(Store().Data.UserAvatarId, 1u);
  EXPECT_THAT(OnTheServer(), SizeIs(2));
}

TEST_F(AvatarScenario, ATapChoosesAnAvatarOrSaysWhatItStillTakes) {
  Start();
  Earn(2);
  OpenPane();
  EXPECT_EQ(TakeEvents("avatar_screen").at(0).ToText(),
            R"({"placement":"me_screen","screen":"avatars_basic"})");
  EXPECT_FALSE(Sees("segments"));
  Tap("avatar_1");
  EXPECT_EQ(Store().Data.UserAvatarId, 1u);
  Tap("avatar_2");
  EXPECT_EQ(Read("tooltip"), "Wins needed: 2");
  Tap("avatar_2", 1);
  Wait(0.6);
  EXPECT_FALSE(Sees("tip")) << "the second tap has not started it again";
  Tap("avatar_3");
  EXPECT_EQ(Read("tooltip"), "Unlocks later");
  EXPECT_EQ(Store().Data.UserAvatarId, 1u);
  Tap("avatar_0");
  EXPECT_FALSE(IsDrawn("user_avatar"));

  std::vector<std::string> actions;
  for (const core::Json& with : TakeEvents("avatar_screen_action"))
    actions.push_back(*with.Get("action").AsText() + with.Get("avatar_id").ToText());
  EXPECT_THAT(actions, ElementsAre("avatar_unlocked1", "avatar_progress2", "avatar_progress2",
                                   "avatar_locked3", "avatar_unlocked0"));
  EXPECT_FALSE(Sees("viewer/line"));
  Tap("avatar_18");
  EXPECT_TRUE(Sees("viewer/line"));
}

TEST_F(AvatarScenario, PointsLeftOverCountOnTheCardOfTheNextAvatar) {
  setup.config = "holiday";
  Start();
  NewGame();
  Win();
  const AvatarBasicModelProgress left = Store().GetCurrentBasicAvatarModel(false)->GetProgress();
  ASSERT_GT(left.Current, 0u);
  WaitFor(AvatarsController::Instance().LocalizationController().GetProgressTextLocalized(left.Current,
                                                                                          left.Required));
}

TEST_F(AvatarScenario, AHighScoreBringsItsRewardsOneAfterTheOther) {
  setup.config = "holiday";
  Start();
  TakeEvents();
  NewGame();
  ProjectContext::Get<ISudokuAvatarsController>().AddProgress(32'000);
  Win();
  for (const AvatarId id : {1, 2}) {
    WaitForScreen(Reward);
    Tap("ok", 0);
    EXPECT_EQ(Store().Data.UserAvatarId, id);
  }
  GetTo("st_win");
  EXPECT_THAT(Texts("avatars_widget"), Contains("Earn points"));
  EXPECT_THAT(TakeEvents("game_handled_exception"), IsEmpty()) << "the service counts points, too";
}

TEST_F(AvatarScenario, EarnedOfflineAndKilledItReachesTheServerOnceWithItsDate) {
  setup.options = "--offline --zone +09:00";
  Start();
  NewGame();
  Win();
  const std::int64_t localTime = base::ToUnixTimestamp(Now()) + 9 * 3600;
  setup.options = "--zone +09:00";
  KillAndStart(3 * test::Day);
  EXPECT_EQ(Store().GetRewardScreenModel(true), nullptr) << "a reward that was not shown is dropped";
  const auto owned = OnTheServer();
  ASSERT_THAT(owned, SizeIs(1));
  EXPECT_NEAR(static_cast<double>(owned.at(1)), static_cast<double>(localTime), 10);

  Earn(6);
  Wait(1);
  const AvatarsDataModel before = Store().Data;
  const base::Path resources = ProjectContext::Get<core::ApplicationFolders>().OpsResources();
  Store().Clear();
  Kill();
  std::filesystem::remove_all(resources);
  Later(test::Day);
  Start();
  EXPECT_EQ(Store().Data.BasicModels, before.BasicModels) << "the server gives all three back";
  EXPECT_EQ(OnTheServer().at(1), owned.at(1));
}

TEST_F(AvatarScenario, ARewardThatGaveWayToOtherNewsDoesNotComeLater) {
  Start();
  auto& game = ProjectContext::Get<ISudokuAvatarsController>();
  game.AddProgress(1);
  ASSERT_NE(Store().GetRewardScreenModel(true), nullptr);
  AvatarsWinScreenPopup(Engine(), game).UpdateValues();
  EXPECT_EQ(Store().GetRewardScreenModel(true), nullptr);
}

TEST_F(AvatarScenario, NothingIsLostOrDoubledHoweverTheServersFail) {
  std::size_t earned = 0;
  for (const std::string how : {"500", "hang", "cut", "garbage", "slow"}) {
    SCOPED_TRACE(how);
    // Each unreadable response logs an error: two catalogues at startup and two in the avatars pane, the
    // profile, the posted avatar, and the same post again after the profile couldn't be read.
    for (int answer = 0; how == "garbage" && answer < 7; ++answer) ExpectError("VardSerializer");
    Launch();
    for (const std::string service : {"avatars", "profile", "cdn"}) Do("fail " + service + " " + how);
    WaitForScreen("start");
    Earn(3);
    OpenPane();
    ++earned;
    EXPECT_EQ(Read("avatar_1"), "Received") << "its picture has come with the game";
    KillAndStart();
    EXPECT_THAT(OnTheServer(), SizeIs(earned));
    Kill();
  }
}

TEST_F(AvatarScenario, OfflineTheWidgetOffersToLoadItsPicture) {
  setup.options = "--offline";
  Start();
  Earn(7);
  PlayAndWin();
  EXPECT_EQ(Read("avatars_widget"), "Tap to load the next avatar");
  Tap("avatars_widget");
  EXPECT_THAT(Texts("toast"),
              ElementsAre("No connection", "Connect to the internet to see the next avatar."));
  SaveScreenshot("widget_offline");
  Tap("avatars_widget", 4.9);
  EXPECT_FALSE(Sees("toast")) << "five seconds after the first tap";
  Do("network on");
  Do("fail cdn 400");
  Tap("avatars_widget");
  Tap("toast/close");
  EXPECT_FALSE(Sees("toast"));
  Do("fail cdn none");
  Tap("avatars_widget");
  EXPECT_EQ(Read("avatars_widget"), "Next avatar");
  EXPECT_TRUE(IsDrawn("avatars_widget"));
}

TEST_F(AvatarScenario, AfterTheLastAvatarTheWidgetIsGone) {
  Start();
  Earn(CostOfAll() - 1);
  WinAndGetTo(Reward);
  Tap("close");
  EXPECT_EQ(Screen(), "st_win");
  EXPECT_FALSE(Sees("avatars_widget"));
  OpenPane();
  const std::string last = "avatar_" + std::to_string(Store().Data.BasicModels.back().Id);
  Tap(last);
  EXPECT_TRUE(IsDrawn(last));
  EXPECT_TRUE(IsDrawn("user_avatar"));
}

TEST_F(AvatarScenario, TheyAreOffUnlessEverySwitchIsOn) {
  const std::pair<const char*, const char*> cases[]{
      {R"({"values": {"avatars_enabled": 2}})", ""},
      {R"({"values": {"avatars_enabled": null}})", ""},
      {R"({"values": {"avatars_type": null}})", ""},
      {R"({"values": {"avatars_type": 3}})", "avatars_type: 3"},
      {R"({"features": {"Avatars": false}})", ""},
      {R"({"features": {"Me": false}})", "avatars without me window"}};
  for (const auto& [overlay, report] : cases) {
    setup.overlay = overlay;
    Start();
    EXPECT_FALSE(ProjectContext::Get<ISudokuAvatarsController>().IsEnabledAndValid()) << overlay;
    EXPECT_EQ(ProjectContext::GetInstance<IAvatarsProvider>(), nullptr);
    std::string reported;
    for (const core::Json& with : TakeEvents("game_handled_exception"))
      reported += *with.Get("object").AsText();
    EXPECT_EQ(reported, report);
    Quit();
  }
}

TEST_F(AvatarScenario, ALeaderboardRowShowsOnlyItsLastRequestAndLetsGoInTheEnd) {
  Start();
  Earn(1);
  AvatarsController::Instance().SetUserAvatar(1, AvatarType::Basic);
  auto& provider = ProjectContext::Get<IAvatarsProvider>();
  auto& view = provider.TournamentAvatarTemplate().Make<PlayerAvatarView>(
      *ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView());
  const auto& holder = *view.node().GetInChildren<AvatarsSpriteContainer>();
  std::weak_ptr<engine::Picture> own;
  const auto waiting = provider.GetSprite("me", true, 1)([&](const auto& picture) { own = picture; });
  Wait(1);

  view.Show(AvatarsController::Instance().GetAvatar(18, AvatarType::Basic));
  EXPECT_EQ(holder.GetState(), ui::PictureHolder::State::Empty);
  view.Show(provider.GetSprite("me", true, 1));
  Wait(1);
  ASSERT_FALSE(own.expired());
  EXPECT_EQ(holder.GetImage().GetPicture(), own.lock().get());
  view.node().SetActive(false);
  EXPECT_FALSE(own.expired());
  provider.UnloadUnusedAvatars();
  EXPECT_TRUE(own.expired());
}

class AvatarLooks : public AvatarScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(AvatarLooks, EveryScreenIsWholeAndGivesItsPicturesBack) {
  const std::string& name = GetParam().name;
  setup.player = &GetParam();
  Start();
  Earn(18);
  WinAndGetTo(Reward);
  SaveScreenshot("reward_" + name);
  Tap("ok");
  SaveScreenshot("widget_" + name);
  OpenPane();
  Tap("avatar_7");
  SaveScreenshot("pane_" + name);
  EXPECT_TRUE(IsDrawn("avatar_6"));
  std::weak_ptr<engine::Picture> chosen;
  const auto waiting =
      AvatarsController::Instance().GetUserAvatar([&](auto, auto, const auto& picture) { chosen = picture; });
  EXPECT_FALSE(chosen.expired());
  if (GetParam().screen.profile.name == "tablet") {
    const bool wasInFirstRow = PlaceOf("avatar_4").y == PlaceOf("avatar_0").y;
    EXPECT_EQ(wasInFirstRow, GetParam().isLandscape);
    Do("rotate");
    Wait(1);
    EXPECT_NE(PlaceOf("avatar_4").y == PlaceOf("avatar_0").y, wasInFirstRow);
  }
  ToMenu();
  EXPECT_TRUE(chosen.expired());
}
INSTANTIATE_TEST_SUITE_P(Players, AvatarLooks, testing::ValuesIn(test::Players),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace avatars
