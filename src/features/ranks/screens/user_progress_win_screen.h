// Shows the rank widget on the win screen, either in the list of widgets or instead of the board.
#pragma once

#include "features/ranks/screens/user_progress_widget.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/win_features.h"

namespace ranks {

// Adds the rank to the widgets on the win screen.
class UserProgressWidgetProvider final : public game::BaseWidgetProvider {
 public:
  explicit UserProgressWidgetProvider(UserProgressType type)
      : BaseWidgetProvider({base::GameType::SudokuOfTheDay}), _type(type) {}

 private:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

  UserProgressType _type;
};

// Replaces the board with the rank.
class UserProgressCelebration final : public engine::Component, public menu::IWinScreenCelebration {
 public:
  void Show() override;
  void Animate() override { _widget->Animate(); }

 private:
  base::Ref<UserProgressWidget> _widget;
};

}  // namespace ranks
