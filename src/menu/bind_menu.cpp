/*
 * Binds the menu's services and links each type of window record to the controller that handles
 * it, then leaves the win screen to BindWinScreen.
 */
#include "menu/bind_menu.h"

#include "menu/about/about_window.h"
#include "menu/difficulty_sheet.h"
#include "menu/main_menu_slots.h"
#include "menu/main_menu_window.h"
#include "menu/me_controller.h"
#include "menu/options/options_actions.h"
#include "menu/options/options_window.h"
#include "menu/settings/settings_window.h"
#include "menu/win/bind_win.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

void BindMenu(core::ContextBase& services, ui::WindowsByRecord& windowRegistry) {
  services.Bind(std::make_unique<OptionsButtonActions>());
  services.Bind(std::make_unique<MainMenuSlots>());
  // The dummy is bound only if no ISudokuMeController exists yet, so another implementation must
  // be bound before this call. Code that asks for the interface finds one either way.
  if (!services.GetInstance<ISudokuMeController>())
    services.Bind<ISudokuMeController>(std::make_unique<DummySudokuMeController>());

  windowRegistry.Register<game::MainMenuWindowSettings, MainMenuWindowController>();
  windowRegistry.Register<game::SelectDifficultyWindowSettings, SelectDifficultyWindowController>();
  windowRegistry.Register<game::OptionsWindowModel, OptionsWindowController>();
  windowRegistry.Register<SettingsWindowModel, SettingsWindowController>();
  windowRegistry.Register<AboutWindowModel, AboutWindowController>();
  BindWinScreen(services, windowRegistry);
}

}  // namespace menu
