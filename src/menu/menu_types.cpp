/*
 * Links the component names in layouts to the C++ types of this module. A single call of
 * RegisterMenuTypes fills the registry that the caller passes in, and it has to run before a
 * layout that uses one of these names is loaded.
 */
#include "menu/menu_types.h"

#include "menu/about/about_window.h"
#include "menu/banners/banner_controller.h"
#include "menu/difficulty_sheet_view.h"
#include "menu/main_menu_view.h"
#include "menu/options/options_window.h"
#include "menu/settings/settings_window.h"
#include "menu/win/bind_win.h"

namespace menu {

void RegisterMenuTypes(engine::Types& types) {
  // The string is separate from the C++ name. Renaming a class leaves layouts intact, but changing
  // the string breaks those that use it.
  types.Add<MainMenuWindowView, ui::BaseWindowView>("MainMenuWindowView");
  types.Add<MenuLogo>("MenuLogo");
  types.Add<BannerController>("BannerController");
  types.Add<BannerScroller, engine::ScrollView>("BannerScroller");
  types.Add<StartButton>("StartButton");
  types.Add<TabBarResolver>("TabBarResolver");
  types.Add<SelectLevelWindowView, ui::BaseActionSheetView>("SelectLevelWindowView");
  types.Add<HeightBelowRank>("HeightBelowRank");
  types.Add<OptionsWindowView, ui::BaseWindowView>("OptionsWindowView");
  types.Add<OptionsContent>("OptionsContent");
  types.Add<SettingsWindowView, ui::BaseWindowView>("SettingsWindowView");
  types.Add<SettingsContent>("SettingsContent");
  types.Add<SettingsViewItem>("SettingsViewItem");
  types.Add<PopoverView>("PopoverView");
  types.Add<AboutWindowView, ui::BaseWindowView>("AboutWindowView");
  types.Add<AboutContent>("AboutContent");
  // Adds further types to the same registry, so callers need only this one function.
  RegisterWinTypes(types);
}

}  // namespace menu
