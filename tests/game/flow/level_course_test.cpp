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

struct Recorder final : IGameStrategy {
  Recorder(Log& heard, GameType type) : calls(heard) {
    calls.push_back("new " + std::string(base::NameOf(type)));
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
  void SetupInGameBar(InGameBarModel&, const ILevelMetaInfo*) override { calls.push_back("bar"); }
  void OnLevelStarted(const LevelConfig&, const ILevelMetaInfo*) override { calls.push_back("started"); }
  void OnLevelProgressChanged(const ILevelMetaInfo*, float progress) override {
    calls.push_back(progress == 0 ? "progress 0" : "progress");
  }
  void OnLevelFailed(const LevelData* data, const ILevelMetaInfo*, float) override {
    calls.push_back(data ? "failed" : "failed without data");
  }
  void OnSecondChance(const ILevelMetaInfo*) override { calls.push_back("second chance"); }
  void OnLevelCompleted(const LevelConfig&, const LevelData*, const ILevelMetaInfo*) override {
    calls.push_back("completed");
  }
  void SaveProgress(const ILevelMetaInfo*, const BoardModel&) override { calls.push_back("save"); }
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig&, const ILevelMetaInfo*) override {
    calls.push_back("load");
    return {};
  }
  void ClearProgress(const LevelConfig&, const ILevelMetaInfo*) override { calls.push_back("clear"); }
  void ChangedSaveOnNewGame(const LevelConfig&, const ILevelMetaInfo*) override {
    calls.push_back("replace");
  }
  void AddCompletedLevel(const BoardModel&, const ILevelMetaInfo*) override {
    calls.push_back("add completed");
  }
  void UpdateTotalFinishedLevels() override { calls.push_back("total"); }

  Log& calls;
};

class LevelCourseTest : public testing::Test {
 protected:
  Log Take() { return std::exchange(_log, {}); }
  void Start(std::shared_ptr<ILevelMetaInfo> info) {
    const LevelConfig config = CreateSampleLevel(GameMode::Classic);
    _games.RequestGameStart(config, nullptr, info);
    _games.UpdateData(config, nullptr, info);
    _games.ChangedSaveOnNewGame();
    _game.CreateControllers();  // creates the board
    _level = std::make_unique<LevelController>(
        *_game.board,
        LevelServices{_game.signals, _game.settings, _game.rules, _games, _game.fakeServices,
                      _game.fakeServices, nullptr, _game.fakeServices, _game.events, _game.points});
    _level->Initialize(config, std::move(info));
    InGameBarModel bar;
    _games.SetupInGameBar(bar);
    _games.OnLevelStarted();
    _games.UpdateLevelData(std::shared_ptr<LevelData>(_game.board->Model(), &_game.Model().Data()));
  }

  GameTypeController::StrategyFactory Make(GameType type) {
    return [this, type] { return std::make_unique<Recorder>(_log, type); };
  }

  Log _log;
  GameTypeController _games{Make(GameType::Default)};
  Game _game{SettingsItemType::MistakesLimit, SettingsItemType::AutoCheckMistakes};
  std::unique_ptr<LevelController> _level;
};

TEST_F(LevelCourseTest, IsToldInThisOrder) {
  EXPECT_THAT(Take(), ElementsAre("new Default"));
  Start(nullptr);
  EXPECT_THAT(Take(), ElementsAre("replace", "load", "bar", "started"));

  for (const int cell : {0, 1, 2}) _game.EnterDigit(cell, _game.Model().Cells().GetCellAnswer(cell));
  EXPECT_THAT(Take(), ElementsAre());
  _level->EndFrame();
  EXPECT_THAT(Take(), ElementsAre("save", "progress")) << "three moves in one frame are one save";
  _level->EndFrame();
  EXPECT_THAT(Take(), ElementsAre());

  Solve(_game.Model());
  _level->EndFrame();
  _level->Close();
  EXPECT_THAT(Take(), ElementsAre("total", "completed", "clear", "add completed"));
}

TEST_F(LevelCourseTest, OfALostLevelEndsWithItsSaveUnlessThereIsASecondChance) {
  Start(nullptr);
  Take();
  for (const int cell : {0, 1, 2}) _game.EnterDigit(cell, _game.Model().Cells().GetCellAnswer(cell) % 9 + 1);
  _level->EndFrame();
  _level->OnApplicationPause(true);
  EXPECT_THAT(Take(), ElementsAre("failed", "progress 0", "clear"));
  _level->SecondChance();
  EXPECT_THAT(Take(), ElementsAre("save", "progress"));
  _game.EnterDigit(5, _game.Model().Cells().GetCellAnswer(5));
  _level->OnApplicationFocus(false);
  EXPECT_THAT(Take(), ElementsAre("save", "progress")) << "at once, for the player may not come back";
}

TEST_F(LevelCourseTest, HasOneStrategyForAllLevelsOfAKind) {
  const LevelConfig config = CreateSampleLevel(GameMode::Classic);
  const auto start = [&](std::shared_ptr<ILevelMetaInfo> info) {
    _games.RequestGameStart(config, nullptr, std::move(info));
  };
  const auto puzzles = _games.AddGameType(GameType::SudokuOfTheDay, Make(GameType::SudokuOfTheDay));
  Take();
  start(nullptr);
  start(std::make_shared<DefaultLevelMetaInfo>());
  start(std::make_shared<SudokuOfTheDayLevelInfo>());
  start(std::make_shared<SudokuOfTheDayLevelInfo>());
  start(std::make_shared<DefaultLevelMetaInfo>());
  EXPECT_THAT(Take(), ElementsAre("new SudokuOfTheDay", "new Default"));
}

// The current type of level must stay the same, even after a second attempt.
TEST_F(LevelCourseTest, IsRefusedWithoutTheFeatureOfItsKind) {
  Take();
  auto puzzles = _games.AddGameType(GameType::SudokuOfTheDay, Make(GameType::SudokuOfTheDay));
  puzzles.Dispose();
  for (int i = 0; i < 2; ++i) {
    EXPECT_THROW(_games.RequestGameStart(CreateSampleLevel(GameMode::Classic), nullptr,
                                         std::make_shared<SudokuOfTheDayLevelInfo>()),
                 std::out_of_range);
    EXPECT_EQ(_games.CurrentGameType(), GameType::Default);
  }
  EXPECT_THAT(Take(), ElementsAre());
}

}  // namespace
}  // namespace game::tests
