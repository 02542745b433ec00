#include "features/stars/feature.h"

#include "core/device/screen_utils.h"
#include "features/stars/rules/diff_progress_controller.h"
#include "features/stars/screens/diff_progress_action_sheet_item.h"
#include "features/stars/screens/diff_progress_popup.h"
#include "features/stars/screens/diff_progress_win_screen_animation.h"
#include "menu/difficulty_card_slot.h"
#include "menu/win/win_screen_content.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "ui/windows/windows_by_record.h"

namespace stars {

namespace {
class StarsOnWinScreen final : public menu::IDifficultyProgressWinScreen {
 public:
  explicit StarsOnWinScreen(const DiffProgressController& progress) : _progress(progress) {}
  bool NeedShowStarsOnWinScreen() const override { return _progress.NeedShowStarsOnWinScreen(); }
  engine::Template Celebration() const override { return engine::Template("layouts/stars/win_stars"); }

 private:
  const DiffProgressController& _progress;
};

void AddProgressToScreens(core::Binding& project, DiffProgressController& progress, DiffProgressType type) {
  project.Bind<menu::DifficultyCardSlot>().Progress.Set("layouts/stars/sheet_item");
  project.services.Bind<menu::IDifficultyProgressWinScreen>(std::make_unique<StarsOnWinScreen>(progress));
  const auto clearStars = [&progress](const auto&...) { progress.ClearStarsToShow(); };
  project.Listen(project.Get<base::GlobalSignals>().PreLevelStarted, clearStars);
  project.Listen(project.Get<menu::WinScreenMainContentResolver>().MathPuzzleWon, clearStars);
  auto& windows = project.Get<ui::WindowsByRecord>();
  if (type == DiffProgressType::Stars_1)
    windows.Register<game::DiffProgressPopupConfig, DiffProgressPopupController<DiffProgressPopupView_v1>>();
  else
    windows.Register<game::DiffProgressPopupConfig, DiffProgressPopupController<DiffProgressPopupView_v2>>();
}

const DiffProgressTimeLimitManager& BindTimeLimits(core::Binding& project) {
  const base::Path androidFolder = project.Get<core::ResourcesDataPathProvider>().GetDirectoryPath("Android");
  return project.Bind<DiffProgressTimeLimitManager>(project.engine, androidFolder / "DiffProgress");
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  types.Add<DiffProgressActionSheetItem>("DiffProgressActionSheetItem");
  types.Add<DiffProgressParticles>("DiffProgressParticles");
  types.Add<DiffProgressPopupView_v1, ui::BaseWindowView>("DiffProgressPopupView_v1");
  types.Add<DiffProgressPopupView_v2, ui::BaseWindowView>("DiffProgressPopupView_v2");
  types.Add<DiffProgressStarBackground>("DiffProgressStarBackground");
  types.Add<DiffProgressWinScreenAnimation>("DiffProgressWinScreenAnimation");
  types.Add<DiffProgressWinScreenStar>("DiffProgressWinScreenStar");
}

void Bind(core::Binding& project) {
  const DiffProgressType type{project.Get<platform::AppSpecificAbTestController>().DiffProgressType()};
  if (type == DiffProgressType::None || core::ScreenUtils::IsTablet()) return;
  auto& storage = project.Bind<DiffProgressStorage>(type, project.SaveFile("dp.dat"));
  const DiffProgressTimeLimitManager* timeLimits = storage.HasStars() ? &BindTimeLimits(project) : nullptr;
  auto& progress = project.Bind<DiffProgressController>(
      DiffProgressController::Services{.Storage = storage,
                                       .TimeLimits = timeLimits,
                                       .SavedGames = project.Get<game::IProgressSaveManager>(),
                                       .Profile = project.Get<core::GameProfileManager>(),
                                       .Events = project.Get<game::LevelEventsProvider>()});
  project.services.BindExisting<game::IDifficultyProgressController>(progress);
  project.Get<game::FeatureAnalytics>().DiffProgress = [&progress] { return progress.Analytics(); };
  AddProgressToScreens(project, progress, type);
}

}  // namespace stars
