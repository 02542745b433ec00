/*
 * Plays through the avatars feature in the running game, from the win that unlocks an avatar to
 * its upload, with a simulated server, clock and network. A test first fills in the setup, which
 * takes effect at the next start, then taps through screens and reads their texts. Progress is
 * often added directly through the controller to save playing many levels. Expected numbers follow
 * from the costs in the simulated catalogue: the first avatar costs 1 win, and the next two cost 3
 * each. The last fixtures reuse these helpers for leaderboard rows and for screenshots with
 * different players.
 */
#include "tests/support/scenario.h"

#include "base/time_utils.h"
#include "engine/engine.h"
#include "features/avatars/host/player_avatar_view.h"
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

constexpr const char* RewardScreenId = "avatars_reward_screen";
// In this configuration, avatars cost points instead of wins.
constexpr const char* ConfigWithPoints = "holiday";

class AvatarScenario : public test::ScenarioTest {
 protected:
  // Limits the game to the two features that these tests need. A test can replace the list before
  // it starts the game.
  AvatarScenario() { setup.features = {{"me", "avatars"}}; }

  // Looks the store up on each call, so it also works after the game has been restarted.
  static AvatarsDataController& Store() { return AvatarsController::Instance().DataController(); }
  // Adds wins whose animations and popups count as already seen.
  static void AddWinsWithoutPopups(std::uint32_t wins) {
    auto& avatars = ProjectContext::Get<ISudokuAvatarsController>();
    avatars.AddProgress(wins);
    avatars.ResetRewardPopups();
    // There is no avatar in progress once all are unlocked.
    if (auto* avatar = test::FindAvatarInProgress(Store())) avatar->UpdateLastWidgetProgress();
  }
  static std::uint32_t GetCostOfAllAvatars() {
    std::uint32_t wins = 0;
    for (const AvatarBasicModel& avatar : Store().Data.BasicModels) wins += avatar.GetProgress().Required;
    return wins;
  }
  // The tab may open the avatars pane directly. If it doesn't, the entry in the tab leads there.
  void OpenAvatarsPane() {
    ToMenu();
    Tap("tab_me");
    if (!Sees("avatars_pane")) Tap("me_avatars");
  }
  void WinLevelAndGoTo(const std::string& screen) {
    NewGame();
    Win();
    GetTo(screen);
    Wait(1);
  }
  // Searches just the window on top, which must contain a node with this name.
  bool IsPictureShown(const std::string& name) {
    const engine::Node* node = ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView()->FindDeep(name);
    return node->GetInChildren<AvatarsSpriteContainer>()->GetState() == ui::PictureHolder::State::Shown;
  }
  // Reads the avatars that the simulated server has stored. The result maps their ids to the times at which
  // the player obtained them.
  std::map<std::int64_t, std::int64_t> ReadServerAvatars() {
    std::map<std::int64_t, std::int64_t> timesById;
    // Starts one level above the test's folder and merges the avatars of all matching files, so an
    // avatar that is stored twice is noticed even if the copies are in different files.
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folder().parent_path())) {
      if (!file.path().parent_path().string().ends_with("profile/avatars")) continue;
      const core::Json storedAvatars = core::Json::Parse(base::ReadText(file.path()).value()).value();
      for (const core::Json& avatar : storedAvatars.Items()) {
        const std::int64_t id = avatar.Get("id").AsInteger().value();
        EXPECT_FALSE(timesById.contains(id)) << "stored twice";
        timesById[id] = avatar.Get("obtained_at").AsInteger().value();
      }
    }
    return timesById;
  }
};

// The first avatar costs one win, so the widget then shows the second avatar, which needs three.
TEST_F(AvatarScenario, TheFirstWinUnlocksAnAvatar) {
  const auto allFeatures = std::nullopt;
  setup.features = allFeatures;
  Start();
  WinLevelAndGoTo(RewardScreenId);
  EXPECT_THAT(Texts(), ElementsAre("New avatar!", "Show off your new avatar", "Use it now", "Later"));
  Tap("ok");
  EXPECT_THAT(Texts("avatars_widget"), ElementsAre("Next avatar", "Win games to unlock", "0 of 3"));
  PlayAndWin();
  EXPECT_EQ(Read("avatars_widget/card/progress"), "1 of 3");
}

