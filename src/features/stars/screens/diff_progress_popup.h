// The popup at the start of an ordinary level, which explains how to earn three stars. The level's timer
// starts when it closes.
#pragma once

#include "base/terms/window_ids.h"
#include "game/flow/hooks/window_records.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"
#include "ui/windows/windows_manager.h"

namespace stars {

class DiffProgressPopupView : public ui::BaseWindowView {
 public:
  // Fields, in addition to those of the base class:
  //   start, startText, time
  //   description: shows the win rate
  //   rate: a node that is hidden if the win rate is unknown
  void Describe(engine::Fields& fields) override;
  void Open(int timeLimit, float winRate, int streak);
  void OnStartClick(ui::Action onStart) { OnClick(_startButton, std::move(onStart)); }

 protected:
  virtual void OnOpen(int timeLimit) = 0;

  base::Ref<ui::LocalizedText> _timeConditionText;

 private:
  base::Ref<ui::VardButton> _startButton;
  base::Ref<ui::LocalizedText> _buttonText;
  base::Ref<engine::Node> _winRateInfo;
  base::Ref<ui::LocalizedText> _description;
};

// The version of the popup that mentions both conditions: staying within the time limit and making no
// mistakes.
class DiffProgressPopupView_v1 final : public DiffProgressPopupView {
 public:
  // Fields: mistakes, darkShadow (a list); plus those of the base class
  void Describe(engine::Fields& fields) override;

 private:
  void OnOpen(int timeLimit) override;

  base::Ref<ui::LocalizedText> _mistakesConditionText;
  std::vector<base::Ref<engine::Node>> _additionalShadows;
};

// The version of the popup that mentions the time limit, but not the mistakes.
class DiffProgressPopupView_v2 final : public DiffProgressPopupView {
  void OnOpen(int timeLimit) override { _timeConditionText->SetKey("goal_popup_alt_condition2", timeLimit); }
};

template <class Version>
class DiffProgressPopupController final : public ui::AbstractWindowController<Version>,
                                          public ui::IOpen<game::DiffProgressPopupConfig> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::DiffProgressPopup); }
  void Open(game::DiffProgressPopupConfig config) override {
    _config = std::move(config);
    this->View().Open(_config.TimeLimit, _config.WinRate, _config.Streak);
  }
  bool OnBackKey() override { return true; }

 private:
  static constexpr std::string_view AnalyticsId = "start_target";

  void OnSubscribe() override {
    this->View().OnStartClick([this] { Start(); });
    platform::ScreensAnalytics::SendScreen(AnalyticsId, base::WindowsId::GameWindow);
  }
  void Start() {
    platform::ScreensAnalytics::SendScreenAction(AnalyticsId, "start");
    ui::Run(_config.OnClose);
    this->Manager().Back();
  }

  game::DiffProgressPopupConfig _config;
};

}  // namespace stars
