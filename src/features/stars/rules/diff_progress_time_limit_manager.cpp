#include "features/stars/rules/diff_progress_time_limit_manager.h"

#include "base/text.h"
#include "content/shipped/vdr_resource_manager.h"
#include "core/json/json.h"

namespace stars {

using base::LevelDifficulty;

namespace {
// The difficulties for which the game ships a package with time limits, and their default limits in minutes.
constexpr std::pair<LevelDifficulty, int> DefaultLimits[] = {{LevelDifficulty::Easy, 7},
                                                             {LevelDifficulty::Medium, 11},
                                                             {LevelDifficulty::Hard, 15},
                                                             {LevelDifficulty::Expert, 17},
                                                             {LevelDifficulty::Evil, 15}};
constexpr int OtherDefaultLimit = 10;

int GetDefaultLimit(LevelDifficulty difficulty) {
  for (const auto& [listedDifficulty, minutes] : DefaultLimits)
    if (listedDifficulty == difficulty) return minutes;
  return OtherDefaultLimit;
}

std::string GetPackageName(LevelDifficulty difficulty) {
  return base::ToLower(base::NameOf(difficulty)) + ".vdr";
}
}  // namespace

DiffProgressTimeLimitManager::DiffProgressTimeLimitManager(engine::Engine& engine, base::Path directory)
    : _directory(std::move(directory)),
      _fileMover(engine, *this,
                 {.Directory = _directory,
                  .GetCopyPath = [this](const std::string& name) { return _directory / name; },
                  .GetShippedPath = [](const std::string& name) { return "Android/DiffProgress/" + name; }}) {
  // Read the limits again after copying, because the old files are used until then.
  const bool deleteOld = false;
  _fileMover.CopyAllFiles(deleteOld, [this] { _limitsByDifficulty.clear(); });
}

std::vector<std::string> DiffProgressTimeLimitManager::GetAllFileNames() const {
  std::vector<std::string> names;
  for (const auto& [difficulty, minutes] : DefaultLimits) names.push_back(GetPackageName(difficulty));
  return names;
}

int DiffProgressTimeLimitManager::GetTimeLimitForLevel(int levelId, LevelDifficulty difficulty) const {
  if (levelId <= 0) return GetDefaultLimit(difficulty);
  std::vector<int>& limits = _limitsByDifficulty[difficulty];
  if (limits.empty()) {
    const base::Path package = _directory / GetPackageName(difficulty);
    const std::string json = content::VdrResourceManager::GetResourceString(package, "data");
    limits = core::FromJson<std::vector<int>>(json).value_or(std::vector<int>());
  }
  if (limits.empty()) return GetDefaultLimit(difficulty);
  return limits[static_cast<std::size_t>(levelId - 1) % limits.size()];
}

}  // namespace stars