TEST_F(AvatarScenario, TheAvatarsPaneShowsTheSavedProgress) {
  Start();
  constexpr std::uint32_t CostOfFirstAvatar = 1, WinsForSecondAvatar = 1;
  // The second win goes to avatar 2 and has to be there after the restart as "1 of 3".
  AddWinsWithoutPopups(CostOfFirstAvatar + WinsForSecondAvatar);
  AvatarsController::Instance().SetUserAvatar(1, AvatarType::Basic);
  KillAndStart();
  OpenAvatarsPane();
  // A fixed date works here because the game runs on a simulated clock.
  const std::string today = "03/10/2026";
  EXPECT_THAT(Texts("avatar_1"), ElementsAre("Received", today));
  EXPECT_THAT(Texts("avatar_2"), ElementsAre("1 of 3"));
  EXPECT_TRUE(Sees("avatar_1/avatar/selector/chosen"));
  EXPECT_TRUE(IsPictureShown("user_avatar"));
}

TEST_F(AvatarScenario, TheBackKeyClosesARewardScreenWithoutSelectingTheNewAvatar) {
  // One win for the first avatar and two of three for the second, so the next level unlocks it.
  constexpr std::uint32_t WinsBeforeSecondAvatar = 3;
  Start();
  AddWinsWithoutPopups(WinsBeforeSecondAvatar);
  AvatarsController::Instance().SetUserAvatar(1, AvatarType::Basic);
  WinLevelAndGoTo(RewardScreenId);
  Back();
  EXPECT_EQ(Screen(), "st_win");
  EXPECT_EQ(Store().Data.UserAvatarId, 1u);
  // Closing the screen doesn't reject the avatar: it is stored on the server like the first one.
  EXPECT_THAT(ReadServerAvatars(), SizeIs(2));
}

TEST_F(AvatarScenario, ATapSelectsAnUnlockedAvatar) {
  Start();
  AddWinsWithoutPopups(1);
  OpenAvatarsPane();
  EXPECT_FALSE(Sees("segments")) << "there is only one kind of avatar";
  Tap("avatar_1");
  EXPECT_EQ(Store().Data.UserAvatarId, 1u);
  const std::string defaultAvatar = "avatar_0";
  Tap(defaultAvatar);
  EXPECT_FALSE(IsPictureShown("user_avatar")) << "the default avatar has no picture";
}

TEST_F(AvatarScenario, ATapOnALockedAvatarExplainsHowToGetIt) {
  Start();
  AddWinsWithoutPopups(2);
  OpenAvatarsPane();
  Tap("avatar_2");
  EXPECT_EQ(Read("tooltip"), "Wins needed: 2");
  Tap("avatar_2", 1);
  Wait(0.6);
  // The time of the tooltip counts from the first tap, so it is gone by now although the avatar
  // was tapped again.
  EXPECT_FALSE(Sees("tip")) << "the second tap hasn't restarted its time";
  // Avatar 3 can't collect wins before avatar 2 is complete, so its text names no number.
  Tap("avatar_3");
  EXPECT_EQ(Read("tooltip"), "Unlocks later");
  EXPECT_EQ(Store().Data.UserAvatarId, DefaultAvatarId);
}

TEST_F(AvatarScenario, TheAvatarsPaneReportsWhichAvatarsAreTapped) {
  Start();
  AddWinsWithoutPopups(2);
  OpenAvatarsPane();
  EXPECT_EQ(TakeEvents("avatar_screen").at(0).ToText(),
            R"({"placement":"me_screen","screen":"avatars_basic"})");
  // The events come in the order of these taps. The default avatar is reported as unlocked, with
  // the id 0.
  for (const char* avatar : {"avatar_1", "avatar_2", "avatar_3", "avatar_0"}) Tap(avatar);
  std::vector<std::string> actions;
  for (const core::Json& event : TakeEvents("avatar_screen_action"))
    actions.push_back(*event.Get("action").AsText() + " " + event.Get("avatar_id").ToText());
  EXPECT_THAT(actions,
              ElementsAre("avatar_unlocked 1", "avatar_progress 2", "avatar_locked 3", "avatar_unlocked 0"));
}

