#include "menu/win/bind_win.h"

#include "core/services/context.h"
#include "menu/win/list_end.h"
#include "menu/win/statistics_widget.h"
#include "menu/win/win_columns.h"
#include "menu/win/win_game_field_root.h"
#include "menu/win/win_lake.h"
#include "menu/win/win_screen_controller.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

void BindWinScreen(core::ContextBase& services, ui::WindowsByRecord& windowRegistry) {
  auto& widgets = services.Bind(std::make_unique<game::WinWidgetFeatures>());
  widgets.Add(game::WinWidget::Statistics, [] { return std::make_unique<StatsWidgetProvider>(); });
  services.Bind(std::make_unique<WinScreenMainContentResolver>());
  windowRegistry.Register<game::WinScreenSettings, WinScreenController>();
}

void RegisterWinTypes(engine::Types& types) {
  types.Add<ParticlesConfettiView, ui::ParticleEffect>("ParticlesConfettiView");
  types.Add<StatisticsWidget>("StatisticsWidget");
  types.Add<WinColumns>("WinColumns");
  types.Add<WinGameField>("WinGameField");
  types.Add<WinGameFieldRoot>("WinGameFieldRoot");
  types.Add<WinLake>("WinLake");
  types.Add<WinScreenAnimationDataProvider>("WinScreenAnimationDataProvider");
  types.Add<WinScreenContent>("WinScreenContent");
  types.Add<WinScreenContentProvider>("WinScreenContentProvider");
  types.Add<WinScreenRaysView>("WinScreenRaysView");
  types.Add<WinScreenScrollView>("WinScreenScrollView");
  types.Add<ListEnd>("ListEnd");
  types.Add<WinScreenThemeView>("WinScreenThemeView");
  types.Add<WinScreenView, ui::BaseWindowView>("WinScreenView");
}

}  // namespace menu
