/*
 * Builds the objects of the puzzle of the day and plugs them into the game's menu, win screen,
 * statistics and analytics. Bind() runs three steps that share objects only through `project`: one
 * step binds an object, and a later one looks it up by type. The clock and the save data come
 * first, the rules and the level start are built on them, and the screens are added last.
 * Strategies, widgets and popups aren't created here, since the game receives functions that make
 * them on demand.
 */
#include "features/puzzle_of_the_day/feature.h"

#include "content/application.h"
#include "features/puzzle_of_the_day/rules/save_manager.h"
#include "features/puzzle_of_the_day/rules/statistics_provider.h"
#include "features/puzzle_of_the_day/screens/leaderboard_view.h"
#include "features/puzzle_of_the_day/screens/main_screen_popup.h"
#include "features/puzzle_of_the_day/screens/main_screen_widget.h"
#include "features/puzzle_of_the_day/screens/popup_controller.h"
#include "features/puzzle_of_the_day/screens/tutorial.h"
#include "features/puzzle_of_the_day/screens/win_screen_widget.h"
#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"
#include "features/puzzle_of_the_day/sudoku_of_the_day_strategy.h"
#include "game/flow/kinds/game_type_controller.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/feature_config.h"
#include "ui/texts/localization_controller.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {
namespace {

// The connection requests the server time in its constructor, so the network is used as soon as
// this runs. The time manager is created from the connection, and the model from both, which fixes
// the order.
void BindClockAndModel(core::Binding& project) {
  auto& connection = project.Bind<SudokuOfTheDayConnectionController>(
      project.engine, project.Get<content::IWebRequestProvider>(), project.Get<content::IApplication>());
  auto& timeManager = project.Bind<SudokuOfTheDayTimeManager>(connection);
  // Registers the same object under its interface, so that code which knows only the interface
  // shares this clock.
  project.services.BindExisting<game::ISudokuOfTheDayTimeManager>(timeManager);
  const bool isInTestGroup =
      project.Get<platform::AppSpecificAbTestController>().IsSudokuOfTheDayNewEnabled();
  const auto languages = project.Get<ui::LocalizationController>().Provider().GetDefaultLanguages();
  // Without any default language, the country is an empty string.
  const std::string defaultCountry = languages.empty() ? "" : languages.front().Country;
  const auto& serialization = project.Bind<SudokuOfTheDaySerializationController>(
      project.SaveFile(SudokuOfTheDaySerializationController::FileName));
  project.Bind<SudokuOfTheDayModel>(
      SudokuOfTheDayModel::Services{.Profile = project.Get<core::GameProfileManager>(),
                                    .Time = timeManager,
                                    .Connection = connection,
                                    .Serialization = serialization},
      project.Get<core::IConfigController>(), isInTestGroup, defaultCountry);
}

// Needs the model and the save data from BindClockAndModel(). The objects are created in the order
// of their dependencies: the analytics need the leaderboard generator, and the controller takes
// the generator, the analytics and the level starter.
void BindRules(core::Binding& project) {
  auto& model = project.Get<SudokuOfTheDayModel>();
  auto& serialization = project.Get<SudokuOfTheDaySerializationController>();
  auto& levels = project.Get<game::LevelProviders>().Default;
  auto& data = project.Bind<SudokuOfTheDayData>(
      project.engine,
      project.Get<core::ResourcesDataPathProvider>().GetDirectoryPath(SudokuOfTheDayData::Folder));
  // Called before `data` is passed to the leaderboard generator and the level starter, so that
  // neither gets it uninitialised.
  data.Init();
  auto& saveManager = project.services.Bind<game::ISudokuOfTheDaySaveManager>(
      std::make_unique<SudokuOfTheDaySaveManager>(serialization, model, levels));
  // The function makes a new strategy on each call, but all of them share one save manager. What
  // AddGameType() returns is owned by `gameScope`.
  project.gameScope.Own(project.Get<game::GameTypeController>().AddGameType(
      base::GameType::SudokuOfTheDay,
      [&saveManager] { return std::make_unique<SudokuOfTheDayStrategy>(saveManager); }));
  auto& leaderboardGenerator = project.Bind<SudokuOfTheDayLeaderboardGenerator>(data, model, serialization);
  auto& analytics = project.Bind<SudokuOfTheDayAnalytics>(leaderboardGenerator, model, serialization);
  auto& levelStarter = project.Bind<SudokuOfTheDayLevelStarter>(
      SudokuOfTheDayLevelStarter::Services{.Data = data,
                                           .Model = model,
                                           .Saves = saveManager,
                                           .Levels = levels,
                                           .Start = project.Get<game::StartLevelController>(),
                                           .UserLevel = project.Get<game::UserLevelServices>(),
                                           .Store = project.Get<core::IDataProvider>()});
  // `Windows` receives a function and not the manager itself, so the manager isn't looked up while
  // the game is still being set up here.
  project.Bind<SudokuOfTheDayController>(
      SudokuOfTheDayController::Services{.Model = model,
                                         .Serialization = serialization,
                                         .LeaderboardGenerator = leaderboardGenerator,
                                         .Starter = levelStarter,
                                         .Analytics = analytics,
                                         .Signals = project.Get<base::GlobalSignals>(),
                                         .Windows = core::ProjectContext::Get<ui::WindowsManager>});

  project.services.BindExisting<menu::ISudokuOfTheDayAnalytics>(analytics);
  // Reads the data at the time of each call, so the caller gets the current state and not the one
  // at startup.
  project.Get<game::FeatureAnalytics>().SudokuOfTheDay = [&analytics] { return analytics.GetCurrentData(); };
  project.services.BindExisting<statistics::ISudokuOfTheDayStatistics>(
      project.Bind<SudokuOfTheDayStatisticsProvider>(serialization, model));
}

// Uses the model, the connection and the save data, but nothing from BindRules().
void AddToScreens(core::Binding& project) {
  auto& serialization = project.Get<SudokuOfTheDaySerializationController>();
  project.services.BindExisting<tutorial::ISudokuOfTheDayTutorialController>(
      project.Bind<SudokuOfTheDayTutorialController>(serialization));
  project.Get<menu::MainMenuSlots>().SudokuOfTheDay =
      engine::Template("layouts/puzzle_of_the_day/menu_place");
  project.Get<game::WinWidgetFeatures>().Add(game::WinWidget::SudokuOfTheDay, [] {
    return std::make_unique<SudokuOfTheDayWinScreenWidgetProvider>();
  });
  const SudokuOfTheDayMainScreenPopup::Services services{
      .Serialization = serialization,
      .Model = project.Get<SudokuOfTheDayModel>(),
      .Connection = project.Get<SudokuOfTheDayConnectionController>(),
      .Signals = project.Get<base::GlobalSignals>()};
  // `services` is captured by value, because the local variable is gone when the menu calls this
  // function later.
  project.Get<menu::MainScreenPopups>().Add([services](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<SudokuOfTheDayMainScreenPopup>(menu.Windows, services);
  });
}

}  // namespace

