// Popups with several pages: the tutorial, and the popup for several trophies.
#pragma once

#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/ui_settings.h"
#include "features/tournaments/tournaments_controller.h"

namespace tournaments {

// The base class of both popups. Reports to analytics when the popup opens, when the player turns a page, and
// when the popup closes, but only if IsSettingsValid returns true.
class TournamentsSlidedPopUpVcBase : public ui::SlidedPopUpVc<TournamentWithStepsSettings> {
 protected:
  bool IsSettingsValid() const override { return SlidedPopUpVc::IsSettingsValid() && Settings().Tournament; }
  virtual PopupType AnalyticsScreen() const = 0;
  virtual void ReportOpened() const = 0;
  virtual void ReportClosed() const = 0;

  const std::string& TournamentName() const { return Settings().Tournament->Name(); }
  const base::Ref<TournamentsController> _controller = TournamentsController::Instance();

 private:
  void OnOpen() final;
  void SendOnBoardingStep(int stepNumber, int fromPage) final;
  void RequestButtonSound() final { _controller->RequestClickSound(); }
  void ClosePopUp() final;
  void AfterHide() final;
};

class TournamentsTutorialPopUpVc final : public TournamentsSlidedPopUpVcBase {
 public:
  std::string ScreenId() const override { return "tournaments_tutorial_popup"; }

 private:
  PopupType AnalyticsScreen() const override { return PopupType::tr_onboarding; }
  void ReportOpened() const override;
  void ReportClosed() const override;
};

class TournamentsFinishedWithAwards final : public TournamentsSlidedPopUpVcBase {
 public:
  std::string ScreenId() const override { return "tournaments_finish_awards"; }

 private:
  bool IsSettingsValid() const override;
  PopupType AnalyticsScreen() const override { return PopupType::tr_event_reward; }
  void ReportOpened() const override;
  void ReportClosed() const override;
  void ShowLogic(ui::Action onComplete) override;
};

}  // namespace tournaments
