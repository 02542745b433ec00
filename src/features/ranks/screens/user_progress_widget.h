// Shows the player's rank or experience points in the main menu and on the win screen.
#pragma once

#include "base/enum_names.h"
#include "features/ranks/rules/user_progress_manager.h"
#include "features/ranks/screens/user_progress_widget_views.h"
#include "menu/win/settings_driven_widget.h"

namespace ranks {

enum class UserProgressWidgetPlacement {
  None = 0,
  MainScreen = 1,
  WinScreenWidget = 2,
  WinScreenContent = 3
};
constexpr auto NamesOf(UserProgressWidgetPlacement) {
  using enum UserProgressWidgetPlacement;
  return base::EnumNames<UserProgressWidgetPlacement>({{None, "none"},
                                                       {MainScreen, "menu"},
                                                       {WinScreenWidget, "winWidget"},
                                                       {WinScreenContent, "winContent"}});
}

class UserProgressWidget final : public menu::SettingsDrivenWidget {
 public:
  static engine::Template Layout() { return engine::Template("layouts/ranks/widget"); }
  // Fields: view (a list whose entries have a placement, a type and a layout); plus those of the base class
  void Describe(engine::Fields& fields) override;

  // Creates a widget that fills `parent`.
  static UserProgressWidget& Create(engine::Node& parent, UserProgressManager& manager,
                                    UserProgressWidgetPlacement placement);
  // Hides the widget if there is nothing to show.
  void Init(UserProgressManager& manager, UserProgressWidgetPlacement placement);
  void Init() override;                 // for widgets that the win screen has created
  void UpdateView(bool withAnimation);  // widgets on the win screen are always animated
  void Show() override;
  void Animate();  // only the first call has an effect

 private:
  struct ViewData {
    UserProgressWidgetPlacement Placement = UserProgressWidgetPlacement::None;
    int Type = 0;  // a UserProgressType
    engine::Template Layout;
    void Describe(engine::Fields& fields);
  };

  const engine::Template* FindLayout() const;

  std::vector<ViewData> _views;
  base::Ref<UserProgressWidgetBaseView> _view;
  const UserProgressManager* _manager = nullptr;
  UserProgressWidgetPlacement _placement = UserProgressWidgetPlacement::None;
  bool _isAnimated = false;
};

}  // namespace ranks
