#include "game/core/play/level_controller.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Item = SettingsItemType;

struct Day final : ILevelMetaInfo {
  base::GameType GameType() const override { return base::GameType::DailyChallenge; }
  std::optional<base::DateTime> Date() const override { return base::DateTime(2026, 1, 31); }
};

TEST(LevelController, FailsWithTheThirdMistakeAndGivesASecondChance) {
  Game game{Item::MistakesLimit, Item::AutoCheckMistakes, Item::AutoRemoveNotes};
  game.Start(MakeConfig(GameMode::Classic));
  std::vector<FailReason> failures;
  const auto failed = game.level->Failed.Subscribe([&](FailReason reason) { failures.push_back(reason); });
  game.Model().Edits().ToggleEdit({8, 0}, 9);
  game.Set(0, 9);
  game.Set(1, 9);
  game.Pass(0);
  EXPECT_TRUE(game.around.isSaved);
  EXPECT_THAT(failures, IsEmpty());

  game.Model().Edits().ToggleEdit({7, 0}, 8);
  game.Set(2, 8);  // the level is lost before this move removes the note
  game.Model().Data().Analytics.Add(&LevelAnalyticsData::HintClicks);
  game.Model().Cells().SetCell(40, 9, PlacedBy::Hint);  // a hint that was still being shown
  game.Pass(5);
  game.level->OnApplicationPause(true);
  game.level->OnApplicationPause(false);
  EXPECT_THAT(failures, ElementsAre(FailReason::Mistakes));
  EXPECT_FALSE(game.around.isSaved) << "a lost game never comes back";
  EXPECT_FALSE(game.board->IsInteractive());
  EXPECT_EQ(game.around.startedLevels, 1);

  game.level->SecondChance();
  EXPECT_TRUE(game.around.isSaved);
  EXPECT_TRUE(game.board->IsInteractive());
  EXPECT_EQ(game.around.startedLevels, 0);
  EXPECT_EQ(game.Model().Data().Statistics.Mistakes, 2);
  EXPECT_EQ(game.Model().Data().Statistics.AllMistakes, 3);
  game.Set(3, 8);
  EXPECT_THAT(failures, ElementsAre(FailReason::Mistakes, FailReason::Mistakes));
}

TEST(LevelController, NeverFailsForMistakesThatAreNotChecked) {
  Game game{Item::MistakesLimit};
  game.Start(MakeConfig(GameMode::Classic));
  bool isWrong = false;
  const auto wrong = game.level->WrongSolution.Subscribe([&](const CellChangedMeta*) { isWrong = true; });
  for (int i = 0; i < 81; ++i) game.Set(i, 9);
  EXPECT_EQ(game.Model().Data().Statistics.AllMistakes, 0);
  EXPECT_TRUE(game.board->IsInteractive());
  EXPECT_FALSE(isWrong);
}

TEST(LevelController, FailsWhenTheTimeIsOver) {
  Game game;
  LevelConfig config = MakeConfig(GameMode::Classic);
  config.SetTimeLimit(600, 600);
  game.Start(config);
  std::vector<FailReason> failures;
  const auto failed = game.level->Failed.Subscribe([&](FailReason reason) { failures.push_back(reason); });
  game.Pass(599);
  EXPECT_THAT(failures, IsEmpty());
  game.Pass(1);
  game.Pass(10);
  EXPECT_THAT(failures, ElementsAre(FailReason::Time));
  game.level->SecondChance();
  EXPECT_EQ(game.Model().Config().TimeLimit, 660);
  EXPECT_EQ(game.Model().Data().Analytics->SecondChanceTimeUsed, 1);
}

TEST(LevelController, LetsTheAutocompleteEndBeforeTheTimeDoes) {
  for (const bool endsTheBoard : {true, false}) {
    Game game{Item::Autocomplete};
    LevelConfig config = MakeConfig(GameMode::Classic);
    config.SetTimeLimit(60, 60);
    const auto data = CreateLevelData(config, nullptr, game.settings, game.rules);
    data->Cells = config.CellsData;
    data->Cells[0] = data->Cells[8] = 0;
    if (!endsTheBoard) data->Cells[40] = 0;
    game.Continue(config, data);
    game.level->StartTimer();
    Log ends;
    const auto won = game.level->Resolved.Subscribe([&] { ends.push_back("won"); });
    const auto lost = game.level->Failed.Subscribe([&](FailReason) { ends.push_back("lost"); });

    game.Set(0, 1);
    game.Pass(61);
    game.view.Place(game.view.playing.value());
    game.view.onComplete();
    game.Pass(1);
    EXPECT_THAT(ends, ElementsAre(endsTheBoard ? "won" : "lost"));
    EXPECT_FALSE(game.board->IsInteractive());
  }
}

