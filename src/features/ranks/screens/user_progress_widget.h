// The rank widget, which picks the view for the player's kind of rank and its place, and the three that put
// it into the menu, among the win screen's widgets, and in the place of the won board.
#pragma once

#include "base/enum_names.h"
#include "features/ranks/rules/user_progress_manager.h"
#include "features/ranks/screens/user_progress_widget_views.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/main_menu_slots.h"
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
  void Describe(engine::Fields& fields) override;  // …, view (list of: placement, type, layout)

  // Hides itself when there is no such view, or nothing to show yet.
  void Init(UserProgressManager& manager, UserProgressWidgetPlacement placement);
  void Init() override;  // as a widget of the win screen, unless it has a place already
  void UpdateView(bool withAnimation);
  void Show() override;
  void Animate();  // once

 private:
  struct ViewData {
    UserProgressWidgetPlacement Placement = UserProgressWidgetPlacement::None;
    int Type = 0;  // UserProgressType
    engine::Template Layout;
    void Describe(engine::Fields& fields);
  };

  std::vector<ViewData> _views;
  base::Ref<UserProgressWidgetBaseView> _view;
  const UserProgressManager* _manager = nullptr;
  UserProgressWidgetPlacement _placement = UserProgressWidgetPlacement::None;
  bool _isAnimated = false;
};

// Makes the widget at once, or as soon as the feature has been introduced.
class UserProgressWidgetActivator final : public engine::Component, public menu::IMenuWidget {
 public:
  bool TryActivate() override;

 private:
  bool _wasAsked = false;
  base::Subscription _onboarding;
};

class UserProgressWidgetProvider final : public game::BaseWidgetProvider {
 public:
  explicit UserProgressWidgetProvider(UserProgressType type)
      : BaseWidgetProvider({base::GameType::SudokuOfTheDay}), _type(type) {}

 private:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

  UserProgressType _type;
};

class UserProgressCelebration final : public engine::Component, public menu::IWinScreenCelebration {
 public:
  void Show() override;
  void Animate() override { _widget->Animate(); }

 private:
  base::Ref<UserProgressWidget> _widget;
};

}  // namespace ranks
