/*
 * Registers the classes of the statistics screens with the engine and connects the feature to a
 * project. Bind sets up the provider for ordinary levels and links the window's settings record to
 * its controller. It adds the pane only where panes exist.
 */
#include "features/statistics/feature.h"

#include "features/me/me_panes.h"
#include "features/statistics/screens/info_panels.h"
#include "features/statistics/screens/me_statistics_window_content.h"
#include "features/statistics/screens/statistics_content_view.h"
#include "features/statistics/screens/statistics_window.h"
#include "features/statistics/screens/stats_filter_window.h"
#include "features/statistics/screens/stats_reset_window.h"
#include "ui/windows/windows_by_record.h"

namespace statistics {

// The names are string literals, so renaming a class here doesn't change the name it is registered
// under.
void RegisterTypes(engine::Types& types) {
  types.Add<InfoPanelViewController>("InfoPanelViewController");
  types.Add<MeStatisticsWindowContent, me::AbstractWindowContent>("MeStatisticsWindowContent");
  types.Add<StatisticsBrowser>("StatisticsBrowser");
  types.Add<StatisticsContentView>("StatisticsContentView");
  types.Add<StatisticsSection>("StatisticsSection");
  types.Add<StatisticsTab>("StatisticsTab");
  types.Add<StatisticsWindowTabController>("StatisticsWindowTabController");
  types.Add<StatisticsWindowView, ui::BaseWindowView>("StatisticsWindowView");
  types.Add<StatsFilterWindowView, ui::BaseWindowView>("StatsFilterWindowView");
  types.Add<StatsResetWindowController>("StatsResetWindowController");
  types.Add<UsersBeatenPanelController>("UsersBeatenPanelController");
}

// The provider keeps a reference to the DbProvider passed here, so the database must outlive it.
void Bind(core::Binding& project) {
  project.Bind<DefaultStatisticsProvider>(project.Get<core::DbProvider>());
  project.Get<ui::WindowsByRecord>().Register<menu::StatisticsWindowSettings, StatisticsWindowController>();
  // The panes are optional: without a MePanes instance the pointer is null, and the provider and
  // the window are still bound.
  if (auto* panes = project.GetInstance<me::MePanes>())
    panes->Add(me::MeWindowElementType::Statistics,
               {.ContentTemplate = engine::Template("layouts/statistics/me_pane"),
                .ContentTemplateTablet = engine::Template("layouts/statistics/me_pane_tablet")});
}

}  // namespace statistics
