#include "features/statistics/screens/stats_filter_window.h"

#include "base/terms/window_ids.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/windows/windows_manager.h"

namespace statistics {

void StatsFilterWindowView::Describe(engine::Fields& fields) {
  BaseActionSheetView::Describe(fields);
  fields("title", _title);
  fields("period", _periods);
  fields("cancel", _cancelButtons);
}

void StatsFilterWindowView::SetActivePeriod(base::StatisticsPeriod period) {
  for (int index = 0; const auto& row : _periods)
    row->node().FindDeep("check")->SetActive(index++ == static_cast<int>(period));
  ui::RoundCardCorners(*_periods.at(0)->node().Parent());
}

void StatsFilterWindowView::Subscribe(
    const std::function<void(std::optional<base::StatisticsPeriod>)>& onPeriodChosen) {
  for (int index = 0; const auto& row : _periods)
    OnClick(row, [onPeriodChosen, period = static_cast<base::StatisticsPeriod>(index++)] {
      onPeriodChosen(period);
    });
  for (const auto& button : _cancelButtons)
    OnClick(button, [onPeriodChosen] { onPeriodChosen(std::nullopt); });
}

std::string StatsFilterWindowController::ScreenId() const {
  return std::string(base::WindowsId::StatisticsFilter);
}

void StatsFilterWindowController::Open(StatsFilterWindowSettings settings) {
  _settings = std::move(settings);
  View().SetActivePeriod(_settings.Period);
  View().SetTitleView(_settings.ShowTitle);
  View().TargetRect = _settings.ButtonRt;
}

bool StatsFilterWindowController::OnBackKey() {
  CloseWithResult(std::nullopt);
  return true;
}

void StatsFilterWindowController::OnSubscribe() {
  View().Subscribe([this](std::optional<base::StatisticsPeriod> period) { CloseWithResult(period); });
}

void StatsFilterWindowController::CloseWithResult(std::optional<base::StatisticsPeriod> period) {
  Manager().Back();
  if (_settings.ClosedAction) _settings.ClosedAction(period);
}

}  // namespace statistics
