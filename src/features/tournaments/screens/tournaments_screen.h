// The base class of the calibration window and the leaderboards. It handles their buttons, and closes the
// window when the tournament is removed.
#pragma once

#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/ui_settings.h"
#include "features/tournaments/tournaments_controller.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/window_view_controller.h"

namespace tournaments {

class TournamentsScreen : public ui::AbstractWindowViewController, public ui::IOpen<TournamentUISettings> {
 public:
  static ui::WindowTransition DefaultTransition();  // the default transition when the window opens

  // Fields: back, info, play (optional); plus those of the base class
  void Describe(engine::Fields& fields) override;
  void Open(TournamentUISettings settings) override { _settings = std::move(settings); }
  bool OnBackKey() override;

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }
  void ShowLogic(ui::Action onComplete) override;
  void HideLogic(ui::Action onComplete) override;

  // If IsSettingsValid returns false, the window is shown without content and reports nothing to analytics.
  virtual bool IsSettingsValid() const { return _settings.Tournament != nullptr; }
  virtual PopupType AnalyticsScreen() const = 0;
  virtual void ShowContent() = 0;
  virtual void OnTournamentUpdated() { ShowContent(); }
  virtual void OnThemeChanged() { ShowContent(); }
  virtual void OnBackButtonLogic();
  virtual bool ShouldOpenTutorial() const { return true; }

  void ReportScreenAction(CloseAction action) const;
  void OnClick(const base::Ref<ui::VardButton>& button, ui::Action action);
  TournamentEvent& Tournament() const { return *_settings.Tournament; }

  base::Ref<TournamentsController> _controller;  // null if the window closes while the module is destroyed
  TournamentUISettings _settings;
  ui::Clicks _clicks;
  base::Scope _whileShown;

 private:
  void OnTournamentRemoved();

  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _infoButton;
  base::Ref<ui::VardButton> _playButton;
};

}  // namespace tournaments
