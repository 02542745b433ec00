#include "features/tutorial/feature.h"

#include "core/device/screen_utils.h"
#include "features/me/me_panes.h"
#include "features/tutorial/animations/classic_animations.h"
#include "features/tutorial/animations/killer_animations.h"
#include "features/tutorial/pages/pictures.h"
#include "features/tutorial/rules/game_tutorials.h"
#include "features/tutorial/screens/how_to_play_window.h"
#include "features/tutorial/screens/me_how_to_play_window_content.h"
#include "features/tutorial/screens/tutorial_window.h"
#include "ui/windows/windows_by_record.h"

namespace tutorial {

void RegisterTypes(engine::Types& types) {
  types.Add<TutorialWindowViewNew>("TutorialWindowViewNew");
  types.Add<HowToPlayWindowView>("HowToPlayWindowView");
  types.Add<HowToPlayContent>("HowToPlayContent");
  types.Add<MeHowToPlayWindowContent>("MeHowToPlayWindowContent");

  types.Add<DefaultTutorialWindowContentNew>("DefaultTutorialWindowContentNew");
  types.Add<DefaultTutorialPageNew>("DefaultTutorialPageNew");
  types.Add<TutorialScroll>("TutorialScroll");
  types.Add<PaginationController>("PaginationController");
  types.Add<RectTransformListener>("RectTransformListener");
  types.Add<TutorialPageScrollEnabler>("TutorialPageScrollEnabler");
  types.Add<TutorialGrid>("TutorialGrid");
  types.Add<TutorialDigits>("TutorialDigits");
  types.Add<TutorialCages>("TutorialCages");

  types.Add<ScaleObject>("ScaleObject");
  types.Add<SelectionItem>("SelectionItem");
  types.Add<FingerObject>("FingerObject");
  types.Add<ClassicTutorialAnimationStep1>("ClassicTutorialAnimationStep1");
  types.Add<ClassicTutorialAnimationStep2>("ClassicTutorialAnimationStep2");
  types.Add<ClassicTutorialAnimationStep3>("ClassicTutorialAnimationStep3");
  types.Add<KillerTutorialAnimationStep3>("KillerTutorialAnimationStep3");
  types.Add<KillerTutorialAnimationStepScale>("KillerTutorialAnimationStepScale");
}

namespace {
// Whether the killer tutorial's pages are animated. Those of the classic tutorial always are.
struct TutorialUtil {
  static constexpr bool IsTutorialAnimated = true;
};

void BindGameTutorials(core::Binding& project) {
  const auto& layouts = project.Bind<TutorialContents>(
      engine::LoadRecord<TutorialContents>(project.engine, "config/tutorials"));
  const auto& contents = project.services.BindWithImplementation<game::ITutorialWindowContentProvider>(
      std::make_unique<TutorialWindowContentProvider>(
          layouts.TutorialContentModels(core::ScreenUtils::IsTablet(), TutorialUtil::IsTutorialAnimated)));
  const StandardTutorialController::Services services{
      .CompletedTutorials = project.Get<game::TutorialProvider>(), .Contents = contents};
  project.services.BindWithImplementation<game::IGameTutorials>(std::make_unique<GameTutorials>(
      services, core::ProjectContext::GetInstance<ISudokuOfTheDayTutorialController>));
}
}  // namespace

void Bind(core::Binding& project) {
  BindGameTutorials(project);
  auto& windows = project.Get<ui::WindowsByRecord>();
  windows.Register<menu::TutorialWindowSettings, TutorialWindowControllerNew>();
  windows.Register<menu::HowToPlayWindowModel, HowToPlayWindowController>();
  if (auto* panes = project.GetInstance<me::MePanes>())
    panes->Add(me::MeWindowElementType::HowToPlay,
               {.ContentTemplate = engine::Template("layouts/tutorial/me_pane"),
                .GetData = [](ui::ToastController*) -> std::any { return MakeMeHowToPlayModel(); }});
}

}  // namespace tutorial