TEST_F(AvatarScenario, ALineSeparatesTheHeaderFromTheScrolledAvatars) {
  Start();
  OpenAvatarsPane();
  EXPECT_FALSE(Sees("viewer/line"));
  const std::string avatarBelowTheScreen = "avatar_18";
  // The avatar is out of view, so the pane has to scroll before it can be tapped.
  Tap(avatarBelowTheScreen);
  EXPECT_TRUE(Sees("viewer/line"));
}

TEST_F(AvatarScenario, ExcessPointsAreShownForTheNextAvatar) {
  setup.config = ConfigWithPoints;
  Start();
  NewGame();
  Win();
  const AvatarBasicModelProgress nextAvatar = test::FindAvatarInProgress(Store())->GetProgress();
  // Without excess points, the text below would not show that they were passed on.
  ASSERT_GT(nextAvatar.Current, 0u) << "a win must give more points than the first avatar costs";
  // Builds the expected text with the game's own localisation, so the test doesn't depend on the
  // exact score.
  WaitFor(AvatarsController::Instance().LocalizationController().GetProgressTextLocalized(
      nextAvatar.Current, nextAvatar.Required));
}

TEST_F(AvatarScenario, AHighScoreOpensSeveralRewardScreens) {
  setup.config = ConfigWithPoints;
  Start();
  TakeEvents();
  NewGame();
  constexpr std::uint32_t PointsForTwoAvatars = 32'000;
  // Added before the level is won, so both rewards are waiting when the win screen opens. The
  // screens come one after the other, in the order of the avatars.
  ProjectContext::Get<ISudokuAvatarsController>().AddProgress(PointsForTwoAvatars);
  Win();
  for (const AvatarId id : {1, 2}) {
    WaitForScreen(RewardScreenId);
    Tap("ok", 0);
    EXPECT_EQ(Store().Data.UserAvatarId, id);
  }
  GetTo("st_win");
  EXPECT_THAT(Texts("avatars_widget"), Contains("Earn points"));
  EXPECT_THAT(TakeEvents("game_handled_exception"), IsEmpty())
      << "the game reports an error if the server's catalogue counts wins instead of points";
}

TEST_F(AvatarScenario, AvatarsEarnedOfflineAreUploadedOnceWithTheirDate) {
  setup.options = "--offline --zone +09:00";
  Start();
  NewGame();
  Win();
  // The uploaded time is the local time of the win, written as if it were a timestamp: a win at
  // 12:00 UTC is stored as 21:00 in this zone.
  const double localTimeOfWin = static_cast<double>(base::ToUnixTimestamp(Now())) + 9 * test::Hour;
  // Replaces the options as a whole, so the time zone has to be repeated when the game goes
  // online.
  setup.options = "--zone +09:00";
  KillAndStart(3 * test::Day);
  EXPECT_EQ(test::FindPendingReward(Store()), nullptr) << "a reward that was not shown is dropped";
  const auto serverAvatars = ReadServerAvatars();
  ASSERT_THAT(serverAvatars, SizeIs(1));
  // The game comes back three days later, but the date has to be that of the win and not of the
  // upload.
  const std::int64_t uploadedTime = serverAvatars.at(1);
  EXPECT_NEAR(static_cast<double>(uploadedTime), localTimeOfWin, 10);
}

