/*
 * Takes a new engine to its first scene. The order of the steps matters: the time zone is applied
 * to the clock first, then the component types are registered, then the project context runs the
 * launch binders, and only then is the consent scene loaded. A level requested in the options is
 * handed over last. HasAssets() stands apart from this path: it needs no engine and looks only at
 * the files on disk.
 */
#include "app/start_game.h"

#include "app/scenes/game_scene_context.h"
#include "app/scenes/menu_scene_context.h"
#include "app/scenes/start_scenes.h"
#include "app/sudoku_project_context.h"
#include "base/vdr/vdr_check.h"
#include "engine/engine_types.h"
#include "engine/scene/scenes.h"
#include "game/flow/flow_types.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/screen/screen_types.h"
#include "game/window/window_types.h"
#include "menu/menu_types.h"
#include "platform/platform_types.h"
#include "ui/ui_types.h"

namespace app {

namespace {
// A clock that shows the time of another clock in a different time zone.
class FixedOffsetClock final : public base::Clock {
 public:
  FixedOffsetClock(std::unique_ptr<base::Clock> clock, base::TimeSpan offset)
      : _clock(std::move(clock)), _offset(offset) {}
  double Monotonic() const override { return _clock->Monotonic(); }
  double MonotonicWithSleep() const override { return _clock->MonotonicWithSleep(); }
  base::DateTime UtcNow() const override { return _clock->UtcNow(); }
  // The date is ignored, so the offset is the same all year, without daylight saving time.
  base::TimeSpan OffsetAtUtc(base::DateTime) const override { return _offset; }
  base::TimeSpan OffsetAtLocal(base::DateTime) const override { return _offset; }

 private:
  std::unique_ptr<base::Clock> _clock;
  base::TimeSpan _offset;
};

void SetUtcOffset(engine::Engine& engine, base::TimeSpan offset) {
  std::unique_ptr<base::Clock>& clock = engine.GetRuntime().clock;
  // A simulated clock is replaced by a new one that starts at the same UTC time. Any other clock
  // is wrapped, so its time runs on as before and only the offset differs. `clock` refers to the
  // engine's own pointer, so both assignments change the clock that the engine uses.
  if (engine.Settings().hasSimulatedClock)
    clock = std::make_unique<base::SimulatedClock>(clock->UtcNow(), offset);
  else
    clock = std::make_unique<FixedOffsetClock>(std::move(clock), offset);
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  engine::RegisterEngineTypes(types);
  platform::RegisterPlatformTypes(types);
  ui::RegisterUiTypes(types);
  game::RegisterFlowTypes(types);
  game::RegisterScreenTypes(types);
  game::RegisterWindowTypes(types);
  menu::RegisterMenuTypes(types);
  // Covers every feature in the three waves, even those that StartOptions::features leaves out,
  // because the selection is made later, when the binders run.
  for (const auto wave : {LaunchWave(), ConsentWave(), ConfigurationWave()})
    for (const StartStep& step : wave)
      if (step.registerTypes) step.registerTypes(types);
  types.Add<GdprSceneContext>("GdprSceneContext");
  types.Add<BootstrapSceneContext>("BootstrapSceneContext");
  types.Add<MenuSceneContext>("MenuSceneContext");
  types.Add<GameSceneContext>("GameSceneContext");
}

bool HasAssets(const base::Path& folder) {
  constexpr std::array PackageNames{"fonts.vdr", "game.vdr", "pictures.vdr", "sounds.vdr", "whole_fonts.vdr"};
  const auto isPackageIntact = [&](const char* name) {
    const std::optional<base::PackageSource> package = base::OpenPackageFile(folder / name);
    return package && base::IsIntactPackage(*package);
  };
  // The level list only has to exist, whereas each package is opened and checked.
  return std::ranges::all_of(PackageNames, isPackageIntact) &&
         base::FileExists(folder / "levels/levels.json");
}

bool StartGame(engine::Engine& engine, const StartOptions& options) {
  if (options.utcOffset) SetUtcOffset(engine, *options.utcOffset);
  RegisterTypes(engine.GetTypes());
  engine::Node& projectNode = engine.GetScenes().PersistentRoot().AddChild("ProjectContext");
  try {
    // Throws if a core binder of the launch wave throws. Exceptions other than std::runtime_error
    // pass through to the caller.
    projectNode.Add<SudokuProjectContext>().Begin(options);
  } catch (const std::runtime_error& error) {
    base::LogError("StartGame", error.what());
    return false;
  }
  engine.GetScenes().Load(std::string(base::NameOf(game::ProjectScenes::GDPR)));
  if (options.level) OpenLevelAfterStart(engine, *options.level);
  return true;
}

}  // namespace app
