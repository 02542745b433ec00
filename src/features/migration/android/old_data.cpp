#include "features/migration/android/old_data.h"

namespace migration {

base::LevelDifficulty DbDataConvertersAndroid::GameComplexity(std::string_view text) {
  using enum base::LevelDifficulty;
  constexpr std::pair<std::string_view, base::LevelDifficulty> DifficultyNames[]{
      {"EASY", Easy},     {"MEDIUM", Medium}, {"HARD", Hard},
      {"EXPERT", Expert}, {"FAST", Fast},     {"GIANT", Giant}};
  for (const auto& [name, difficulty] : DifficultyNames)
    if (name == text) return difficulty;
  return Undefined;
}

base::GameMode DbDataConvertersAndroid::GameMode(std::string_view text) {
  return text == "killer" ? base::GameMode::Killer : base::GameMode::Classic;
}

base::GameType DbDataConvertersAndroid::GameType(const std::optional<std::string>& dcDate, int seasonId) {
  if (dcDate && !dcDate->empty()) return base::GameType::DailyChallenge;
  return seasonId != 0 ? base::GameType::LiveOps : base::GameType::Default;
}

// --- the database

namespace {
using OldGame = SudokuGameDTO;

OldGame ReadOldGame(const core::DbRow& row) {
  constexpr std::pair<std::string_view, int OldGame::*> NumberColumns[]{
      {"id", &OldGame::id},
      {"seasonId", &OldGame::seasonId},
      {"levelId", &OldGame::levelId},
      {"time", &OldGame::time},
      {"hintsLeft", &OldGame::hintsLeft},
      {"attempt", &OldGame::attempt},
      {"mistakesLimit", &OldGame::mistakesLimit},
      {"mistakesCount", &OldGame::mistakesCount},
      {"mistakesCountAll", &OldGame::mistakesCountAll},
      {"score", &OldGame::score},
      {"scoreTime", &OldGame::scoreTime},
      {"hintsEnded", &OldGame::hintsEnded},
      {"hintsZero", &OldGame::hintsZero},
      {"erases", &OldGame::erases},
      {"undoes", &OldGame::undoes},
      {"notesFilled", &OldGame::notesFilled},
      {"pencilOn", &OldGame::pencilOn},
      {"pencilOff", &OldGame::pencilOff}};
  OldGame game{.type = row.Text("type"),
               .complexity = row.Text("complexity"),
               .state = row.Text("state"),
               .lastPlayed = row.Integer("lastPlayed")};
  if (!row.IsNull("dcDate")) game.dcDate = row.Text("dcDate");
  for (const auto& [column, field] : NumberColumns) game.*field = ReadInt(row, column);
  // The boards of won levels aren't needed, and there may be many.
  const bool isWon = game.state == "COMPLETED";
  if (isWon) return game;
  game.cells = row.Text("cells");
  game.solution = row.Text("solution");
  return game;
}
}  // namespace

void DbDataProviderOldAndroid::Destroy() {
  _db.Close();
  _oldLevelsData.reset();
}

int DbDataProviderOldAndroid::GetCompletedLevelsCount() {
  return static_cast<int>(_db.SelectNumber("SELECT COUNT(*) FROM SudokuGame WHERE state = 'COMPLETED'"));
}

const std::vector<SudokuGameDTO>& DbDataProviderOldAndroid::GetLevels() {
  if (!_oldLevelsData)
    _oldLevelsData = _db.ExecuteSelectQuery(
        "SELECT type, id, seasonId, levelId, complexity, state, time, lastPlayed, hintsLeft, cells, "
        "solution, dcDate, attempt, mistakesLimit, mistakesCount, mistakesCountAll, score, hintsEnded, "
        "hintsZero, erases, undoes, notesFilled, pencilOn, pencilOff, scoreTime FROM SudokuGame;",
        ReadOldGame);
  return *_oldLevelsData;
}

DbDataProviderOldAndroid::Games DbDataProviderOldAndroid::Filter(bool (*isIncluded)(const SudokuGameDTO&)) {
  Games games;
  for (const OldGame& game : GetLevels())
    if (isIncluded(game)) games.push_back(&game);
  return games;
}

DbDataProviderOldAndroid::Games DbDataProviderOldAndroid::GetStartedLevels() {
  return Filter([](const OldGame& game) { return game.state == "INTERRUPTED" || game.state == "COMPLETED"; });
}

DbDataProviderOldAndroid::Games DbDataProviderOldAndroid::GetCompletedLevels() {
  return Filter([](const OldGame& game) { return game.state == "COMPLETED" && !game.dcDate; });
}

DbDataProviderOldAndroid::Games DbDataProviderOldAndroid::GetDCLevels() {
  return Filter([](const OldGame& game) { return game.dcDate.has_value(); });
}

DbDataProviderOldAndroid::Games DbDataProviderOldAndroid::GetLevelsInProgress() {
  return Filter([](const OldGame& game) {
    return game.state == "PLAYING" || game.state == "PAUSED" || game.state == "CREATED";
  });
}

std::vector<AchievementDTO> DbDataProviderOldAndroid::GetAchievements() {
  return _db.ExecuteSelectQuery("SELECT date, seasonId, medal from SeasonMedal;", [](const core::DbRow& row) {
    return AchievementDTO{row.Text("date"), ReadInt(row, "seasonId"), row.Text("medal")};
  });
}

bool DbDataProviderOldAndroid::ClassicTutorialShown() {
  return _db.SelectNumber("SELECT EXISTS(SELECT 1 FROM SudokuGame WHERE type='classic' LIMIT 1);") == 1;
}

bool DbDataProviderOldAndroid::KillerTutorialShown() {
  return _db.SelectNumber("SELECT EXISTS(SELECT 1 FROM SudokuGame WHERE type='killer' LIMIT 1);") == 1;
}

}  // namespace migration
