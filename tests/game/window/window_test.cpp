// The window of a level and what opens over it.
#include "core/config_controller.h"
#include "game/window/game_inter_blockers.h"
#include "game/window/game_window_controller.h"
#include "game/window/small_popups.h"
#include "game/window/unlock_difficulty_popup.h"
#include "tests/game/window/player.h"
#include "ui/windows/windows_manager.h"

namespace game {
namespace {

using base::SettingsItemType;

using GameWindowTest = test::PlayedLevel;

TEST_F(GameWindowTest, ClosesWhatIsOpenBeforeTheBackKeyPauses) {
  Open("classic easy");
  Tap("themes");
  Wait(0.5);
  EXPECT_TRUE(Read("brightness").empty());
  Do("key escape");
  EXPECT_FALSE(Sees("Paused"));
  const int given = static_cast<int>(std::ranges::find(Level().CellsVisibilityData, 1) -
                                     Level().CellsVisibilityData.begin());
  Enter(given, 1);
  Wait(0.5);
  const std::string refusal = "This number was given and can’t be changed";
  EXPECT_TRUE(Sees(refusal));
  Do("key escape");
  EXPECT_FALSE(Sees(refusal));
  EXPECT_FALSE(Sees("Paused"));
  Do("key escape");
  Wait(0.5);
  EXPECT_TRUE(Sees("Paused"));
}

TEST_F(GameWindowTest, PausesTheTimerAndGivesAnotherTipEachTime) {
  Open("classic easy");
  std::vector<std::string> tips;
  for (int opening = 0; opening < 6; ++opening) {
    const std::string time = Read("timer");
    Tap("pause");
    Wait(3);
    EXPECT_EQ(Read("time_fact/value"), time);
    tips.push_back(Read("header_room/header"));
    Tap("resume");
    Wait(0.5);
  }
  EXPECT_EQ(tips[5], tips[0]);
  EXPECT_EQ(std::set(tips.begin(), tips.end()).size(), 5u);
}

TEST_F(GameWindowTest, GivesHintsForAVideo) {
  Open("classic easy", R"({"ads": {"rewardedSeconds": 2}})");
  const auto cells = OpenCells();
  Tap(CellName(cells[0]));
  Tap("hint");
  Wait(1);
  EXPECT_EQ(DigitAt(cells[0]), Answer(cells[0]));
  EXPECT_EQ(Read("hint/badge"), "");
  Tap(CellName(cells[1]));
  Tap("hint");
  Wait(1);
  const int time = Seconds("timer");
  Tap("Watch video");
  Wait(5);
  EXPECT_EQ(Read("hint/badge"), "1");
  EXPECT_LE(Seconds("timer"), time + 3) << "it rested meanwhile";
  Tap("hint");
  Wait(1);
  EXPECT_EQ(DigitAt(cells[1]), Answer(cells[1]));
}

// Wherever the cell is, the bubble stands on the screen and its arrow beside the cell.
TEST_F(GameWindowTest, ExplainsRefusedMovesBesideTheirCells) {
  Open("classic easy");
  auto& window = Get<GameWindowController>();
  for (const char* language : {"en", "ar"}) {
    Get<ui::LocalizationController>().SetLanguage(language);
    RunFrames(2);
    for (int cell = 0; cell < 81; ++cell) {
      window.ShowInfoMessage({cell % 9, cell / 9}, true, ReasonType::Preinst_digit);
      Wait(0.4);
      const drive::Screen screen(_engine);
      const base::Rect bubble = screen.Nodes(screen.Find("info"))[0].place;
      const base::Rect pointed = screen.Nodes(screen.Find("arrow"))[0].place;
      const base::Rect place = screen.Nodes(screen.Find(CellName(cell)))[0].place;
      EXPECT_TRUE(bubble.x >= 0 && bubble.Max().x <= 375 && bubble.y >= 0) << language << cell;
      EXPECT_LT((pointed.Center() - place.Center()).Length(), place.width) << language << cell;
      EXPECT_FALSE(bubble.Contains(place.Center())) << language << cell;
    }
  }
}

// --- the beginning of a level

struct WinRates final : IWinRateController {
  float GetWinRate(base::GameMode, base::GameType, base::LevelDifficulty, int) const override {
    return 62.5f;
  }
};

TEST_F(GameWindowTest, BeginsWithAMessageOrWithTheTimer) {
  Open("classic easy", R"({"values": {"start_message": 1}})");
  WinRates rates;
  core::ProjectContext::Current()->Services().BindExisting<IWinRateController>(rates);
  const std::string message = "Only 62.5% of players solve this level";
  const auto open = [&](const std::string& level, bool isWanted) {
    Get<base::ISettings>().SetValue(SettingsItemType::StartMessage, isWanted);
    Do("start " + level);
    Wait(1);
    return Sees(message);
  };
  EXPECT_TRUE(open("classic easy", true));
  Wait(1);
  EXPECT_EQ(Read("timer"), "00:00") << "it waits for the message";
  Do("key escape");
  EXPECT_FALSE(Sees(message));
  Wait(1.5);
  EXPECT_EQ(Read("timer"), "00:01");

  EXPECT_FALSE(open("classic easy", false));
  Wait(1);
  EXPECT_NE(Read("timer"), "00:00");
  Enter(OpenCells()[0], Answer(OpenCells()[0]));
  Tap("back");
  Wait(1);
  Get<base::ISettings>().SetValue(SettingsItemType::StartMessage, true);
  Tap("Continue");
  Wait(1);
  EXPECT_FALSE(Sees(message)) << "he knows this level";
}

// --- advertisements in the middle of a level

struct Inters final : IGameInterController {
  void ResetInterDelay() override {}
  bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty, int) override {
    return trigger == GameInterTriggerType::Numbers;
  }
  void ShowInter(GameInterTriggerType, base::LevelDifficulty, std::function<void()> onComplete) override {
    whenClosed = std::move(onComplete);
  }
  IGameInterAnimation& GetInterAnimation(engine::Node&) override { return animation; }

