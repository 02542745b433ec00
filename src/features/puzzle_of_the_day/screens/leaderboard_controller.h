// The leaderboard window: today's leaderboards for the world and for the player's country. They are only
// shown if the device is online.
#pragma once

#include "core/services/project_context.h"
#include "features/puzzle_of_the_day/screens/leaderboard_view.h"
#include "features/puzzle_of_the_day/screens/tutorial.h"
#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"
#include "ui/windows/window_controller.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayLeaderboardConfig {
  std::string Placement;  // the screen from which the leaderboard was opened
};

// The window manager's calls arrive through the overrides, and the private methods below them do
// the work. An instance can be shown repeatedly: OnShow() resets the tab and checks the connection
// again, and OnHide() undoes what OnShow() started.
class SudokuOfTheDayLeaderboardController final
    : public ui::AbstractWindowController<SudokuOfTheDayLeaderboardView>,
      public ui::IOpen<SudokuOfTheDayLeaderboardConfig> {
 public:
  std::string ScreenId() const override { return "Sudoku_of_the_day"; }
  void Open(SudokuOfTheDayLeaderboardConfig config) override;
  bool OnBackKey() override;

 private:
  void OnInit() override;
  void OnShow(bool playAnimation, ui::Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnHide(bool playAnimation, ui::Action onComplete) override;
  void OnLanguageChanged(const std::string& languageCode) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  void CreateTabs();
  void ShowSpinner();
  void Connect();
  // Stores `hasInternet` for later redraws and ends the spinner. To show the spinner, call
  // ShowSpinner(), which does both steps in the right order.
  void UpdateUi(bool hasInternet);
  void OnSegmentClick(int index);
  void OnBackButton();
  void OnInfoButton();

  // These references are looked up when the controller is constructed, so the services must exist
  // by then and outlive it.
  struct {
    SudokuOfTheDayController& Controller = core::ProjectContext::Get<SudokuOfTheDayController>();
    SudokuOfTheDayConnectionController& Connection =
        core::ProjectContext::Get<SudokuOfTheDayConnectionController>();
    SudokuOfTheDayTimeManager& Time = core::ProjectContext::Get<SudokuOfTheDayTimeManager>();
    SudokuOfTheDayTutorialController& Tutorial =
        core::ProjectContext::Get<SudokuOfTheDayTutorialController>();
    SudokuOfTheDayAnalytics& Analytics = core::ProjectContext::Get<SudokuOfTheDayAnalytics>();
    const ui::LocalizationController& Localization = core::ProjectContext::Get<ui::LocalizationController>();
  } _services;
  bool _hasInternet = false;  // false while the connection is being checked
  // The id of the latest attempt, needed to remove its callback before a new attempt and when the
  // window is hidden.
  SudokuOfTheDayConnectionController::CallbackId _connectionCallback = 0;
  // The pending redraw after a rotation. OnHide() cancels it.
  engine::Tween _updateAfterRotation;
  // Guards the connection callback, which captures `this`, against running after the controller is
  // gone.
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
