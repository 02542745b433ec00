// Lets the player choose the period for the statistics.
#pragma once

#include <optional>

#include "base/terms/game_modes.h"
#include "ui/controls/vard_button.h"
#include "ui/popups/action_sheet_view.h"
#include "ui/windows/window_controller.h"

namespace statistics {

struct StatsFilterWindowSettings {
  base::StatisticsPeriod Period = base::StatisticsPeriod::AllTime;  // the selected period
  // Called with the chosen period, or with std::nullopt if the player cancels.
  std::function<void(std::optional<base::StatisticsPeriod>)> ClosedAction;
  bool ShowTitle = true;
  base::Ref<engine::Node> ButtonRt;  // the filter button; only on tablets
};

class StatsFilterWindowView final : public ui::BaseActionSheetView {
 public:
  // Fields, in addition to those of the base class:
  //   title
  //   period: a list of rows in the order of StatisticsPeriod, each with a node `check`
  //   cancel: a list of buttons
  void Describe(engine::Fields& fields) override;
  void SetActivePeriod(base::StatisticsPeriod period);
  void SetTitleView(bool isShown) { _title->SetActive(isShown); }
  void Subscribe(const std::function<void(std::optional<base::StatisticsPeriod>)>& onPeriodChosen);
  using ui::BaseActionSheetView::Subscribe;

 private:
  base::Ref<engine::Node> _title;
  std::vector<base::Ref<ui::VardButton>> _periods;
  std::vector<base::Ref<ui::VardButton>> _cancelButtons;
};

class StatsFilterWindowController final : public ui::AbstractWindowController<StatsFilterWindowView>,
                                          public ui::IOpen<StatsFilterWindowSettings> {
 public:
  std::string ScreenId() const override;
  void Open(StatsFilterWindowSettings settings) override;
  bool OnBackKey() override;

 private:
  void OnSubscribe() override;
  void CloseWithResult(std::optional<base::StatisticsPeriod> period);

  StatsFilterWindowSettings _settings;
};

}  // namespace statistics
