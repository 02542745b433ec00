// The card in the main menu that invites to today's puzzle, or says that it is solved.
#pragma once

#include "base/terms/global_signals.h"
#include "core/scene/tasks.h"
#include "engine/scene/layout.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/screens/connection_view.h"
#include "menu/main_menu_slots.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayMainScreenWidget final : public engine::Component {
 public:
  using State = base::SudokuOfTheDayWidgetState;

  void Describe(engine::Fields& fields) override;  // play, passed, connection, button (list)
  void OnDestroy() override;

  // From now on it follows the clock and the connection, also while the menu is covered.
  void Activate();
  State GetWidgetState() const;

 private:
  void UpdateView();
  engine::Routine KeepUpdated();
  void OnClick();

  base::Ref<engine::Node> _playContent;
  base::Ref<engine::Node> _passedContent;
  base::Ref<ConnectionView> _connectionView;
  std::vector<base::Ref<ui::VardButton>> _buttons;
  const SudokuOfTheDayModel* _model = nullptr;
  base::GlobalSignals* _signals = nullptr;
  State _prevPassedState = State::None;
  ui::Clicks _clicks;
  std::optional<core::Tasks> _tasks;
};

// Makes the widget when the player first has the puzzle of the day.
class SudokuOfTheDayMainScreenWidgetActivator final : public engine::Component, public menu::IMenuWidget {
 public:
  void Describe(engine::Fields& fields) override;  // widget
  bool TryActivate() override;

 private:
  engine::Template _template;
  base::Ref<SudokuOfTheDayMainScreenWidget> _widget;
};

}  // namespace puzzle_of_the_day
