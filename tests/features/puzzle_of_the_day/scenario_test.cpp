// Tests the puzzle of the day by playing the complete game.
#include "tests/support/scenario.h"

#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"
#include "features/puzzle_of_the_day/screens/popup_controller.h"
#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"
#include "game/core/level/level_config.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"
#include "ui/texts/localization_controller.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {
namespace {

using enum base::LevelDifficulty;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr auto LeaderboardScreen = "Sudoku_of_the_day", TutorialScreen = "Sudoku_of_the_day_tutorial",
               ResultPopup = "sd_completed_popup";

template <class T>
T& Get() {
  return core::ProjectContext::Get<T>();
}

class DayPlayer : public test::Scenario {
 public:
  DayPlayer() { setup.features = {{"me", "statistics", "tutorial", "puzzle_of_the_day", "best_scores"}}; }

  static const SudokuOfTheDaySerializableData& GetSavedData() {
    return Get<SudokuOfTheDaySerializationController>().Data();
  }
  static std::pair<int, base::LevelDifficulty> GetLevelIdAndDifficulty() {
    const auto& config = Get<game::CrossSceneData>().Config;
    return {config.LevelId, config.Difficulty};
  }
  void Play() {
    Tap("play_today", 2);
    GetTo("st_game");
    Wait(1);
  }
  // Records a win of today's easy puzzle in `milliseconds`, without playing it.
  void RecordWin(int milliseconds) {
    WaitUntil("the time", [] { return Get<SudokuOfTheDayTimeManager>().TimeIsSet(); });
    const auto day = Get<SudokuOfTheDayModel>().TodayTimestamp();
    Get<SudokuOfTheDayController>().OnSudokuOfTheDayWin(
        PickLevel(Get<SudokuOfTheDayData>().LevelPacks(), Easy, day)->Id, milliseconds, Easy);
  }
  void OpenLeaderboard() {
    Tap("puzzle_of_the_day", 1.5);
    WaitForScreen(LeaderboardScreen);
  }
  std::vector<std::string> TakeEventTexts() {
    std::vector<std::string> eventTexts;
    for (const auto& [name, values] : TakeEvents()) {
      std::string line = name;
      for (const char* key : {"type", "screen", "from", "action", "sd_place"})
        if (const auto value = values.Get(key).AsText()) line += " " + *value;
      eventTexts.push_back(line);
    }
    return eventTexts;
  }
  static std::string GetPlacesText() {
    const auto& model = Get<SudokuOfTheDayModel>();
    return base::Format("{0},{1}", model.LastGlobalPlayerPlace, model.LastLocalPlayerPlace);
  }
};

class DayScenario : public testing::Test, public DayPlayer {};

TEST_F(DayScenario, ShowsTutorialLeaderboardAndResultOfTheFirstWin) {
  setup.overlay = R"({"values": {"best_scores_type": 1}})";
  Start();
  Tap("puzzle_of_the_day");
  WaitForScreen(TutorialScreen);
  EXPECT_TRUE(GetSavedData().TutorialCompleted);
  GetTo("st_game");
  EXPECT_FALSE(Sees("score_title"));  // best scores aren't shown for this puzzle
  EXPECT_THAT(
      TakeEventTexts(),
      testing::IsSupersetOf({"sd_show_banner", "g_screen_action start play", "g_start_anyGame start",
                             "g_tutorial_display sudoku_day st_game", "g_tutorial_finish sudoku_day"}));
  Wait(140);
  Win();
  GetTo("sd_win");
  Wait(3);
  const std::string places = GetPlacesText(), world = Read("world/value"), time = Read("time/value");
  EXPECT_THAT(Texts("country"), ElementsAre("United States", testing::_));
  EXPECT_GT(GetSavedData().PassedLevel.GlobalPlace, Get<SudokuOfTheDayModel>().LastGlobalPlayerPlace);
  Tap("see_all", 1.5);
  EXPECT_THAT(Texts("row_1"), ElementsAre(world, "You", time));
  EXPECT_EQ(Read("date"), "March 10");
  Tap("info");
  GetTo(LeaderboardScreen);
  Tap("back", 1);
  EXPECT_EQ(Screen(), "sd_win");
  EXPECT_THAT(TakeEventTexts(),
              testing::IsSupersetOf(
                  {"g_screen sd_win st_game " + places, "g_screen_action sd_win see_all " + places,
                   "g_screen sd_screen sd_win " + places, "g_screen_action sd_screen about " + places,
                   "g_screen_action sd_screen back " + places,
                   std::string("g_tutorial_display sudoku_day leaderboard")}));

  KillAndStart();
  OpenLeaderboard();
  EXPECT_THAT(Texts("row_1"), ElementsAre(world, "You", time));
  EXPECT_THAT(TakeEventTexts(), testing::AllOf(Contains("g_screen_action start results " + places),
                                               testing::Not(Contains("sd_show_banner"))));
  Back(1.5);
  EXPECT_TRUE(Sees("solved"));

  KillAndStart(test::Day);
  WaitForScreen(ResultPopup);
  Wait(1);
  EXPECT_EQ(Read("world/rank"), base::Format("{0:N0}", GetSavedData().PassedLevel.GlobalPlace));
  EXPECT_THAT(Read("sentence"), HasSubstr("On March 10, you were faster"));
  EXPECT_FALSE(Sees("change"));
  Tap("ok");
  EXPECT_THAT(TakeEventTexts(), Contains(base::Format("g_screen_action sd_completed_popup ok {0},{1}",
                                                      GetSavedData().PassedLevel.GlobalPlace,
                                                      GetSavedData().PassedLevel.LocalPlace)));
  KillAndStart();
  Wait(2);
  EXPECT_TRUE(Screen() == "start" && Sees("play_today"));
  Tap("tab_me");
  Tap("me_statistics");
  Tap(std::string("statistics_") +
      base::ToLower(base::NameOf(static_cast<base::LevelDifficulty>(GetSavedData().PassedLevel.Difficulty))));
  Do("reveal sudoku_of_the_day_won");
  EXPECT_EQ(Read("sudoku_of_the_day_won/figures"), "1");
}

TEST(DayOnTwoDevices, ShowsTheSameLeaderboardsInAllTimeZones) {
  const auto collectLeaderboardTexts = [](const std::string& options, int clockError) {
    DayPlayer player;
    player.setup.options = options;
    player.Start();
    player.Do("clock " + std::to_string(clockError));
    player.RecordWin(200'000);
    player.OpenLeaderboard();
    auto texts = player.Texts("leaderboard");
    player.Tap("United States");
    for (const std::string& text : player.Texts("leaderboard")) texts.push_back(text);
    for (const auto difficulty : {Easy, Hard, Legend})
      texts.push_back(std::to_string(Get<SudokuOfTheDayLevelStarter>().GetLevelConfig(difficulty).LevelId));
    return texts;
  };
  const auto westernTexts = collectLeaderboardTexts("--zone -11:00", 0);
  EXPECT_GT(westernTexts.size(), 50u);
  EXPECT_EQ(westernTexts, collectLeaderboardTexts("--zone +13:00", -3 * 86400));
}

TEST_F(DayScenario, ContinuesAfterAKillAndLocksTheLevelUntilMidnight) {
  Start();
  Play();
  const auto level = GetLevelIdAndDifficulty();
  test::EnterWrongDigit(*this);
  Wait(1);
  KillAndStart();
  ToMenu();
  Play();
  EXPECT_EQ(GetLevelIdAndDifficulty(), level);
  EXPECT_TRUE(Sees("1/3"));

  ToMenu();
  ExpectError("The container ends too early");
  auto& saveManager = Get<game::ISudokuOfTheDaySaveManager>();
  auto& savedLevel = Get<SudokuOfTheDaySerializationController>().Data().SavedLevel;
  EXPECT_TRUE(saveManager.LoadLevelProgress().value().Data);
  ++savedLevel.LevelId;  // as if another puzzle had this id now
  EXPECT_FALSE(saveManager.LoadLevelProgress().value().Data);
  --savedLevel.LevelId;
  savedLevel.LevelData = {1, 2, 3};
  EXPECT_FALSE(saveManager.LoadLevelProgress().value().Data);
  saveManager.ClearSavedProgress();
  EXPECT_FALSE(saveManager.LoadLevelProgress());
  SudokuOfTheDayLevelLocker levelLocker(Get<core::IDataProvider>(), Get<game::LevelProviders>().Default,
                                        Get<SudokuOfTheDayModel>());
  EXPECT_EQ(levelLocker.TryGetLockedLevel().value().LevelId, level.first);
  levelLocker.LockLevel(Get<SudokuOfTheDayLevelStarter>().GetLevelConfig(Legend));
  Wait(1);
  KillAndStart(2 * test::Hour);
  ToMenu();
  Play();
  EXPECT_TRUE(GetLevelIdAndDifficulty().second == Legend && Sees("0/3"));

  test::EnterWrongDigit(*this);
  KillAndStart(test::Day);
  ToMenu();
  Play();
  EXPECT_TRUE(GetLevelIdAndDifficulty().second != Legend && Sees("0/3"));
}

TEST_F(DayScenario, LostPuzzleRestartsWithTheSameLevel) {
  setup.features.reset();
  setup.player = &test::Players[1];
  Start();
  ToMenu();
  SaveScreenshot("day_all_menu");
  Play();
  const auto level = GetLevelIdAndDifficulty();
  for (int mistake = 0; mistake < 3; ++mistake) test::EnterWrongDigit(*this);
  Wait(3);
  SaveScreenshot("day_all_lost");
  KillAndStart();
  ToMenu();
  Play();
  EXPECT_TRUE(GetLevelIdAndDifficulty() == level && Sees("0/3"));
  Win();
  GetTo("sd_win");
  Wait(3);
  GetTo("sd_win");  // closes the popup about the first avatar
  SaveScreenshot("day_all_win");
  Tap("see_all", 1.5);
  Tap("USA");
  SaveScreenshot("day_all_country");
  EXPECT_EQ(Read("first/who"), "Du");
  KillAndStart(test::Day);
  GetTo(ResultPopup);
}

TEST_F(DayScenario, AWinAfterMidnightCountsForTheNewDay) {
  SetNow({2028, 2, 28, 23, 59, 45, base::DateKind::Utc});
  Start();
  Play();
  Do("clock -7200");
  Wait(15);
  Win();
  GetTo("sd_win");
  Tap("see_all", 1.5);
  EXPECT_EQ(Read("date"), "February 29");
  ToMenu();
  EXPECT_TRUE(Sees("solved"));
}

TEST_F(DayScenario, UpdatesTheWidgetAtMidnightAndDelaysTheResult) {
  SetNow({2026, 3, 31, 23, 59, 40, base::DateKind::Utc});
  Start();
  RecordWin(150'000);
  WaitFor("solved", 6);
  Get<ui::WindowsManager>().Open<SudokuOfTheDayPopupController>(
      SudokuOfTheDayPopupConfig{
          .Global = 135, .LastGlobal = 120, .Local = 100, .LastLocal = 250'500, .Rating = 0.249f},
      true);
  Wait(25);
  SaveScreenshot("day_badges");
  EXPECT_EQ(Read("world/change") + " " + Read("country/change"), "15 250K");
  EXPECT_THAT(Texts(), testing::IsSupersetOf({"My country", "Well done! A new puzzle is waiting for you."}));
  EXPECT_EQ(GetSavedData().FinishPopupLastShowTimestamp, 0u);
  Tap("ok", 1.5);
  EXPECT_THAT(Read("sentence"), HasSubstr("March 31"));
  Back(1);
  EXPECT_TRUE(Screen() == "start" && Sees("play_today"));

  const auto firstWin = GetSavedData().PassedLevel;
  RecordWin(900'000);
  EXPECT_EQ(GetSavedData().PrevLevel, firstWin);
  Kill();
  Later(test::Day);
  setup.overlay = R"({"values": {"info": {"country": {"code": "DE"}}}})";
  Start();
  WaitFor("world/change");
  EXPECT_THAT(Texts("country"), ElementsAre("Germany", testing::_));
}

TEST_F(DayScenario, RecoversFromServerErrors) {
  for (const std::string failure : {"500", "hang", "cut", "garbage"}) {
    Launch();
    Do("fail tournaments " + failure);
    WaitFor("connecting");
    WaitFor("reconnect", 6);
    Tap("puzzle_of_the_day");
    EXPECT_TRUE(Screen() == "start" && Sees("connecting")) << failure;
    Do("fail tournaments none");
    WaitFor("play_today");
    Kill();
  }
}

TEST_F(DayScenario, RequestsTheServerTimeWithIncreasingDelays) {
  Start();
  std::vector<int> requestTimes;
  auto& clock = static_cast<base::SimulatedClock&>(*Engine().GetRuntime().clock);
  const double start = clock.Monotonic();
  struct Server final : content::IWebRequestProvider {
    std::function<std::string()> makeResponse;
    void Abort(std::int64_t) override {}
    void AbortAll() override {}
    content::WebRequest Request(engine::Method, std::string, base::Bytes, content::WebRequestOptions,
                                Callback done) override {
      const std::string text = makeResponse();
      done({.Success = true, .Bytes = {text.begin(), text.end()}});
      return {};
    }
  } server;
  const std::array responses{"soon", "9223372036854775807", "-5", " +1700000000\n"};
  server.makeResponse = [&] {
    requestTimes.push_back(static_cast<int>(std::lround(clock.Monotonic() - start)));
    return responses.at(requestTimes.size() - 1);
  };
  SudokuOfTheDayConnectionController connection(Engine(), server, Get<content::IApplication>());
  const SudokuOfTheDayTimeManager time(connection);
  WaitUntil(
      "the time", [&] { return time.TimeIsSet(); }, 40);
  EXPECT_THAT(requestTimes, ElementsAre(0, 2, 12, 30));
  Later(90);
  EXPECT_EQ(time.UtcNow().ToString("yyyy-MM-dd HH:mm:ss"), "2023-11-14 22:14:50");
  clock.Sleep(2 * test::Hour);
  EXPECT_EQ(time.UtcNow().ToString("yyyy-MM-dd HH:mm:ss"), "2023-11-15 00:14:50");

  std::string calledCallbacks;
  connection.TryConnect([&](bool) { calledCallbacks += "a"; }, true);
  connection.RemoveCallback(connection.TryConnect([&](bool) { calledCallbacks += "b"; }, true));
  connection.TryConnect([&](bool) { calledCallbacks += "c"; }, true);
  Wait(1);
  EXPECT_EQ(calledCallbacks, "ac");
}

TEST_F(DayScenario, RestoresTheLevelWhenTheServerTimeIsKnown) {
  Start();
  NewGame();
  ToMenu();
  TakeEvents();
  Play();
  EXPECT_THAT(Reported("g_start_anyGame", "from"), ElementsAre("start"));
  test::EnterWrongDigit(*this);
  const auto restart = [this](const std::string& network, const std::string& screen, double seconds) {
    Later(1);
    Kill();
    Launch();
    Do(network);
    const base::DateTime startTime = Now();
    WaitForScreen(screen, 12);
    EXPECT_LT((Now() - startTime).TotalSeconds(), seconds) << network;
  };
  restart("fail tournaments none", "st_game", 8);
  EXPECT_TRUE(Sees("1/3"));
  restart("fail tournaments hang", "start", 8);
}

TEST_F(DayScenario, ShowsPlacesOnceTheDeviceIsOnline) {
  Start();
  Play();
  Do("network off");
  Win();
  GetTo("sd_win");
  Wait(3);
  EXPECT_TRUE(Sees("world/offline") && !Sees("world/value") && Sees("time/value"));
  Tap("see_all");
  EXPECT_TRUE(Sees("connecting"));
  WaitFor("reconnect", 6);
  Tap("United States");
  EXPECT_FALSE(Sees("connecting") || Sees("row_1"));
  Do("network on");
  Tap("reconnect", 1);
  EXPECT_TRUE(Sees("row_1"));
  Tap("back");
  WaitFor("world/value", 2);

  Do("network off");
  ToMenu();
  WaitFor("reconnect", 8);
  Wait(1);  // until the connection check of the menu has failed
  Do("network on");
  Tap("reconnect", 0.2);
  EXPECT_TRUE(Sees("solved") && !Sees("connecting"));
}

TEST_F(DayScenario, UnknownLevelsHaveNoLeaderboard) {
  Start();
  RecordWin(150'000);
  Get<SudokuOfTheDayController>().OnSudokuOfTheDayWin(60'000, 150'000, Easy);
  EXPECT_EQ(GetSavedData().PassedLevel.GlobalPlace, 0);
  EXPECT_EQ(GetSavedData().Statistic.size(), 1u);
  EXPECT_FALSE(Get<SudokuOfTheDayAnalytics>().GetCurrentData());
  OpenLeaderboard();
  EXPECT_TRUE(Sees("empty") && !Sees("row_1") && !Sees("reconnect"));
}

TEST_F(DayScenario, CachesReportedPlacesForFiveMinutes) {
  SetNow({2026, 3, 10, 9, 57, 0, base::DateKind::Utc});
  Start();
  RecordWin(200'000);
  const auto getPlace = [] { return Get<SudokuOfTheDayAnalytics>().GetCurrentData().value().Global; };
  const int firstPlace = getPlace();
  Later(290);
  EXPECT_EQ(getPlace(), firstPlace);
  Later(11);
  EXPECT_GT(getPlace(), firstPlace);
}

TEST_F(DayScenario, IsAvailableIfEnabledAfterEnoughWins) {
  const std::tuple<const char*, int, bool> cases[] = {
      {R"({"values": {"sudokuoftheday_enable": 0}})", 9, false},
      {R"({"values": {"sudokuoftheday_enable": 0}, "groups": {"ab_sudokuoftheday_new": "ab_sudokuoftheday_new_on"}})",
       0, true},
      {R"({"values": {"sudokuoftheday_wins_count": null}})", 4, false},
      {R"({"values": {"sudokuoftheday_wins_count": null}})", 5, true}};
  Start();
  for (const auto& [overlay, wins, isOffered] : cases) {
    Get<core::GameProfileManager>().SetTotalFinishedLevels(wins);
    setup.overlay = overlay;
    KillAndStart();
    EXPECT_EQ(Sees("puzzle_of_the_day"), isOffered) << overlay << wins;
  }
}

TEST_F(DayScenario, ShippedTablesAreValidAndReplaceOldCopies) {
  Start();
  const base::Path copy = Get<SudokuOfTheDayData>().GetFilePath("sotd_levels_data");
  const auto shipped = base::ReadFile(copy).value();
  base::WriteFileSafely(copy, "of the last version");
  KillAndStart();
  EXPECT_EQ(base::ReadFile(copy), shipped);

  auto& data = Get<SudokuOfTheDayData>();
  EXPECT_EQ(data.PlayersPercentByPlaytime().size(), 24u);
  EXPECT_EQ(data.Settings().TopProbabilityData.probability.size(), 25u);
  for (const std::string& code : data.Countries())
    EXPECT_NE(Get<ui::LocalizationController>().GetValueByKey("country_" + code), "") << code;
  EXPECT_EQ(data.LevelPacks().size(), 7u);
  for (const auto& [difficulty, rows] : data.LevelPacks()) {
    const auto& increases = data.Settings().DiffData.ResultIncreaseByDifficulty.at(difficulty).Values;
    ASSERT_EQ(increases.size(), 24u);
    for (const auto& row : rows) {
      EXPECT_GT(row.Last, MakeScoreSegments(row, increases).at(23));
      EXPECT_TRUE(
          Get<game::LevelProviders>().Default.TryGetLevelData(base::GameMode::Classic, {row.Id, difficulty}));
    }
  }
}

class DayScreens : public testing::TestWithParam<test::Player>, public DayPlayer {};

TEST_P(DayScreens, ShowEverythingForThisPlayer) {
  const auto saveScreenshot = [this](const std::string& name) {
    SaveScreenshot("day_" + name + "_" + GetParam().name);
  };
  setup.player = &GetParam();
  Start();
  RecordWin(400'000);
  KillAndStart(test::Day);
  WaitForScreen(ResultPopup);
  ToMenu();
  saveScreenshot("menu");
  Tap("play_today", 2);
  saveScreenshot("tutorial");
  GetTo("st_game");
  Win();
  GetTo("sd_win");
  Wait(3);
  saveScreenshot("win");
  Tap("see_all", 2);
  saveScreenshot("first");
  EXPECT_TRUE(Sees("first/border") && !Sees("more"));
  Back(1);
  RecordWin(200'000);
  ToMenu();
  saveScreenshot("solved");
  OpenLeaderboard();
  saveScreenshot("board");
  EXPECT_TRUE(Sees("more") && Sees("row_5") && !Sees("row_15"));
  Back(1);
  Do("network off");
  Get<SudokuOfTheDayController>().OpenLeaderboard("start");
  Wait(6);
  saveScreenshot("offline");
  Back(1);
  saveScreenshot("menu_offline");
  Do("network on");
  KillAndStart(test::Day);
  WaitFor("world/change");
  Wait(1);
  saveScreenshot("result");
}
INSTANTIATE_TEST_SUITE_P(Players, DayScreens, testing::ValuesIn(test::Players),
                         [](const auto& player) { return player.param.name; });

}  // namespace

}  // namespace puzzle_of_the_day
