// The main menu widget that starts today's puzzle, or shows that it is solved.
#pragma once

#include "base/terms/global_signals.h"
#include "core/scene/tasks.h"
#include "core/services/project_context.h"
#include "engine/scene/layout.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/screens/connection_view.h"
#include "menu/main_menu_slots.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayMainScreenWidget final : public engine::Component {
 public:
  using State = base::SudokuOfTheDayWidgetState;

  void Describe(engine::Fields& fields) override;  // Fields: play, passed, connection, button (a list)
  void OnDestroy() override;

  // Starts updating the widget every few seconds, even while another window covers the menu.
  void Activate();
  State GetWidgetState() const;

 private:
  static const SudokuOfTheDayModel& Model() { return core::ProjectContext::Get<SudokuOfTheDayModel>(); }
  static base::GlobalSignals& Signals() { return core::ProjectContext::Get<base::GlobalSignals>(); }

  void UpdateView();
  engine::Routine UpdateRegularly();
  void OnClick();

  base::Ref<engine::Node> _playContent;
  base::Ref<engine::Node> _passedContent;
  base::Ref<ConnectionView> _connectionView;
  std::vector<base::Ref<ui::VardButton>> _buttons;
  State _prevPassedState = State::None;  // the state at the last update
  ui::Clicks _clicks;
  std::optional<core::Tasks> _tasks;
};

// Creates the widget as soon as the puzzle of the day is available to the player.
class SudokuOfTheDayMainScreenWidgetActivator final : public engine::Component, public menu::IMenuWidget {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: widget
  bool TryActivate() override;

 private:
  engine::Template _template;
  base::Ref<SudokuOfTheDayMainScreenWidget> _widget;
};

}  // namespace puzzle_of_the_day