TEST_F(AvatarScenario, TheServerRestoresAvatarsAfterTheirFilesWereDeleted) {
  // 1 + 3 + 3 wins.
  constexpr std::uint32_t CostOfThreeAvatars = 7;
  const auto readObtainedTime = [this] {
    constexpr std::int64_t FirstAvatar = 1;
    return ReadServerAvatars().at(FirstAvatar);
  };
  Start();
  AddWinsWithoutPopups(CostOfThreeAvatars);
  Wait(1);
  // A copy, because the store is cleared below.
  const std::vector<AvatarBasicModel> previousAvatars = Store().Data.BasicModels;
  const std::int64_t obtainedTime = readObtainedTime();
  // The path has to be read while the game is running. The folder is deleted after the game has
  // stopped, so that the game can't use it meanwhile.
  const base::Path resources = ProjectContext::Get<core::ApplicationFolders>().OpsResources();
  Store().Clear();
  Kill();
  std::filesystem::remove_all(resources);
  StayAwayFor(test::Day);
  Start();
  EXPECT_EQ(Store().Data.BasicModels, previousAvatars);
  // The restored avatars must not replace the first date on the server with a new one.
  EXPECT_EQ(readObtainedTime(), obtainedTime);
}

TEST_F(AvatarScenario, ARewardThatWasNotShownIsDiscarded) {
  Start();
  auto& avatars = ProjectContext::Get<ISudokuAvatarsController>();
  avatars.AddProgress(1);
  ASSERT_NE(test::FindPendingReward(Store()), nullptr);
  // Updating the popup outside the normal path to the reward screen drops the reward that was
  // waiting.
  AvatarsWinScreenPopup(Engine(), avatars).UpdateValues();
  EXPECT_EQ(test::FindPendingReward(Store()), nullptr);
}

// Progress is kept between the rounds, and each round adds three wins and one more avatar: 3 wins
// are enough for the first, 6 for the second (1 + 3), and 9 for the third (1 + 3 + 3).
TEST_F(AvatarScenario, ServerErrorsNeitherLoseNorDuplicateAvatars) {
  std::size_t expectedCount = 0;
  for (const std::string failure : {"500", "hang", "cut", "garbage", "slow"}) {
    SCOPED_TRACE(failure);
    // Each unreadable response logs an error.
    if (failure == "garbage") {
      // Seven responses in total. The numbers follow from the requests that the game makes, so a
      // new request or retry changes them.
      constexpr int CataloguesAtStartup = 2, CataloguesInPane = 2, Profiles = 1, UploadAttempts = 2;
      constexpr int UnreadableResponses = CataloguesAtStartup + CataloguesInPane + Profiles + UploadAttempts;
      for (int i = 0; i < UnreadableResponses; ++i) ExpectError("VardSerializer");
    }
    // Launches without waiting for the start screen, so that the failures are in place before the
    // game gets its first answers.
    Launch();
    for (const std::string service : {"avatars", "profile", "cdn"}) Do("fail " + service + " " + failure);
    WaitForScreen("start");
    AddWinsWithoutPopups(3);
    OpenAvatarsPane();
    ++expectedCount;
    EXPECT_EQ(Read("avatar_1"), "Received") << "its picture is part of the game";
    // The restart gives the game another chance to upload. After it, the server must have one more
    // avatar, and ReadServerAvatars also checks that none is stored twice.
    KillAndStart();
    EXPECT_THAT(ReadServerAvatars(), SizeIs(expectedCount));
    Kill();
  }
}

TEST_F(AvatarScenario, TheWidgetOffersToRetryWhileOffline) {
  setup.options = "--offline";
  Start();
  // Seven wins unlock the first three avatars, so the widget needs the picture of the fourth,
  // which can't be downloaded offline.
  AddWinsWithoutPopups(7);
  PlayAndWin();
  EXPECT_EQ(Read("avatars_widget"), "Tap to see the next avatar");
  Tap("avatars_widget");
  EXPECT_THAT(Texts("toast"),
              ElementsAre("No connection", "Connect to the internet to see the next avatar."));
  SaveScreenshot("widget_offline");
  // The second tap comes while the toast is still open and must not extend its time.
  Tap("avatars_widget", 4.9);
  EXPECT_FALSE(Sees("toast")) << "five seconds after the first tap";
  Do("network on");
  // The device is online again, but the download still fails, so the tap has to bring the toast
  // back. Closing it in the next step fails if it isn't there.
  Do("fail cdn 400");
  Tap("avatars_widget");
  Tap("toast/close");
  EXPECT_FALSE(Sees("toast"));
  Do("fail cdn none");
  Tap("avatars_widget");
  EXPECT_EQ(Read("avatars_widget"), "Next avatar");
  EXPECT_TRUE(IsPictureShown("avatars_widget"));
}

