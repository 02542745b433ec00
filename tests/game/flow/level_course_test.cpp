// Tests which functions of an `IGameStrategy` are called during a level. There is one strategy for each type
// of level, such as the daily challenge.
#include <gmock/gmock.h>

#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using base::GameType;
using testing::ElementsAre;

// Writes one entry for each call and does nothing else, so the order in the log comes from the
// callers, GameTypeController and LevelController. The tests compare these texts literally, so a
// changed text needs a change in the tests too.
struct FakeStrategy final : IGameStrategy {
  FakeStrategy(Log& sharedCalls, GameType type) : calls(sharedCalls) {
    // The creation is an entry as well, which shows whether a strategy was reused or built again.
    // The log belongs to the fixture because a strategy can be replaced in the middle of a test.
    calls.push_back("created for " + std::string(base::NameOf(type)));
  }

  void LoadMainScreen(ui::WindowsManager&, const std::string& from, const ILevelMetaInfo*) override {
    calls.push_back("main screen " + from);
  }
  void LoadMainScreenOnForceQuit(ui::WindowsManager&, const ILevelMetaInfo*) override {
    calls.push_back("forced main screen");
  }
  void LoadDefaultMainScreen(ui::WindowsManager&, const std::string& from) override {
    calls.push_back("menu " + from);
  }
  void OnLoadMainScreen(ui::WindowsManager&) override { calls.push_back("loaded"); }
  void OnUnloadMainScreen() override { calls.push_back("unloaded"); }
  void SetStatusBar() override { calls.push_back("status bar"); }
  void ForceQuitStart(ProjectScenes) override { calls.push_back("force quit"); }
  void WinScreenNextLevel(const WinScreenData&) override { calls.push_back("next"); }
  void OnBackButtonClick(const std::string& from) override { calls.push_back("back " + from); }
  void SetupInGameBar(InGameBarModel&, const ILevelMetaInfo*) override { calls.push_back("set up bar"); }
  void OnLevelStarted(const LevelConfig&, const ILevelMetaInfo*) override {
    calls.push_back("level started");
  }
  void OnLevelProgressChanged(const ILevelMetaInfo*, float progress) override {
    // Tells a reset to exactly 0, which follows a lost level, from any other progress.
    calls.push_back(progress == 0 ? "progress reset" : "progress changed");
  }
  void OnLevelFailed(const LevelData* data, const ILevelMetaInfo*, float) override {
    // Missing data gets a text of its own, so a test that expects "level failed" also proves that
    // the data was passed.
    calls.push_back(data ? "level failed" : "level failed without data");
  }
  void OnSecondChance(const ILevelMetaInfo*) override { calls.push_back("second chance"); }
  void OnLevelCompleted(const LevelConfig&, const LevelData*, const ILevelMetaInfo*) override {
    calls.push_back("level completed");
  }
  void SaveProgress(const ILevelMetaInfo*, const BoardModel&) override { calls.push_back("save game"); }
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig&, const ILevelMetaInfo*) override {
    calls.push_back("load saved game");
    // Reports that there is no saved game, so StartLevel begins with an untouched board.
    return {};
  }
  void ClearProgress(const LevelConfig&, const ILevelMetaInfo*) override {
    calls.push_back("delete saved game");
  }
  void ChangedSaveOnNewGame(const LevelConfig&, const ILevelMetaInfo*) override {
    calls.push_back("replace saved game");
  }
  void AddCompletedLevel(const BoardModel&, const ILevelMetaInfo*) override {
    calls.push_back("add completed level");
  }
  void UpdateTotalFinishedLevels() override { calls.push_back("count finished level"); }

  Log& calls;
};

class GameStrategyTest : public testing::Test {
 protected:
  // Returns the recorded calls to the strategies, and clears the record.
  Log TakeCalls() { return std::exchange(_calls, {}); }

  // Starts a level like the game does.
  void StartLevel() {
    const LevelConfig config = CreateSampleLevel(GameMode::Classic);
    // The request comes first because it selects the strategy that receives the calls after it. A
    // null info counts as the default type, for which the strategy already exists.
    _games.RequestGameStart(config, nullptr, nullptr);
    _games.UpdateData(config, nullptr, nullptr);
    _games.ChangedSaveOnNewGame();
    _game.CreateControllers();  // creates the board
    // Needs the board, so it can't be created before CreateControllers has run.
    _level = std::make_unique<LevelController>(
        *_game.board,
        LevelServices{_game.signals, _game.settings, _game.rules, _games, _game.fakeServices,
                      _game.fakeServices, nullptr, _game.fakeServices, _game.events, _game.points});
    _level->Initialize(config, nullptr);
    InGameBarModel bar;
    _games.SetupInGameBar(bar);
    _games.OnLevelStarted();
    // This form of shared_ptr points to the data but shares the ownership of the whole board
    // model. The data therefore stays valid as long as the pointer is held, and it is never
    // deleted on its own.
    _games.UpdateLevelData(std::shared_ptr<LevelData>(_game.board->Model(), &_game.Model().Data()));
  }

  // Requests a level without starting it, so the log shows nothing but the creation of strategies.
  void RequestLevel(std::shared_ptr<ILevelMetaInfo> info) {
    _games.RequestGameStart(CreateSampleLevel(GameMode::Classic), nullptr, std::move(info));
  }

