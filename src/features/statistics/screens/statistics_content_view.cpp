/*
 * Lays out one statistics page and distributes its data to the panels. SetData is the centre: it
 * switches parts on or off, adjusts the height to what is now visible, and then fills the panels
 * and cards. The view keeps hardly any data itself, so it can be given another page's data at any
 * time.
 */
#include "features/statistics/screens/statistics_content_view.h"

#include <algorithm>

namespace statistics {

void StatisticsContentView::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields("rows", _rows);
  fields("nothingYet", _nothingYet);
  fields("trophy", _trophy);
  fields("results", _results);
  fields("winRate", _winRate);
  fields("usersBeaten", _usersBeaten);
  fields("puzzlesOfTheDay", _puzzlesOfTheDay);
  fields("score", _score);
  fields("bestScores", _bestScores);
  fields("calendar", _calendar);
  fields("reset", _resetButton);
  fields("resetText", _resetText);
  fields("resetColour", _resetColour);
  fields("resetOffColour", _resetOffColour);
}

// On wide screens, centres the panels in a column. The player can also swipe in the margins, because they are
// padding.
void StatisticsContentView::OnRectChanged() {
  constexpr float MaxPanelWidth = 592;
  constexpr float MinMargin = 16;
  engine::LinearLayoutSettings settings = _rows->Settings();
  // A width of 1000 leaves 408 beside the column, so each margin is 204. A width of 600 would
  // leave only 4 on each side, so the minimum of 16 applies.
  settings.padding.left = settings.padding.right = std::max(MinMargin, (node().Size().x - MaxPanelWidth) / 2);
  _rows->SetSettings(settings);
  ResizeRows();
}

// Until the first win, the landscape fills the page. Only the reset button is below the visible part, because
// there is hardly anything to reset yet.
void StatisticsContentView::ResizeRows() {
  float minHeight = -1;
  // The height depends on which nodes are active, so this function has to run again whenever the
  // landscape or the reset button is switched on or off.
  if (_nothingYet->IsSelfActive()) {
    const engine::Node& reset = _resetButton->node();
    const engine::LinearLayoutSettings& settings = _rows->Settings();
    minHeight = node().Size().y;
    if (reset.IsSelfActive()) minHeight += reset.Size().y + settings.padding.bottom - settings.spacing;
  }
  _rows->node().Get<engine::LayoutElement>()->SetMinimum({-1, minHeight});
}

void StatisticsContentView::SetData(const StatisticsContentCellData& data) {
  _nothingYet->SetActive(data.HasNeverWon);
  _trophy->SetActive(!data.HasNeverWon);
  _results->SetActive(!data.HasNeverWon);
  // The view may be reused, so a missing win rate must empty the chart explicitly. Otherwise the
  // previous page's share would remain.
  _winRate->SetFillAmount(data.Current ? data.Current->WinRate.value_or(0) : 0);
  _puzzlesOfTheDay->SetActive(data.IsSOTDAvailable);
  _score->SetActive(!data.AreBestScoresAvailable);
  _bestScores->SetActive(data.AreBestScoresAvailable);
  _calendar->SetActive(data.IsDc);
  _resetButton->node().SetActive(!data.IsDc);
  // Comes after the SetActive calls above, because ResizeRows reads the states that they set.
  ResizeRows();
  _canReset = data.CanReset;
  ShowResetState();
  // Without `Current` there is no percentage either, so the panel is hidden and the Undefined
  // difficulty is never turned into a picture.
  _usersBeaten->SetValue(data.Current ? data.Current->LevelDifficulty : base::LevelDifficulty::Undefined,
                         data.UsersBeaten);
  // The name of a panel's node selects its value, so renaming a node in the layout changes what it
  // shows.
  for (auto* panel : node().GetAllInChildren<InfoPanelViewController>())
    panel->SetValue(GetPanelValue(panel->node().Name(), data.Current, data.Previous));
  // Needs the loop above to be finished, because a section checks whether its panels have just
  // been given missing values.
  for (auto* section : node().GetAllInChildren<StatisticsSection>()) section->HideMissingPanels();
}

void StatisticsContentView::ShowResetState() {
  if (!_resetButton || !_resetText) return;  // the layout is still being loaded
  // Uses the stored `_canReset`, so the state can be applied again without new data.
  _resetButton->SetInteractable(_canReset);
  _resetText->SetColour(_canReset ? _resetColour : _resetOffColour);
}

void StatisticsContentView::SetVerticalScroll(float position) {
  // Ends a movement that is still running, which could otherwise carry the page away from the new
  // position. A position of 1 is the top.
  _scroll->Stop();
  _scroll->SetNormalisedPosition({0, position});
}

}  // namespace statistics
