/*
 * Sets up the "Me" tab: its component types, its two built-in panes, and the objects that build
 * its rows and react to the player. BindPanes() must run before Bind(), which looks up the
 * registry of panes. Bind() passes that registry on by reference, and the rows are created only
 * when the window first asks for them, so panes that other features add in between still count.
 */
#include "features/me/feature.h"

#include "core/settings/global_settings.h"
#include "features/me/screens/me_contents.h"
#include "features/me/screens/me_privacy_preferences_button.h"
#include "features/me/screens/me_window_view.h"
#include "features/me/sudoku_me_controller.h"
#include "menu/options/options_actions.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/vard_zendesk.h"

namespace me {

void RegisterTypes(engine::Types& types) {
  types.Add<MeWindowView, ui::AbstractWindowView>("MeWindowView");
  types.Add<MeWindowLayoutConfigurator>("MeWindowLayoutConfigurator");
  types.Add<MeWindowControlEmptySpace>("MeWindowControlEmptySpace");
  types.Add<MeWindowControlDefaultButton>("MeWindowControlDefaultButton");
  types.Add<MeWindowControlBigButton>("MeWindowControlBigButton");
  types.Add<MePrivacyPreferencesButton>("MePrivacyPreferencesButton");
  types.Add<MeAboutWindowContent>("MeAboutWindowContent");
  types.Add<MeSettingsWindowContent>("MeSettingsWindowContent");
  types.Add<MeContentOffset>("MeContentOffset");
}

void BindPanes(core::Binding& project) {
  auto& panes = project.Bind<MePanes>();
  // Neither pane has a tablet template or a condition, so the same layouts serve phones and
  // tablets, and their rows stay visible. A later Add() for the same type would replace the pane.
  panes.Add(MeWindowElementType::Settings, {.ContentTemplate = engine::Template("layouts/me/settings_pane")});
  panes.Add(MeWindowElementType::AboutGame, {.ContentTemplate = engine::Template("layouts/me/about_pane")});
}

void Bind(core::Binding& project) {
  // If the "Me" tab is disabled, the menu keeps using DummySudokuMeController.
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::Me)) return;
  const auto& settings =
      project.Bind<MeSettings>(engine::LoadRecord<MeSettings>(project.engine, "config/me"));
  auto& globalSettings = project.Get<core::GlobalSettingsSerializationController>();
  // MeEntries holds only references, and the sender keeps a copy of it, so these services must
  // outlive the sender.
  const MeEntries entries{.Panes = project.Get<MePanes>(),
                          .Actions = project.Get<menu::OptionsButtonActions>(),
                          .Settings = globalSettings,
                          .Tests = project.Get<platform::AppSpecificAbTestController>()};
  auto& sender = project.Bind<MeWindowAppStateSender>(
      MeWindowAppStateSender::Services{.Entries = entries,
                                       .Elements = project.Bind<MeElementsProvider>(settings),
                                       .Tabs = project.Get<menu::TabBarTabsProvider>()});
  // Create the new controller before removing the dummy, which stays in use if this fails.
  auto controller = std::make_unique<SudokuMeController>(
      SudokuMeController::Services{.Settings = settings,
                                   .StateSender = sender,
                                   .HelpCenter = project.Get<platform::VardZendesk>(),
                                   .GlobalSettings = globalSettings});
  // The dummy is bound to the same interface, so it makes way first. Whoever asks for
  // ISudokuMeController from now on gets the real controller.
  project.services.Unbind(core::TypeKey::Of<menu::ISudokuMeController>());
  project.services.Bind<menu::ISudokuMeController>(std::move(controller));
}

}  // namespace me
