#include "tools/make-levels/level_kinds.h"

#include <stdexcept>

#include "tools/make-levels/grader.h"

namespace make_levels {
namespace {

base::Path PathOf(const base::Path& folder, const LevelKind& shelf, const NamedDifficulty& difficulty) {
  return folder / (NameOf(shelf, difficulty) + ".txt");
}

std::vector<std::string> StepNames(base::GameMode mode) {
  const auto listed = [](std::span<const std::string_view> names) {
    return std::vector<std::string>(names.begin(), names.end());
  };
  if (mode == base::GameMode::Classic) return listed(ClassicSteps());
  if (mode == base::GameMode::Killer) return listed(KillerSteps());
  return {"rounds"};
}

}  // namespace

std::string NameOf(const LevelKind& shelf, const NamedDifficulty& difficulty) {
  return std::string(shelf.folder) + "/" + std::string(difficulty.name);
}

Collection ReadCollection(const base::Path& folder, const LevelKind& shelf,
                          const NamedDifficulty& difficulty) {
  const base::Path path = PathOf(folder, shelf, difficulty);
  if (!base::FileExists(path)) return {StepNames(shelf.mode), {}};
  const std::optional<std::string> text = base::ReadText(path);
  if (!text) throw std::runtime_error(path.string() + ": cannot be read");
  Collection collection;
  try {
    collection = ParseCollection(*text);
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(path.string() + ": " + error.what());
  }
  if (collection.stepNames != StepNames(shelf.mode))
    throw std::runtime_error(path.string() +
                             ": line 1: the column names don't match the current solving steps");
  return collection;
}

bool WriteCollection(const base::Path& folder, const LevelKind& shelf, const NamedDifficulty& difficulty,
                     const Collection& collection) {
  const base::Path path = PathOf(folder, shelf, difficulty);
  return base::MakeFolder(path.parent_path()) && base::WriteFileSafely(path, ToText(collection));
}

}  // namespace make_levels