TEST(LevelController, TellsTheTrendsOfAnOrdinaryWinWithoutADay) {
  Game game;
  game.Start(MakeConfig(GameMode::Killer));
  Solve(game.Model());
  using enum TrendDataType;
  EXPECT_THAT(game.around.trends, ElementsAre(StartGame, Win, ScorePoints, Mistakes, GameTime));
}

TEST(LevelController, TellsOfAWinInOrder) {
  Game game;
  game.Start(MakeConfig(GameMode::Classic), std::make_shared<Day>());
  Solve(game.Model(), {40});
  game.Pass(2);
  game.log.clear();
  const auto before =
      game.signals.PreLevelResolved.Subscribe([&] { game.log.push_back("PreLevelResolved"); });
  const auto solved = game.signals.LevelResolved.Subscribe([&](const base::LevelSignalData& level) {
    EXPECT_EQ(level.Id, "7");
    EXPECT_EQ(level.Time, 2);
    EXPECT_GT(level.Score, 0);
    game.log.push_back("LevelResolved");
  });
  const auto finished = game.events.LevelFinished.Subscribe(
      [&](bool isWin, const ILevelMetaInfo*, const LevelConfig&, const LevelStatistics&) {
        game.log.push_back(isWin ? "won" : "lost");
      });
  const auto resolved = game.level->Resolved.Subscribe([&] { game.log.push_back("Resolved"); });
  game.Set(40, game.Model().Cells().GetCellAnswer(40));
  game.Pass(2);
  game.level->Close();
  EXPECT_THAT(game.log, ElementsAre("PreLevelResolved", "total", "type completed", "clear save",
                                    "add completed", "won", "LevelResolved", "Resolved", "finish report"));
  using enum TrendDataType;
  EXPECT_THAT(game.around.trends, ElementsAre(StartGame, DcWin, Win, ScorePoints, Mistakes, GameTime));
}

TEST(LevelController, WritesTheGameOnceAFrame) {
  Game game;
  game.Start(MakeConfig(GameMode::Classic, {0}));
  game.log.clear();
  const auto saves = [&] {
    const auto count = std::ranges::count(game.log, "save");
    game.log.clear();
    return count;
  };
  for (int i = 1; i < 9; ++i) game.Set(i, i + 1);
  EXPECT_EQ(saves(), 0);
  game.Pass(0);
  EXPECT_EQ(saves(), 1);
  EXPECT_FLOAT_EQ(game.around.lastProgress, 9 / 81.f);
  game.Pass(0.5);
  EXPECT_EQ(saves(), 0) << "nothing changed";
  game.Pass(0.5);
  EXPECT_EQ(saves(), 1) << "a second passed";

  const std::pair<std::string, std::function<void()>> exits[] = {
      {"pause", [&] { game.level->OnApplicationPause(true); }},
      {"focus loss", [&] { game.level->OnApplicationFocus(false); }},
      {"close", [&] { game.level->Close(); }}};
  for (const auto& [name, leave] : exits) {
    game.Model().Cells().ClearCell(5);
    game.Set(5, 3);
    leave();
    EXPECT_EQ(saves(), 1) << name;
  }
}

TEST(LevelController, PointsOutAFullWrongBoardWhenNothingElseDoes) {
  for (const auto sign :
       {Item::Sound, Item::MistakesLimit, Item::HighlightDuplicates, Item::AutoCheckMistakes}) {
    Game game{sign};
    game.Start(MakeConfig(GameMode::Classic));
    Solve(game.Model(), {40});
    std::optional<CellPosition> wrong;
    const auto listener =
        game.level->WrongSolution.Subscribe([&](const CellChangedMeta* meta) { wrong = meta->CellPosition; });
    game.Model().AddBoardState(BoardState::AutocompleteAnimation);
    game.Set(40, 1);
    EXPECT_FALSE(wrong) << "not while the animation plays";
    game.Model().RemoveBoardState(BoardState::AutocompleteAnimation);
    EXPECT_EQ(wrong.has_value(), sign == Item::Sound);
  }
}

TEST(LevelController, CountsALossWhenNoSecondChanceCame) {
  Game game{Item::MistakesLimit, Item::AutoCheckMistakes};
  game.Start(MakeConfig(GameMode::Classic));
  for (int i = 0; i < 3; ++i) game.Set(i, 9);
  EXPECT_THAT(game.around.trends, ElementsAre(TrendDataType::StartGame));
  game.Start(MakeConfig(GameMode::Classic));
  EXPECT_THAT(game.around.trends,
              ElementsAre(TrendDataType::StartGame, TrendDataType::Win, TrendDataType::StartGame));
  EXPECT_FALSE(game.around.lastGame);
}

}  // namespace
}  // namespace game::tests
