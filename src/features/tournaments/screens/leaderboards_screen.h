// The window with the tournament's leaderboards, one per page. There is a full-screen version and one that is
// opened from the win screen.
#pragma once

#include "features/tournaments/screens/leaderboard_tabs.h"
#include "features/tournaments/screens/tournaments_screen.h"
#include "ui/texts/countdown_text.h"

namespace tournaments {

class LeaderboardsScreen : public TournamentsScreen {
 public:
  static constexpr std::string_view Id = "tournaments_leaderboards";

  // Fields: timer; plus those of LeaderboardTabs and TournamentsScreen
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return std::string(Id); }
  bool OnBackKey() override { return IsShowingFinalPlace() || TournamentsScreen::OnBackKey(); }

  // Disables the buttons, scrolls to the player's final place, and then opens the finish popup.
  void ProceedTournamentFinished();

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void HideLogic(ui::Action onComplete) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  virtual bool IsModal() const { return false; }

 private:
  // What the window still has to do because a request has failed, or because the tournament has ended.
  enum class ActionAfterRequest {
    None,
    Close,            // when the player has closed the alert about the failed request
    ShowFailPopUp,    // when the window is on top
    ShowFinishPopUp,  // when the player's final place is visible; the window ignores input until then
  };

  bool IsSettingsValid() const override { return _settings.Tournament && Tournament().HasLeaderboards(); }
  PopupType AnalyticsScreen() const override { return _analyticsScreen; }
  bool ShouldOpenTutorial() const override { return !IsModal() && _action == ActionAfterRequest::None; }
  void ShowContent() override;
  void OnTournamentUpdated() override;
  void OnThemeChanged() override { _tabs.UpdateTheme(); }

  bool IsShowingFinalPlace() const { return _action == ActionAfterRequest::ShowFinishPopUp; }
  void OnTabButton(int index);
  void OnRefreshFailed();
  void ContinueAfterFailure();
  engine::Routine RefreshWhenIdle();
  engine::Routine ShowFinalPlaceAndResult();
  void StartUpdateRoutine(engine::Routine routine);

  base::Ref<ui::Countdown> _timer;
  LeaderboardTabs _tabs{*this};
  PopupType _analyticsScreen = PopupType::tr_screen;
  ActionAfterRequest _action = ActionAfterRequest::None;
  engine::RoutineHandle _updateRoutine;
};

class TournamentsLeaderboardsScreenController final : public LeaderboardsScreen {};

// The leaderboards window that the win screen opens. The player's score counts up before the player's row
// moves to its new place.
class TournamentsLeaderboardsModalScreenController final : public LeaderboardsScreen {
 public:
  // Fields: background (optional; tapping it closes the window); plus those of LeaderboardsScreen
  void Describe(engine::Fields& fields) override;

 private:
  bool IsModal() const override { return true; }
  void OnSubscribe() override;
  void OnBackButtonLogic() override;

  base::Ref<ui::VardButton> _background;
};

}  // namespace tournaments