  // The strategy is built only when the factory is called, and it writes to the log of this
  // fixture. Each call makes a new one and adds a "created for" entry.
  GameTypeController::StrategyFactory CreateFactory(GameType type) {
    return [this, type] { return std::make_unique<FakeStrategy>(_calls, type); };
  }

  // Must be declared before _games, whose constructor already creates the default strategy and so
  // writes to this log.
  Log _calls;
  GameTypeController _games{CreateFactory(GameType::Default)};
  // With these two settings wrong digits are detected and limited, which lets three of them lose a
  // level below.
  Game _game{SettingsItemType::MistakesLimit, SettingsItemType::AutoCheckMistakes};
  // Declared last and so destroyed first, because it works with the board, the signals and the
  // strategies of the members above.
  std::unique_ptr<LevelController> _level;
};

TEST_F(GameStrategyTest, IsNotifiedOfAWonLevelInOrder) {
  EXPECT_THAT(TakeCalls(), ElementsAre("created for Default"));
  StartLevel();
  EXPECT_THAT(TakeCalls(),
              ElementsAre("replace saved game", "load saved game", "set up bar", "level started"));

  // The moves alone cause no calls. They are saved when the frame ends, and a second frame without
  // moves saves nothing.
  for (const int cell : {0, 1, 2}) SolveCell(_game.Model(), cell);
  EXPECT_THAT(TakeCalls(), ElementsAre());
  _level->EndFrame();
  EXPECT_THAT(TakeCalls(), ElementsAre("save game", "progress changed"))
      << "all moves of a frame are saved together";
  _level->EndFrame();
  EXPECT_THAT(TakeCalls(), ElementsAre());

  Solve(_game.Model());
  _level->EndFrame();
  _level->Close();
  // The winning move causes no "save game": the level is counted and reported, its saved game is
  // deleted, and it is then added to the completed levels.
  EXPECT_THAT(TakeCalls(), ElementsAre("count finished level", "level completed", "delete saved game",
                                       "add completed level"));
}

TEST_F(GameStrategyTest, LossDeletesTheSavedGameAndASecondChanceSavesItAgain) {
  const auto enterWrongDigit = [&](int cell) {
    // Gives a digit from 1 to 9 that differs from the answer: 4 becomes 5, and 9 wraps around to
    // 1.
    const int wrongDigit = _game.Model().Cells().GetCellAnswer(cell) % 9 + 1;
    _game.EnterDigit(cell, wrongDigit);
  };
  StartLevel();
  TakeCalls();
  for (const int cell : {0, 1, 2}) enterWrongDigit(cell);
  _level->EndFrame();
  // Pausing normally is a moment to save. After a loss it must not bring back the saved game that
  // was just deleted, so no "save game" is expected.
  _level->OnApplicationPause(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("level failed", "progress reset", "delete saved game"));
  _level->SecondChance();
  EXPECT_THAT(TakeCalls(), ElementsAre("save game", "progress changed"));
  SolveCell(_game.Model(), 5);
  // No frame ends between the move and the loss of focus, so this call has to save by itself.
  _level->OnApplicationFocus(false);
  EXPECT_THAT(TakeCalls(), ElementsAre("save game", "progress changed"))
      << "at once, because the player may not return";
}

TEST_F(GameStrategyTest, IsReusedUntilALevelOfAnotherTypeStarts) {
  // Has to be kept in a variable while the type is in use, because disposing the registration
  // removes the type, as the next test shows.
  const auto registration =
      _games.AddGameType(GameType::SudokuOfTheDay, CreateFactory(GameType::SudokuOfTheDay));
  TakeCalls();
  RequestLevel(nullptr);
  RequestLevel(std::make_shared<DefaultLevelMetaInfo>());
  EXPECT_THAT(TakeCalls(), ElementsAre());
  RequestLevel(std::make_shared<SudokuOfTheDayLevelInfo>());
  // The first of these two requests creates the strategy and the second one reuses it.
  RequestLevel(std::make_shared<SudokuOfTheDayLevelInfo>());
  EXPECT_THAT(TakeCalls(), ElementsAre("created for SudokuOfTheDay"));
  // The earlier default strategy wasn't kept when the type changed, so going back creates another
  // one.
  RequestLevel(std::make_shared<DefaultLevelMetaInfo>());
  EXPECT_THAT(TakeCalls(), ElementsAre("created for Default"));
}

TEST_F(GameStrategyTest, StaysTheSameIfTheFeatureOfARequestedLevelIsMissing) {
  auto registration = _games.AddGameType(GameType::SudokuOfTheDay, CreateFactory(GameType::SudokuOfTheDay));
  // From here on there is no factory for this type, and requesting it throws.
  registration.Dispose();
  TakeCalls();
  // The second attempt matters: if the first one had left the missing type as the current one,
  // this request would seem to need no new strategy and wouldn't throw.
  for (const char* attempt : {"first", "second"}) {
    EXPECT_THROW(RequestLevel(std::make_shared<SudokuOfTheDayLevelInfo>()), std::out_of_range) << attempt;
    EXPECT_EQ(_games.CurrentGameType(), GameType::Default) << attempt;
  }
  EXPECT_THAT(TakeCalls(), ElementsAre());
}

}  // namespace
}  // namespace game::tests
