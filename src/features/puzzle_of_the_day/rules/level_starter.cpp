#include "features/puzzle_of_the_day/rules/level_starter.h"

#include <stdexcept>

#include "base/seeded_random.h"
#include "base/terms/window_ids.h"
#include "features/puzzle_of_the_day/clock/day_stamp.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/levels/level_data_utils.h"
#include "platform/ads/ads_sudoku_manager.h"

namespace puzzle_of_the_day {

std::optional<SudokuOfTheDayLevelData> PickLevel(const SudokuOfTheDayData::Levels& levels,
                                                 base::LevelDifficulty difficulty, std::int64_t day) {
  const auto pack = levels.find(difficulty);
  if (pack == levels.end() || pack->second.empty()) {
    const base::LevelDifficulty easier = game::LevelDataUtils::GetPreviousDifficulty(difficulty);
    return easier == difficulty ? std::nullopt : PickLevel(levels, easier, day);
  }
  // The last level is never picked. Don't correct this, because another upper limit would change the puzzle
  // of every day.
  const int index = base::SeededRandom(SeedOf(day)).Next(static_cast<int>(pack->second.size()) - 1);
  return pack->second[static_cast<std::size_t>(index)];
}

SudokuOfTheDayLevelStarter::SudokuOfTheDayLevelStarter(const Services& services)
    : _services(services),
      _difficultyResolver(services.UserLevel),
      _levelLocker(services.Store, services.Levels, services.Model) {}

void SudokuOfTheDayLevelStarter::StartLevel() {
  _services.Start.StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial,
                                    [this] { return PrepareCrossSceneData(); });
}

game::CrossSceneData SudokuOfTheDayLevelStarter::PrepareCrossSceneData() {
  const std::string menu(base::WindowsId::MainMenuWindow);
  game::CrossSceneData next{.LevelMetaInfo = std::make_shared<game::SudokuOfTheDayLevelInfo>(),
                            .From = menu,
                            .StartingGameWindowId = menu};
  if (const auto progress = _services.Saves.LoadLevelProgress()) {
    next.Data = progress->Data;
    next.Config = *progress->Level;
  } else if (const auto locked = _levelLocker.TryGetLockedLevel()) {
    next.Config = *locked;
  } else {
    next.Config = GetLevelConfig(_difficultyResolver.GetNextDifficulty());
    _levelLocker.LockLevel(next.Config);
  }
  return next;
}

game::LevelConfig SudokuOfTheDayLevelStarter::GetLevelConfig(base::LevelDifficulty difficulty) {
  const auto row = PickLevel(_services.Data.LevelPacks(), difficulty, _services.Model.TodayTimestamp());
  if (!row) throw std::runtime_error("the puzzle of the day has no levels");
  return _services.Levels.GetLevelData(base::GameModeHelper::CurrentGameMode,
                                       {.id = row->Id, .difficulty = row->Difficulty});
}

}  // namespace puzzle_of_the_day
