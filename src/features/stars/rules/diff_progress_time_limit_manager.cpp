#include "features/stars/rules/diff_progress_time_limit_manager.h"

#include "base/text.h"
#include "content/shipped/vdr_resource_manager.h"
#include "core/json/json.h"

namespace stars {

using base::LevelDifficulty;

namespace {
// The difficulties that have a package, and their default limits in minutes.
constexpr std::pair<LevelDifficulty, int> Timed[] = {{LevelDifficulty::Easy, 7},
                                                     {LevelDifficulty::Medium, 11},
                                                     {LevelDifficulty::Hard, 15},
                                                     {LevelDifficulty::Expert, 17},
                                                     {LevelDifficulty::Evil, 15}};
constexpr int OtherMinutes = 10;

int DefaultMinutes(LevelDifficulty difficulty) {
  for (const auto& [listed, minutes] : Timed)
    if (listed == difficulty) return minutes;
  return OtherMinutes;
}

std::string PackageOf(LevelDifficulty difficulty) {
  return base::ToLower(base::NameOf(difficulty)) + ".vdr";
}
}  // namespace

DiffProgressTimeLimitManager::DiffProgressTimeLimitManager(engine::Engine& engine, base::Path directory)
    : _directory(std::move(directory)),
      _mover(engine, *this,
             {.Directory = _directory,
              .Local = [this](const std::string& name) { return _directory / name; },
              .Asset = [](const std::string& name) { return "Android/DiffProgress/" + name; }}) {
  // After an update of the game, the copied files may be outdated until they have been copied again. Forget
  // the limits that were read before that.
  _mover.CopyAllFiles(/*deleteOld*/ false, [this] { _minutes.clear(); });
}

std::vector<std::string> DiffProgressTimeLimitManager::GetAllFileNames() const {
  std::vector<std::string> names;
  for (const auto& [difficulty, minutes] : Timed) names.push_back(PackageOf(difficulty));
  return names;
}

int DiffProgressTimeLimitManager::GetTimeLimitForLevel(int levelId, LevelDifficulty difficulty) const {
  if (levelId <= 0) return DefaultMinutes(difficulty);
  std::vector<int>& minutes = _minutes[difficulty];
  if (minutes.empty()) {
    const std::string text =
        content::VdrResourceManager::GetResourceString(_directory / PackageOf(difficulty), "data");
    minutes = core::FromJson<std::vector<int>>(text).value_or(std::vector<int>());
  }
  if (minutes.empty()) return DefaultMinutes(difficulty);
  return minutes[static_cast<std::size_t>(levelId - 1) % minutes.size()];
}

}  // namespace stars