// These types are registered even if the feature is disabled, because only Bind() checks the
// configuration. The names are written by hand, so renaming a class doesn't change its registered
// name.
void RegisterTypes(engine::Types& types) {
  types.Add<ConnectionView>("ConnectionView");
  types.Add<LeaderboardPlayerEntryView>("LeaderboardPlayerEntryView");
  types.Add<LeaderboardPlayerTopEntryView>("LeaderboardPlayerTopEntryView");
  types.Add<SudokuOfTheDayDynamicContainer>("SudokuOfTheDayDynamicContainer");
  types.Add<SudokuOfTheDayLeaderboardView, ui::BaseWindowView>("SudokuOfTheDayLeaderboardView");
  types.Add<SudokuOfTheDayMainScreenWidget>("SudokuOfTheDayMainScreenWidget");
  types.Add<SudokuOfTheDayMainScreenWidgetActivator>("SudokuOfTheDayMainScreenWidgetActivator");
  types.Add<SudokuOfTheDayPopupView, ui::BaseWindowView>("SudokuOfTheDayPopupView");
  types.Add<SudokuOfTheDayTutorialPopupVc, ui::AbstractWindowViewController>("SudokuOfTheDayTutorialPopupVc");
  types.Add<SudokuOfTheDayWinScreenWidget>("SudokuOfTheDayWinScreenWidget");
  types.Add<SudokuOfTheDayWinScreenWidgetRow>("SudokuOfTheDayWinScreenWidgetRow");
}

// If the feature is always disabled, nothing is created, so no server request is sent and the
// menu, the win screen and the game types get no additions. Otherwise, BindClockAndModel() must
// come first, since the other two look up what it binds.
void Bind(core::Binding& project) {
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::SudokuOfTheDay)) return;
  BindClockAndModel(project);
  BindRules(project);
  AddToScreens(project);
}

}  // namespace puzzle_of_the_day
