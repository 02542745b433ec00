/*
 * Looks for the win rate of a level in the most exact source first. The constructor starts the
 * copying of the packages, and GetWinRate reads one of the copies, then turns to the averages if
 * it finds no plausible rate there.
 */
#include "features/win_rate/rules/win_rate_controller.h"

#include "content/shipped/vdr_resource_manager.h"

namespace win_rate {

namespace {
// 0 means that the rate is unknown, and 100 isn't plausible either.
bool IsReliable(float rate) {
  return rate > 0 && rate < 100;
}
}  // namespace

// The file mover receives _storage and a callback that uses _directory, so both have to stay
// declared before it in the class.
WinRateController::WinRateController(engine::Engine& engine, WinRateStorageReduced storage,
                                     base::Path directory)
    : _storage(std::move(storage)),
      _directory(std::move(directory)),
      _fileMover(
          engine, _storage,
          {.Directory = _directory,
           .GetCopyPath = [this](const std::string& name) { return GetLocalPath(name); },
           .GetShippedPath = [](const std::string& name) { return "Android/WinRate/" + name + ".vdr"; }}) {
  const bool deleteOld = true;
  _fileMover.CopyAllFiles(deleteOld);
}

float WinRateController::GetWinRate(base::GameMode mode, base::GameType gameType,
                                    base::LevelDifficulty difficulty, int levelId) const {
  const std::string fileName = _storage.GetFileName(mode, difficulty);
  const float meanRate = _storage.GetMeanValue(mode, gameType, difficulty);
  if (fileName.empty() || _storage.Folder.empty()) return meanRate;
  const base::Path path = GetLocalPath(_storage.Folder + "/" + fileName);
  const std::string levelRatesJson = content::VdrResourceManager::GetResourceString(path, fileName);
  const float levelRate = FindLevelWinRate(levelRatesJson, levelId, gameType);
  if (IsReliable(levelRate)) return levelRate;
  if (IsReliable(meanRate) || gameType == base::GameType::Default) return meanRate;
  // Tries again with the rates of ordinary levels, for example if a daily challenge has 0 for both
  // its level and its average. This happens at most once, because the check above returns for
  // GameType::Default.
  return GetWinRate(mode, base::GameType::Default, difficulty, levelId);
}

}  // namespace win_rate
