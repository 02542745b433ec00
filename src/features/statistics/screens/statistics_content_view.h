// The view of a statistics page. Views are reused for other pages, so SetData must set everything.
#pragma once

#include "engine/canvas/groups.h"
#include "engine/controls/scroll_view.h"
#include "features/statistics/rules/statistics_pages.h"
#include "features/statistics/screens/info_panels.h"
#include "ui/controls/vard_button.h"

namespace statistics {

class StatisticsContentView final : public engine::Component {
 public:
  // Fields:
  //   scroll, rows, usersBeaten, reset, resetText
  //   nothingYet: the landscape with the first values, which is visible until the player has won a puzzle
  //   trophy: the picture at the top of the page after the first win
  //   winRate: the part of the ring that is filled up to the win rate
  //   resetColour, resetOffColour: colours of an enabled and a disabled reset button
  //   results: the cards below `trophy`
  //   score, bestScores, calendar, puzzlesOfTheDay: parts of `results` that only some pages have
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { ShowResetState(); }
  void OnRectChanged() override;

  void SetData(const StatisticsContentCellData& data);
  void SetVerticalScroll(float position);  // 1 is the top
  ui::VardButton& ResetButton() const { return *_resetButton; }

 private:
  void ResizeRows();
  void ShowResetState();

  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Column> _rows;
  base::Ref<engine::Node> _nothingYet;
  base::Ref<engine::Node> _trophy;
  base::Ref<engine::Node> _results;
  base::Ref<engine::Image> _winRate;
  base::Ref<UsersBeatenPanelController> _usersBeaten;
  base::Ref<engine::Node> _puzzlesOfTheDay;
  base::Ref<engine::Node> _score;
  base::Ref<engine::Node> _bestScores;
  base::Ref<engine::Node> _calendar;
  base::Ref<ui::VardButton> _resetButton;
  base::Ref<ui::LocalizedText> _resetText;
  base::Colour _resetColour;
  base::Colour _resetOffColour;
  bool _canReset = false;
};

}  // namespace statistics