  struct Animation final : IGameInterAnimation {
    void Setup(Setting with, engine::OpacityGroup&, engine::OpacityGroup&, base::Vec2) override {
      setting = with;
    }
    void Play() override { setting.OnInAnimationComplete(); }
    void PlayBack() override { setting.OnOutAnimationComplete(); }
    void RepositionBadge(base::Vec2) override {}
    Setting setting;
  } animation;
  std::function<void()> whenClosed;
};

TEST_F(GameWindowTest, RestsDuringAnAdvertisementAfterTheLastOfADigit) {
  Open("classic easy");
  Inters inters;
  core::ProjectContext::Current()->Services().BindExisting<IGameInterController>(inters);
  Do("start classic easy");
  Wait(1);
  std::vector<int> ones;
  for (const int cell : OpenCells())
    if (Answer(cell) == 1) ones.push_back(cell);
  for (const int cell : ones) {
    EXPECT_FALSE(inters.whenClosed);
    Enter(cell, 1);
  }
  ASSERT_TRUE(inters.whenClosed);
  const std::string time = Read("timer");
  Wait(3);
  EXPECT_EQ(Read("timer"), time);
  inters.whenClosed();
  Wait(1.5);
  EXPECT_NE(Read("timer"), time);
  Tap("pause");
  Wait(0.5);
  EXPECT_TRUE(Sees("Paused"));
}

struct Celebration final : IGameWindowAnimationBlocker {
  bool IsBlocking() const override { return isBlocking; }
  bool isBlocking = true;
};

TEST(GameInterBlockers, DeferTheFirstRequestUntilNothingMoves) {
  using enum GameInterTriggerType;
  Celebration record;
  GameWindowInterAnimationBlockerController blockers;
  std::vector<GameInterTriggerType> released;
  const auto heard =
      blockers.UnBlocked.Subscribe([&](GameInterTriggerType trigger) { released.push_back(trigger); });
  EXPECT_FALSE(blockers.TrySubscribeToBlocker(Numbers));
  blockers.AddBlocker(record);
  EXPECT_TRUE(blockers.TrySubscribeToBlocker(Cells));
  EXPECT_TRUE(blockers.TrySubscribeToBlocker(Numbers));
  record.isBlocking = false;
  record.UnBlocked.Invoke();
  record.UnBlocked.Invoke();
  EXPECT_EQ(released, std::vector{Cells});
  EXPECT_FALSE(blockers.TrySubscribeToBlocker(Numbers));
}

// --- what the rest of the game hears of it

class CourseTest : public test::PlayedLevel {
 protected:
  void Follow() {
    auto& signals = Get<base::GlobalSignals>();
    const auto follow = [this](auto& signal, const char* name) {
      _following.push_back(signal.Subscribe([this, name](const auto&...) {
        AddEvents();
        _heard.emplace_back(name);
      }));
    };
    follow(signals.NewGameStarted, "NewGame");
    follow(signals.PreLevelStarted, "PreLevelStarted");
    follow(signals.LevelStarted, "LevelStarted");
    follow(signals.LevelFailed, "LevelFailed");
  }
  // Signals and events of levels since the last time, in their order.
  std::vector<std::string> Heard() {
    AddEvents();
    return std::exchange(_heard, {});
  }

