// Shows the player's rank or experience points in the main menu and on the win screen.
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
  // Fields: view (a list whose entries have a placement, a type and a layout); plus those of the base class
  void Describe(engine::Fields& fields) override;

  // Hides the widget if there is nothing to show.
  void Init(UserProgressManager& manager, UserProgressWidgetPlacement placement);
  void Init() override;  // uses the placement WinScreenWidget unless the widget already has one
  void UpdateView(bool withAnimation);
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

// Adds the rank widget to the main menu as soon as ranks have been introduced to the player.
class UserProgressWidgetActivator final : public engine::Component, public menu::IMenuWidget {
 public:
  bool TryActivate() override;

 private:
  bool _isActivated = false;
  base::Subscription _onboardingSubscription;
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
