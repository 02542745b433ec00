#include "features/math/feature.h"

#include "engine/content/assets.h"
#include "features/math/designer/generator_controller.h"
#include "features/math/screens/math_puzzle_banner.h"
#include "features/math/screens/math_puzzle_window.h"
#include "features/math/screens/meadow.h"
#include "menu/banners/menu_banners.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/windows_manager.h"

namespace math {

void RegisterTypes(engine::Types& types) {
  types.Add<MathPuzzleWindowViewController, ui::AbstractWindowViewController>(
      "MathPuzzleWindowViewController");
  types.Add<GridMathPuzzle>("GridMathPuzzle");
  types.Add<CellMathPuzzle>("CellMathPuzzle");
  types.Add<GridMathPuzzleClue>("GridMathPuzzleClue");
  types.Add<DraggableElement>("DraggableElement");
  types.Add<Meadow, engine::Image>("Meadow");
  types.Add<MathPuzzleTutorial>("MathPuzzleTutorial");
  types.Add<MathPuzzleBanner>("MathPuzzleBanner");
  types.Add<GeneratorController>("GeneratorController");
  types.Add<GeneratorView>("GeneratorView");
}

void Bind(core::Binding& project) {
  const std::string levels = project.engine.GetAssets().ReadText("config/math/levels").value_or("");
  auto& progress = project.Bind<MathProgress>(project.Get<core::IDataProvider>(), levels);
  auto& controller = project.Bind<MathPuzzleController>(
      MathPuzzleController::Services{.Progress = progress,
                                     .Ads = project.Get<platform::AdsSudokuManager>(),
                                     .QuitData = project.Get<game::GameQuitDataSerializationController>(),
                                     .Windows = core::ProjectContext::Get<ui::WindowsManager>});
  project.services.BindExisting<menu::IMathPuzzleController>(controller);
  project.services.BindExisting<game::IMathPuzzleResume>(controller);
  menu::AddBanner(project.services, {.Layout = "layouts/math/banner",
                                     .Data = menu::BannerPriority::MathPuzzle,
                                     .IsMathPuzzleBanner = true});
  const auto openPanelForLevelDesigners = [](ui::WindowsManager& windows) {
    windows.Open<MathPuzzleWindowViewController>(MathPuzzleWindowSettings{.LevelData = std::nullopt});
  };
  project.Get<ui::NamedWindows>().Add("math_generator", openPanelForLevelDesigners);
}

}  // namespace math