 private:
  void AddEvents() {
    for (const platform::NativeCall& call : Get<platform::NativeStandIn>().TakeCalls()) {
      if (call.method != "Analytics.AnalyticsSendEvent") continue;
      const auto& id = std::get<std::string>(call.arguments[0]);
      if (id.starts_with("g_") && !id.starts_with("g_screen")) _heard.push_back(id);
    }
  }
  std::vector<std::string> _heard;
  std::vector<base::Subscription> _following;
};

TEST_F(CourseTest, IsTold) {
  using Course = std::vector<std::string>;
  Open("classic easy");
  Follow();
  Heard();
  Do("start classic easy");
  Wait(1);
  EXPECT_EQ(Heard(),
            (Course{"g_game_quit", "NewGame", "PreLevelStarted", "g_start_anyGame", "LevelStarted"}));
  const auto cells = OpenCells();
  Enter(cells[0], Answer(cells[0]));
  Tap("back");
  Wait(1);
  EXPECT_EQ(Heard(), Course{"g_game_quit"});
  Tap("Continue");
  Wait(1);
  EXPECT_EQ(Heard(), (Course{"PreLevelStarted", "g_game_continue", "LevelStarted"}));
  Tap("pause");
  Wait(1);
  Tap("resume");
  EXPECT_EQ(Heard(), (Course{"g_pause_anyGame", "g_pause_off_anyGame"}));
  for (const int cell : {1, 2, 3}) Enter(cells[cell], Wrong(cells[cell]));
  EXPECT_EQ(Heard(), (Course{"g_show_game_over", "LevelFailed"}));
  Wait(1);
  Tap("New game");
  Wait(1);
  Tap("Restart");
  Wait(2);
  EXPECT_EQ(Heard(), (Course{"NewGame", "PreLevelStarted", "g_start_anyGame", "LevelStarted"}))
      << "a lost level is not left";
}

// --- news

TEST_F(GameWindowTest, OffersADifficultyThatIsNew) {
  Open("classic easy");
  auto& windows = Get<ui::WindowsManager>();
  const auto open = [&](base::LevelDifficulty difficulty, int neededLevels) {
    windows.Open<UnlockDifficultyPopupController>(UnlockDifficultySettings{difficulty, neededLevels}, true);
    Wait(1);
  };
  open(base::LevelDifficulty::Expert, 1);
  EXPECT_TRUE(Sees("You have won a game on Hard. Now try the next level!"));
  Tap("Later");
  Wait(1);
  open(base::LevelDifficulty::Evil, 3);
  EXPECT_TRUE(Sees("You have won 3 games on Expert. Now try the next level!"));
  const drive::Screen screen(_engine);
  int unlocked = 0, isNew = 0, locked = 0;
  for (const drive::SeenNode& node : screen.Nodes(screen.Find("items"))) {
    unlocked += node.name == "unlocked";
    isNew += node.name == "open";
    locked += node.name == "locked";
  }
  EXPECT_EQ((std::array{unlocked, isNew, locked}), (std::array{4, 1, 2}));
  Tap("Try it");
  Wait(2);
  EXPECT_EQ(Read("difficulty"), "Evil");
}

TEST_F(GameWindowTest, TellsOfDifficultiesThatHaveLeft) {
  Open("classic easy");
  int answers = 0;
  const auto open = [&](base::LevelDifficulty instead) {
    OpenFastGiantDeletePopup(Get<ui::WindowsManager>(), {instead, [&answers] { ++answers; }});
    Wait(1);
  };
  open(base::LevelDifficulty::Undefined);
  EXPECT_FALSE(Sees("Close"));
  Tap("OK");
  Wait(1);
  open(base::LevelDifficulty::Extreme);
  Tap("Try now");
  Wait(2);
  EXPECT_EQ(Read("difficulty"), "Extreme");
  EXPECT_EQ(answers, 2);
}

// --- tablets

class TabletWindowTest : public test::PlayedLevel {
 protected:
  TabletWindowTest() : PlayedLevel({.device = engine::DeviceProfile::Tablet()}) {}
};

TEST_F(TabletWindowTest, KeepsTheGameWhenItIsTurned) {
  Open("classic easy");
  const auto cells = OpenCells();
  Tap("notes");
  Enter(cells[0], 4);
  Tap(CellName(cells[1]));
  const std::string time = Read("timer");
  for (int turn = 0; turn < 2; ++turn) {
    Do("rotate");
    EXPECT_EQ(Read("timer"), time);
    EXPECT_EQ(Read("notes/badge"), "On");
    EXPECT_EQ(Read(CellName(cells[0]) + "/notes"), "4");
    // The cell is still selected, and fingers find the board where it is now.
    Tap("digit_" + std::to_string(turn + 1));
    EXPECT_EQ(Read(CellName(cells[1]) + "/notes"), turn == 0 ? "1" : "12");
    const drive::Screen screen(_engine);
    const base::Rect area = screen.Nodes(screen.Find("game_area"))[0].place;
    const base::Rect cell = screen.Nodes(screen.Find("cell_0_0"))[0].place;
    EXPECT_NEAR(cell.x, area.x, 3);
    EXPECT_NEAR(cell.y, area.y, 3);
    EXPECT_NEAR(cell.width, area.width / 9, 1);
  }
}

TEST_F(TabletWindowTest, PausesUnderTheOptions) {
  Open("classic easy");
  Tap("options");
  Wait(1);
  const std::string time = Read("timer");
  Wait(3);
  EXPECT_EQ(Read("timer"), time);
  Tap("Done");
  Wait(2);
  EXPECT_NE(Read("timer"), time);
}

}  // namespace
}  // namespace game
