#include "features/ranks/feature.h"

#include <stdexcept>

#include "core/scene/frames.h"
#include "engine/content/assets.h"
#include "features/ranks/screens/user_progress_main_screen_popup.h"
#include "features/ranks/screens/user_progress_widget_activator.h"
#include "features/ranks/screens/user_progress_win_screen.h"
#include "game/analytics/sudoku_analytics.h"
#include "menu/win/win_screen_content.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/vard_app_controller.h"

namespace ranks {

namespace {
class RankOnWinScreen final : public menu::IUserProgressWinScreen {
 public:
  explicit RankOnWinScreen(const UserProgressManager& manager) : _manager(manager) {}
  UserProgressType Type() const override { return _manager.Type(); }
  engine::Template Celebration() const override { return engine::Template("layouts/ranks/celebration"); }

 private:
  const UserProgressManager& _manager;
};

UserProgressSettings ReadSettings(engine::Engine& engine, const UserProgressChoice& choice) {
  const std::string name =
      choice.UsesAlternativeRankTable ? "config/ranks/userprogress1" : "config/ranks/main";
  auto settings = UserProgressSettings::Parse(engine.GetAssets().ReadText(name).value_or(""));
  if (!settings) throw std::runtime_error(name + " is not a valid table of ranks");
  return *std::move(settings);
}

void ListenToWins(core::Binding& project, UserProgressManager& manager) {
  project.Listen(project.Get<base::GlobalSignals>().LevelResolved,
                 [&manager](const auto& level) { manager.OnLevelResolved(level.Difficulty); });
  project.Listen(project.Get<menu::WinScreenMainContentResolver>().MathPuzzleWon,
                 [&manager] { manager.ForgetLastExperienceGain(); });
}

void ConnectToAnalytics(core::Binding& project, const UserProgressManager& manager) {
  project.Get<game::FeatureAnalytics>().Experience = [&manager] { return manager.Analytics(); };
  const auto reportAtSessionStart = [](platform::VardSessionState state) {
    if (state == platform::VardSessionState::started) game::SudokuAnalytics::SendUserProgressCondition();
  };
  project.Listen(project.Get<platform::VardAppController>().SessionStateChanged, reportAtSessionStart);
  constexpr int FramesUntilFirstReport = 1;
  core::DelayFrames(game::SudokuAnalytics::SendUserProgressCondition, FramesUntilFirstReport);
}

void AddToScreens(core::Binding& project, UserProgressManager& manager) {
  project.services.Bind<menu::IUserProgressWinScreen>(std::make_unique<RankOnWinScreen>(manager));
  project.Get<menu::MainMenuSlots>().Rank.Set("layouts/ranks/menu_place");
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::UserProgress)) return;
  project.Get<game::WinWidgetFeatures>().Add(game::WinWidget::UserProgress, [&manager] {
    return std::make_unique<UserProgressWidgetProvider>(manager.Type());
  });
  project.Get<menu::MainScreenPopups>().Add([&manager](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<UserProgressMainScreenPopup>(menu.Windows, manager);
  });
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  types.Add<UserProgressCelebration>("UserProgressCelebration");
  types.Add<UserProgressWidget>("UserProgressWidget");
  types.Add<UserProgressWidgetActivator>("UserProgressWidgetActivator");
  types.Add<UserProgressWidgetExperienceView>("UserProgressWidgetExperienceView");
  types.Add<UserProgressWidgetNewXpCounter>("UserProgressWidgetNewXpCounter");
  types.Add<UserProgressWidgetRankView>("UserProgressWidgetRankView");
  types.Add<WidgetProgressBar>("WidgetProgressBar");
  types.Add<WidgetRankAnimator>("WidgetRankAnimator");
  types.Add<WidgetRankAnimatorWithText>("WidgetRankAnimatorWithText");
  types.Add<WidgetRankBlickAnimator>("WidgetRankBlickAnimator");
}

void Bind(core::Binding& project) {
  using Tests = platform::AppSpecificAbTestController;
  const auto choice =
      UserProgressChoice::Make(Tests::UserProgressTypeForNewUsers, Tests::UserProgress1TypeForNewUsers,
                               project.Get<core::IConfigController>());
  auto& manager = project.Bind<UserProgressManager>(choice, ReadSettings(project.engine, choice),
                                                    project.SaveFile("xp.dat"));
  project.services.BindExisting<game::IUserProgressManager>(manager);
  if (choice.Type == UserProgressType::None) return;
  ListenToWins(project, manager);
  ConnectToAnalytics(project, manager);
  AddToScreens(project, manager);
}

}  // namespace ranks
