/*
 * Turns a text request into a running level. ParseLevelRequest checks the words,
 * OpenLevelAfterStart starts a routine that waits for the menu or a level scene, and OpenLevel
 * finds the level and passes it to StartLevelController. Problems travel as message strings, where
 * an empty string means success; the waiting routine logs them because nobody is left to receive
 * them.
 */
#include "app/open_level.h"

#include "base/number_text.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/packs/board_storage_provider.h"

namespace app {

using core::ProjectContext;
using game::ProjectScenes;

namespace {
constexpr float SecondsBeforeOpening = 0.6f;  // enough for the first scene to appear

// Compares whole names and is case-sensitive: "Easy" doesn't match "easy". Returns an empty
// optional for an unknown name.
template <class Value, std::size_t Count>
std::optional<Value> FindByName(const std::array<std::pair<const char*, Value>, Count>& table,
                                std::string_view name) {
  for (const auto& [entryName, value] : table)
    if (entryName == name) return value;
  return {};
}

// Can be polled from the very beginning: as long as there is no SceneHelper, the answer is simply
// false.
bool HasStarted() {
  const auto* scenes = ProjectContext::GetInstance<game::SceneHelper>();
  return scenes &&
         (scenes->CurrentScene == ProjectScenes::Menu || scenes->CurrentScene == ProjectScenes::Game);
}

// Takes the request by value, because the routine goes on after the caller's reference may have
// ended.
engine::Routine WaitAndOpen(LevelRequest level) {
  co_await engine::Until(HasStarted);
  co_await engine::Seconds(SecondsBeforeOpening);
  const std::string error = OpenLevel(level.mode, level.difficulty, level.id);
  if (!error.empty()) base::LogWarning("--start", error);
}

// Returns an empty optional if the mode has no storage or the storage has no fitting level.
std::optional<game::LevelConfig> FindLevel(base::GameMode mode, base::LevelDifficulty difficulty,
                                           std::optional<int> id) {
  auto& levels = ProjectContext::Get<game::BoardStorageProvider>();
  game::BoardStorageProvider::Storages storagesByMode = levels.NormalGameStorage();
  // Merging keeps the entries that are already there, so developer levels only add modes that the
  // normal storage lacks.
  storagesByMode.merge(levels.DeveloperLevels());
  const auto entry = storagesByMode.find(mode);
  if (entry == storagesByMode.end()) return std::nullopt;
  game::ILevelStorage& storage = *entry->second;
  // With an id, only that level at the given difficulty will do, and there is no fallback to
  // another one.
  if (id) return storage.TryGetLevel({.id = id, .difficulty = difficulty});
  auto randomLevel = storage.TryGetLevelFilteredOrAny(difficulty, {});
  return randomLevel ? std::optional(std::move(randomLevel->Config)) : std::nullopt;
}
}  // namespace

// For example, "classic giant 7" gives Classic, Giant and 7, while "jigsaw hard" leaves the id
// empty. The request is written only after all checks, so an error leaves it unchanged.
std::string ParseLevelRequest(std::string_view text, LevelRequest& request) {
  using enum base::GameMode;
  using enum base::LevelDifficulty;
  constexpr std::array Modes{std::pair{"classic", Classic},       std::pair{"killer", Killer},
                             std::pair{"jigsaw", Jigsaw},         std::pair{"kakuro", Kakuro},
                             std::pair{"greater_less", MoreLess}, std::pair{"even_odd", EvenOdd}};
  constexpr std::array Difficulties{
      std::pair{"easy", Easy},     std::pair{"medium", Medium},   std::pair{"hard", Hard},
      std::pair{"expert", Expert}, std::pair{"fast", Fast},       std::pair{"giant", Giant},
      std::pair{"evil", Evil},     std::pair{"extreme", Extreme}, std::pair{"legend", Legend}};
  const std::vector<std::string> words = base::Split(text, ' ');
  const auto mode = FindByName(Modes, words[0]);
  if (!mode) return "unknown mode '" + words[0] + "'";
  // A missing second word becomes an empty name, which is not in the table, so "classic" alone
  // gets the difficulty message.
  const auto difficulty = FindByName(Difficulties, words.size() > 1 ? words[1] : "");
  if (!difficulty)
    return "the difficulty must be easy, medium, hard, expert, evil, extreme, legend, fast or giant";
  const auto id = words.size() > 2 ? base::ParseExactNumber<int>(words[2]) : std::nullopt;
  // An empty id is fine with two words, but with three it means that the last word was not a
  // number, as in "classic giant x".
  if (words.size() > 3 || (words.size() == 3 && !id)) return "the level id must be a number";
  request = {*mode, *difficulty, id};
  return {};
}

void OpenLevelAfterStart(engine::Engine& engine, const LevelRequest& request) {
  engine.GetRoutines().Start(WaitAndOpen(request), nullptr);
}

std::string OpenLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id) {
  if (!HasStarted()) return "the game is still starting";
  auto level = FindLevel(mode, difficulty, id);
  if (!level) return "there is no such level";
  const game::CrossSceneData newLevel{.Config = *std::move(level),
                                      .LevelMetaInfo = std::make_shared<game::DefaultLevelMetaInfo>()};
  // The callback owns a copy of the level, so it can still be called after this function has
  // returned.
  ProjectContext::Get<game::StartLevelController>().StartLevelWithAds(
      platform::AdsPlacements::GameStartInterstitial, [newLevel] { return newLevel; });
  return {};
}

}  // namespace app
