// What each kind of game saves, counts and tells, with a level of its own and with one of another kind.
#include <gmock/gmock.h>

#include "core/settings/profiles.h"
#include "game/flow/kinds/game_strategy.h"
#include "tests/core/events.h"
#include "tests/core/temporary_folder.h"
#include "tests/game/flow/features.h"

namespace game::tests {
namespace {

using base::DateTime;
using base::GameType;
using testing::ElementsAre;
using testing::IsEmpty;

// Runs real strategies against services that only log. Each strategy looks up its services in the
// project's context, so the log shows which features a kind of game reaches.
class StrategiesTest : public testing::Test {
 protected:
  // The members exist before this body runs, so they can be bound here. One object serves several
  // interfaces, such as _events with three of them, and the calls through each end up in the same
  // log.
  StrategiesTest() {
    auto& services = _project.context.Services();
    services.BindExisting<IProgressSaveManager>(_ordinary);
    services.BindExisting<ICommonSaveManager>(_ordinary);
    services.BindExisting<ISudokuDcController>(_days);
    services.BindExisting<IDcSaveManager>(_days);
    services.BindExisting<IEventsCoreWrapper>(_events);
    services.BindExisting<ICrocoQuestCache>(_events);
    services.BindExisting<ILiveOpsSaveManager>(_events);
    services.BindExisting<ISudokuAppStateListener>(_seasons);
    services.BindExisting<ISudokuOfTheDaySaveManager>(_puzzle);
    services.BindExisting(_profile);
  }
  // A new game over an old one, begun, saved, lost, taken up again, won.
  Log Play(GameType type, const ILevelMetaInfo& info) {
    const auto strategy = MakeGameStrategy(type);
    Board board(MakeConfig(GameMode::Classic));
    const LevelConfig& config = board->Config();
    const LevelData& data = board->Data();
    // Cleared after the strategy and the board were made, so the result holds only what the calls
    // below cause.
    _log.clear();
    // The services claim that an older game is saved, so this call has something to discard.
    strategy->ChangedSaveOnNewGame(config, &info);
    strategy->OnLevelStarted(config, &info);
    strategy->SaveProgress(&info, *board);
    strategy->OnLevelProgressChanged(&info, 0.5f);
    strategy->OnLevelFailed(&data, &info, 0.5f);
    strategy->OnSecondChance(&info);
    strategy->UpdateTotalFinishedLevels();
    strategy->OnLevelCompleted(config, &data, &info);
    strategy->ClearProgress(config, &info);
    strategy->AddCompletedLevel(*board, &info);
    return _log;
  }

  // Declared before the services, which keep a reference to it.
  Log _log;
  core::TestProject _project;
  core::TemporaryFolder _folder;
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GameProfileManager _profile{_folder.path / "game_profile.dat", _store};
  Ordinary _ordinary{_log};
  Days _days{_log};
  Events _events{_log};
  Seasons _seasons{_log};
  PuzzleOfTheDay _puzzle{_log};
};

TEST_F(StrategiesTest, KeepAndTellWhatIsTheirs) {
  EventsLevelInfo race, croco;
  race.EventType = EventsLevelInfo::TeamRace;
  croco.EventType = EventsLevelInfo::CrocoQuest;
  // Both events share the number and the level, so the different logs below can come only from the
  // event type.
  race.EventId = croco.EventId = 5;
  race.LevelId = croco.LevelId = "a";
  LiveOpsLevelInfo season;
  season.EventId = 6;
  season.LOLevelId = "b";

  EXPECT_THAT(Play(GameType::Default, DefaultLevelMetaInfo()),
              ElementsAre("abandoned Default", "clear", "save", "any Default", "clear", "add completed"));
  EXPECT_THAT(Play(GameType::DailyChallenge, DcLevelInfo(DateTime(2026, 1, 31))),
              ElementsAre("abandoned DailyChallenge", "clear day", "day started", "save day", "day progress",
                          "day failed", "day completed", "any DailyChallenge", "clear day", "add day"));
  EXPECT_THAT(Play(GameType::EventsLimited, race),
              ElementsAre("event started", "save 5a", "event progress", "event failed", "event completed",
                          "any EventsLimited", "clear 5a"));
  // Unlike the race, this event holds its failure back, because the second chance can still undo
  // it. The failure is dropped before the completion is told, and "event failed" never appears.
  EXPECT_THAT(Play(GameType::EventsLimited, croco),
              ElementsAre("event started", "save 5a", "event progress", "hold failure", "drop failure",
                          "drop failure", "event completed", "any EventsLimited", "clear 5a"));
  EXPECT_THAT(Play(GameType::LiveOps, season),
              ElementsAre("season started", "save 6b", "season progress", "season failed", "season completed",
                          "any LiveOps", "clear 6b"));
  EXPECT_THAT(
      Play(GameType::SudokuOfTheDay, SudokuOfTheDayLevelInfo()),
      ElementsAre("clear puzzle", "save puzzle", "clear puzzle", "any SudokuOfTheDay", "clear puzzle"));
  // Six games were played and each called UpdateTotalFinishedLevels, but the two totals add up to
  // three. Not every kind of game counts here.
  EXPECT_EQ(_profile.TotalFinishedMainLevels(), 2);
  EXPECT_EQ(_profile.TotalFinishedDcLevels(), 1);
}

// Gives each strategy the info of an ordinary level. None of them may save, clear or report
// anything of its own feature for it.
TEST_F(StrategiesTest, TouchNothingOfOtherKinds) {
  const DefaultLevelMetaInfo ordinary;
  EXPECT_THAT(Play(GameType::DailyChallenge, ordinary), IsEmpty());
  // The completion is still announced, with the type of the level and not that of the strategy:
  // hence "any Default" for all three.
  for (const GameType type : {GameType::EventsLimited, GameType::LiveOps, GameType::SudokuOfTheDay})
    EXPECT_THAT(Play(type, ordinary), ElementsAre("any Default")) << base::NameOf(type);
  // The ordinary saved games return a game whenever they are asked, so an empty result shows that
  // the strategy refused the seasonal level. The temporary info lives until the end of this
  // expression.
  EXPECT_FALSE(
      MakeGameStrategy(GameType::Default)->LoadLevelProgress({}, std::make_unique<LiveOpsLevelInfo>().get()));
}

TEST_F(StrategiesTest, ShowTheDayInsteadOfTheDifficulty) {
  const DcLevelInfo day(DateTime(2026, 1, 31));
  for (const GameType type : {GameType::Default, GameType::DailyChallenge}) {
    InGameBarModel bar;
    // Both strategies get the same info with a day. The default one must ignore the day and show
    // the difficulty.
    MakeGameStrategy(type)->SetupInGameBar(bar, &day);
    const bool isDay = type == GameType::DailyChallenge;
    EXPECT_EQ(bar.DateEnabled.Value(), isDay);
    EXPECT_EQ(bar.DifficultyEnabled.Value(), !isDay);
    EXPECT_EQ(bar.Date.Value() == DateTime(2026, 1, 31), isDay);
  }
}

}  // namespace
}  // namespace game::tests
