/*
 * Makes the tournaments module available to the game in two separate steps. RegisterTypes gives
 * the engine the names of the module's windows and views, without checking whether tournaments are
 * enabled. Bind does check this, then creates the wrapper, publishes it as services, and passes
 * factories and callbacks to the menu, the win screen and the named windows. These callbacks run
 * later and keep references to the wrapper or to other bound objects, so those objects must exist
 * first and outlive the callbacks.
 */
#include "features/tournaments/feature.h"

#include "features/awards/awards_manager.h"
#include "features/tournaments/host/menu_entries.h"
#include "features/tournaments/screens/calibration_screen.h"
#include "features/tournaments/screens/edm_window.h"
#include "features/tournaments/screens/finish_popups.h"
#include "features/tournaments/screens/leaderboards_screen.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/screens/screencast_tour.h"
#include "features/tournaments/screens/tutorial_slide.h"
#include "features/tournaments/screens/widget.h"
#include "menu/banners/menu_banners.h"
#include "platform/services/feature_config.h"
#include "ui/windows/named_windows.h"

namespace tournaments {

void RegisterTypes(engine::Types& types) {
  using Window = ui::AbstractWindowViewController;
  types.Add<TournamentsCalibrationScreenController, Window>("TournamentsCalibrationScreenController");
  types.Add<TournamentsLeaderboardsScreenController, Window>("TournamentsLeaderboardsScreenController");
  types.Add<TournamentsLeaderboardsModalScreenController, Window>(
      "TournamentsLeaderboardsModalScreenController");
  types.Add<TournamentsTutorialPopUpVc, Window>("TournamentsTutorialPopUpVc");
  types.Add<TournamentsCalibrationFinishedPopUpVc, Window>("TournamentsCalibrationFinishedPopUpVc");
  types.Add<TournamentsNextTimePopUpVc, Window>("TournamentsNextTimePopUpVc");
  types.Add<TournamentsFinishedWithAward, Window>("TournamentsFinishedWithAward");
  types.Add<TournamentsFinishedWithAwards, Window>("TournamentsFinishedWithAwards");
  types.Add<TournamentsEdmWindow, Window>("TournamentsEdmWindow");
  types.Add<LeaderboardsLayoutConfigurator>("LeaderboardsLayoutConfigurator");
  // The registered name can differ from the C++ name, as for this type and the next one, so it
  // can't be derived from the class.
  types.Add<LeaderboardView>("TournamentsLeaderboardView");
  types.Add<LeaderboardPlayerEntryView>("TournamentsPlayerEntryView");
  types.Add<TournamentsAwardPageView>("TournamentsAwardPageView");
  types.Add<TutorialSlideConfigurator>("TutorialSlideConfigurator");
  types.Add<TournamentBannerAdapter>("TournamentBannerAdapter");
  types.Add<TournamentsBanner>("TournamentsBanner");
  types.Add<TournamentsBannerView>("TournamentsBannerView");
  types.Add<TournamentsWidgetController>("TournamentsWidgetController");
  types.Add<WidgetPositionRow>("WidgetPositionRow");
}

namespace {
void AddToMenuAndWinScreen(core::Binding& project, TournamentsWrapper& wrapper) {
  menu::AddBanner(project.services, {"layouts/tournaments/banner_place", menu::BannerPriority::Tournaments});
  // The popup is created only when the menu calls this factory, because it needs the window
  // manager of that particular menu.
  project.Get<menu::MainScreenPopups>().Add([&wrapper](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<TournamentsMainScreenPopup>(menu.Windows, wrapper.UiAdapter());
  });
  project.Get<game::WinWidgetFeatures>().Add(game::WinWidget::Tournaments, [&wrapper] {
    return std::make_unique<TournamentsWidgetProvider>(wrapper);
  });
}

void AddAwardsTestWindow(core::Binding& project) {
  // The awards manager is looked up now, not when the window opens, so the callback keeps a
  // pointer to it and doesn't need the project.
  project.Get<ui::NamedWindows>().Add(
      "tournaments_awards", [awards = &project.Get<awards::AwardsManager>()](ui::WindowsManager& windows) {
        windows.Open<TournamentsEdmWindow>(awards);
      });
}

// Opens no window itself: each request for this name moves the tour on by one slide. The project
// holds the tour, so its position is kept between requests.
void AddScreencastWindow(core::Binding& project, TournamentsWrapper& wrapper) {
  auto& tour = project.Bind<ScreencastTour>(wrapper.TournamentController());
  project.Get<ui::NamedWindows>().Add("tournaments_screencast",
                                      [&tour](ui::WindowsManager&) { tour.ShowNextSlide(); });
}
}  // namespace

// If either check fails, nothing is bound, so code elsewhere can't count on finding a
// TournamentsWrapper or TournamentsController.
void Bind(core::Binding& project) {
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::Tournaments)) return;
  constexpr bool checksForWrapper = false;  // it is created below
  if (!IsTournamentsEnabled(checksForWrapper)) return;

  auto& wrapper = project.Bind<TournamentsWrapper>(
      project, engine::LoadRecord<TournamentsSettings>(project.engine, "config/tournaments"));
  // The wrapper owns this controller, so the existing object is shared instead of creating a
  // second one with its own state.
  project.services.BindExisting<TournamentsController>(wrapper.TournamentController());
  project.services.BindExisting<game::ITournamentsLinks>(wrapper);

  AddToMenuAndWinScreen(project, wrapper);
  AddAwardsTestWindow(project);
  AddScreencastWindow(project, wrapper);
}

}  // namespace tournaments