TEST_F(AvatarScenario, TheWidgetIsHiddenAfterTheLastAvatar) {
  Start();
  // Leaves one win to go, so the next level unlocks the last avatar.
  AddWinsWithoutPopups(GetCostOfAllAvatars() - 1);
  WinLevelAndGoTo(RewardScreenId);
  Tap("close");
  EXPECT_EQ(Screen(), "st_win");
  EXPECT_FALSE(Sees("avatars_widget"));
  OpenAvatarsPane();
  const std::string lastAvatar = "avatar_" + std::to_string(Store().Data.BasicModels.back().Id);
  Tap(lastAvatar);
  EXPECT_TRUE(IsPictureShown(lastAvatar));
  EXPECT_TRUE(IsPictureShown("user_avatar"));
}

TEST_F(AvatarScenario, AvatarsAreDisabledByAnyOfTheirSettings) {
  // Each case has a change to the configuration and the error that the game should report. An
  // empty text means that the avatars are switched off without an error.
  const std::pair<const char*, const char*> cases[]{
      {R"({"values": {"avatars_enabled": 2}})", ""},
      {R"({"values": {"avatars_enabled": null}})", ""},
      {R"({"values": {"avatars_type": null}})", ""},
      {R"({"values": {"avatars_type": 3}})", "avatars_type: 3"},
      {R"({"features": {"Avatars": false}})", ""},
      {R"({"features": {"Me": false}})", "avatars without me window"}};
  for (const auto& [overlay, expectedReport] : cases) {
    setup.overlay = overlay;
    Start();
    EXPECT_FALSE(ProjectContext::Get<ISudokuAvatarsController>().IsEnabledAndValid()) << overlay;
    // The controller stays available and says that it is disabled, but the provider isn't
    // registered. Code that uses the provider has to expect null.
    EXPECT_EQ(ProjectContext::GetInstance<IAvatarsProvider>(), nullptr);
    // Joins the reports of all events, so an additional error also makes the comparison fail.
    std::string actualReport;
    for (const core::Json& event : TakeEvents("game_handled_exception"))
      actualReport += *event.Get("object").AsText();
    EXPECT_EQ(actualReport, expectedReport);
    Quit();
  }
}

TEST_F(AvatarScenario, TheAvatarsPaneReleasesItsPictures) {
  Start();
  AddWinsWithoutPopups(1);
  AvatarsController::Instance().SetUserAvatar(1, AvatarType::Basic);
  OpenAvatarsPane();
  // A weak pointer shows when the picture is released without keeping it in memory itself.
  std::weak_ptr<engine::Picture> userPicture;
  const auto subscription = AvatarsController::Instance().GetUserAvatar(
      [&](auto, auto, const auto& picture) { userPicture = picture; });
  EXPECT_FALSE(userPicture.expired());
  ToMenu();
  EXPECT_TRUE(userPicture.expired());
}

// Adds an avatar view like those in the rows of a leaderboard.
class LeaderboardAvatarScenario : public AvatarScenario {
 protected:
  // Starts the game with the first avatar selected, and loads its picture.
  void SetUp() override {
    Start();
    AddWinsWithoutPopups(1);
    AvatarsController::Instance().SetUserAvatar(1, AvatarType::Basic);
    // The view is placed in the window that is on top, as no leaderboard is open.
    engine::Node& window = *ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView();
    _rowAvatar = Provider().TournamentAvatarTemplate().Make<PlayerAvatarView>(window);
    // The request runs when it is called with a callback. The subscription is kept in a member
    // because it has to outlive this method.
    _subscription = CreateOwnPictureRequest()([this](const auto& picture) { _ownPicture = picture; });
    Wait(1);
  }
  static IAvatarsProvider& Provider() { return ProjectContext::Get<IAvatarsProvider>(); }
  static engine::PictureRequest CreateOwnPictureRequest() {
    const bool isPlayer = true;
    constexpr std::int64_t TournamentId = 1;
    return Provider().GetSprite("me", isPlayer, TournamentId);
  }

