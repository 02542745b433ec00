#include "tools/make-levels/level_kinds.h"

#include <stdexcept>

#include "tools/make-levels/grader.h"

namespace make_levels {
namespace {

base::Path PathOf(const base::Path& folder, const LevelKind& kind, const NamedDifficulty& difficulty) {
  return folder / (NameOf(kind, difficulty) + ".txt");
}

std::vector<std::string> ToStrings(std::span<const std::string_view> views) {
  return {views.begin(), views.end()};
}

std::vector<std::string> FindStepNames(base::GameMode mode) {
  if (mode == base::GameMode::Classic) return ToStrings(ClassicSteps());
  if (mode == base::GameMode::Killer) return ToStrings(KillerSteps());
  return {"rounds"};
}

}  // namespace

std::string NameOf(const LevelKind& kind, const NamedDifficulty& difficulty) {
  return std::string(kind.folder) + "/" + std::string(difficulty.name);
}

Collection ReadCollection(const base::Path& folder, const LevelKind& kind,
                          const NamedDifficulty& difficulty) {
  const base::Path path = PathOf(folder, kind, difficulty);
  const std::vector<std::string> currentStepNames = FindStepNames(kind.mode);
  if (!base::FileExists(path)) return {.stepNames = currentStepNames};
  const std::optional<std::string> text = base::ReadText(path);
  if (!text) throw std::runtime_error(path.string() + ": cannot be read");
  Collection collection;
  try {
    collection = ParseCollection(*text);
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(path.string() + ": " + error.what());
  }
  if (collection.stepNames != currentStepNames)
    throw std::runtime_error(path.string() +
                             ": line 1: the column names don't match the current solving steps");
  return collection;
}

bool WriteCollection(const base::Path& folder, const LevelKind& kind, const NamedDifficulty& difficulty,
                     const Collection& collection) {
  const base::Path path = PathOf(folder, kind, difficulty);
  return base::MakeFolder(path.parent_path()) && base::WriteFileSafely(path, ToText(collection));
}

}  // namespace make_levels
