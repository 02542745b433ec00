// Shows the difficulty, score and time of the level that was just won, a message such as "new best time" (the
// trend), and a button that opens the statistics.
#pragma once

#include "engine/canvas/groups.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/settings_driven_widget.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace menu {

class StatisticsWidget final : public SettingsDrivenWidget {
 public:
  // Fields, in addition to those of the base class:
  //   more: the button that opens the statistics
  //   main: receives the height of the visible rows
  //   header, trends: rows that can be hidden
  //   trend: the label for the message
  //   difficulty, score, time: labels. The parent of each label is its row, which can be hidden
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  bool Configure(const game::WinScreenSettings& winSettings, ui::Action openStatistics) override;
  void Subscribe() override { _isInteractable = true; }
  void Unsubscribe() override { _isInteractable = false; }
  void OnClickAllStatistics() const;

 private:
  void ShowTrend(const game::WinScreenSettings& winSettings);
  void ShowResult(const game::WinScreenSettings& winSettings);

  base::Ref<engine::Text> _trendText;
  base::Ref<ui::LocalizedText> _difficultyText;
  base::Ref<engine::Text> _scoreText;
  base::Ref<engine::Text> _timeText;
  base::Ref<ui::VardButton> _buttonMore;
  base::Ref<engine::LayoutElement> _mainLayout;
  base::Ref<engine::Node> _header;
  base::Ref<engine::Node> _trends;
  bool _isInteractable = false;
  ui::Action _openStatistics;
};

// Adds the widget with the score and time, except after a puzzle of the day.
class StatsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  StatsWidgetProvider() : BaseWidgetProvider({base::GameType::SudokuOfTheDay}) {}

 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

}  // namespace menu
