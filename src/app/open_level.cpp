#include "app/open_level.h"

#include "base/number_text.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/board_storage_provider.h"

namespace app {

using core::ProjectContext;
using game::ProjectScenes;

namespace {
constexpr float SecondsBeforeOpening = 0.6f;  // enough for the first scene to appear

template <class Value, std::size_t Count>
std::optional<Value> ValueOfWord(const std::array<std::pair<const char*, Value>, Count>& table,
                                 std::string_view word) {
  for (const auto& [name, value] : table)
    if (name == word) return value;
  return {};
}

bool HasStarted() {
  const auto* scenes = ProjectContext::GetInstance<game::SceneHelper>();
  return scenes &&
         (scenes->CurrentScene == ProjectScenes::Menu || scenes->CurrentScene == ProjectScenes::Game);
}

engine::Routine WaitAndOpen(LevelRequest level) {
  co_await engine::Until(HasStarted);
  co_await engine::Seconds(SecondsBeforeOpening);
  const std::string error = OpenLevel(level.mode, level.difficulty, level.id);
  if (!error.empty()) base::LogWarning("--start", error);
}

std::optional<game::LevelConfig> FindLevel(base::GameMode mode, base::LevelDifficulty difficulty,
                                           std::optional<int> id) {
  auto& levels = ProjectContext::Get<game::BoardStorageProvider>();
  for (const auto& storages : {levels.NormalGameStorage(), levels.OtherVariants()}) {
    const auto storage = storages.find(mode);
    if (storage == storages.end()) continue;
    if (id) return storage->second->TryGetLevel({.id = id, .difficulty = difficulty});
    auto chosen = storage->second->TryGetLevelFilteredOrAny(difficulty, {});
    return chosen ? std::optional(std::move(chosen->Config)) : std::nullopt;
  }
  return {};
}
}  // namespace

std::string ReadLevelRequest(std::string_view words, LevelRequest& request) {
  using enum base::GameMode;
  using enum base::LevelDifficulty;
  constexpr std::array modes{std::pair{"classic", Classic},       std::pair{"killer", Killer},
                             std::pair{"jigsaw", Jigsaw},         std::pair{"kakuro", Kakuro},
                             std::pair{"greater_less", MoreLess}, std::pair{"even_odd", EvenOdd}};
  constexpr std::array difficulties{
      std::pair{"easy", Easy},     std::pair{"medium", Medium},   std::pair{"hard", Hard},
      std::pair{"expert", Expert}, std::pair{"fast", Fast},       std::pair{"giant", Giant},
      std::pair{"evil", Evil},     std::pair{"extreme", Extreme}, std::pair{"legend", Legend}};
  const std::vector<std::string> parts = base::Split(words, ' ');
  const auto mode = ValueOfWord(modes, parts[0]);
  if (!mode) return "unknown mode '" + parts[0] + "'";
  const auto difficulty = ValueOfWord(difficulties, parts.size() > 1 ? parts[1] : "");
  if (!difficulty)
    return "the difficulty must be easy, medium, hard, expert, evil, extreme, legend, fast or giant";
  const auto id = parts.size() > 2 ? base::ParseExactNumber<int>(parts[2]) : std::nullopt;
  if (parts.size() > 3 || (parts.size() == 3 && !id)) return "the level id must be a number";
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
  const game::CrossSceneData next{.Config = *std::move(level),
                                  .LevelMetaInfo = std::make_shared<game::DefaultLevelMetaInfo>()};
  ProjectContext::Get<game::StartLevelController>().StartLevelWithAds(
      platform::AdsPlacements::GameStartInterstitial, [next] { return next; });
  return {};
}

}  // namespace app
