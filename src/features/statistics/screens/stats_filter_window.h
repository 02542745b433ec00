// The choice of the period that the pages cover: a sheet on phones, a card below its button on tablets.
#pragma once

#include <optional>

#include "base/terms/game_modes.h"
#include "ui/controls/vard_button.h"
#include "ui/views/action_sheet_view.h"
#include "ui/windows/window_controller.h"

namespace statistics {

struct StatsFilterWindowSettings {
  base::StatisticsPeriod Period = base::StatisticsPeriod::AllTime;          // shown now
  std::function<void(std::optional<base::StatisticsPeriod>)> ClosedAction;  // none: cancelled
  bool ShowTitle = true;
  base::Ref<engine::Node> ButtonRt;  // on tablets
};

class StatsFilterWindowView final : public ui::BaseActionSheetView {
 public:
  // …, title, period (a row with a `check` for each, in the order of their numbers), cancel (list)
  void Describe(engine::Fields& fields) override;
  void SetActivePeriod(base::StatisticsPeriod period);
  void SetTitleView(bool isShown) { _title->SetActive(isShown); }
  void Subscribe(const std::function<void(std::optional<base::StatisticsPeriod>)>& onAnswer);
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
  bool OnBackKey() override { return CloseWithResult(std::nullopt), true; }

 private:
  void OnSubscribe() override;
  void CloseWithResult(std::optional<base::StatisticsPeriod> period);

  StatsFilterWindowSettings _settings;
};

}  // namespace statistics