  base::Ref<PlayerAvatarView> _rowAvatar;
  // Doesn't own the picture, so the tests can see when the game lets go of it.
  std::weak_ptr<engine::Picture> _ownPicture;
  base::Subscription _subscription;
};

TEST_F(LeaderboardAvatarScenario, TheAvatarThatWasRequestedLastIsShown) {
  const auto& shownPicture = *_rowAvatar->node().GetInChildren<AvatarsSpriteContainer>();
  constexpr AvatarId NotYetDownloaded = 18;
  _rowAvatar->Show(AvatarsController::Instance().GetAvatar(NotYetDownloaded, AvatarType::Basic));
  // The download has begun but hasn't delivered a picture yet.
  EXPECT_EQ(shownPicture.GetState(), ui::PictureHolder::State::Empty);
  // The second request must win even if the first download finishes during the wait.
  _rowAvatar->Show(CreateOwnPictureRequest());
  Wait(1);
  // If the picture were gone, lock() would give null, and the comparison below could succeed with
  // two null pointers.
  ASSERT_FALSE(_ownPicture.expired());
  EXPECT_EQ(shownPicture.GetImage().GetPicture(), _ownPicture.lock().get());
}

TEST_F(LeaderboardAvatarScenario, PicturesOfHiddenRowsStayInMemoryUntilTheyAreUnloaded) {
  _rowAvatar->Show(CreateOwnPictureRequest());
  Wait(1);
  // Hiding a row keeps its picture, so the row can be shown again without loading. Just the
  // explicit call below releases it.
  _rowAvatar->node().SetActive(false);
  EXPECT_FALSE(_ownPicture.expired());
  Provider().UnloadUnusedAvatars();
  EXPECT_TRUE(_ownPicture.expired());
}

class AvatarScreenshots : public AvatarScenario, public testing::WithParamInterface<test::Player> {
 protected:
  // Rotates the tablet, and checks that the first row of the avatars pane has more than four avatars only in
  // landscape.
  void ExpectMoreColumnsInLandscape(bool isLandscape) {
    // The default avatar comes first, so avatar_4 is the fifth cell. It has the same height as
    // avatar_0 only if a row holds at least five. The positions are read again on each call, so
    // this also works after the rotation.
    const auto hasFifthColumn = [this] { return PlaceOf("avatar_4").y == PlaceOf("avatar_0").y; };
    EXPECT_EQ(hasFifthColumn(), isLandscape);
    Do("rotate");
    Wait(1);
    EXPECT_EQ(hasFifthColumn(), !isLandscape);
  }
};

TEST_P(AvatarScreenshots, AllScreensShowTheirPictures) {
  const std::string& name = GetParam().name;
  // With 18 wins, the next win completes the sixth avatar.
  constexpr std::uint32_t WinsBeforeSixthAvatar = 18;
  setup.player = &GetParam();
  Start();
  AddWinsWithoutPopups(WinsBeforeSixthAvatar);
  WinLevelAndGoTo(RewardScreenId);
  SaveScreenshot("reward_" + name);
  Tap("ok");
  SaveScreenshot("widget_" + name);
  OpenAvatarsPane();
  const std::string newAvatar = "avatar_6", lockedAvatar = "avatar_7";
  // Opens the tooltip for the screenshot and leaves the selection as it is.
  Tap(lockedAvatar);
  SaveScreenshot("pane_" + name);
  EXPECT_TRUE(IsPictureShown(newAvatar));
  if (GetParam().screen.profile.name == "tablet") ExpectMoreColumnsInLandscape(GetParam().isLandscape);
}
// Runs the test once for each player. The printed form of a player becomes part of the test name,
// so it has to be unique and consist of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Players, AvatarScreenshots, testing::ValuesIn(test::Players),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace avatars
