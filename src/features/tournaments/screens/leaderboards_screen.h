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
  bool OnBackKey() override { return _state == State::ShowsFinalPlace || TournamentsScreen::OnBackKey(); }

  // Disables the buttons, scrolls to the player's final place, and then opens the finish popup.
  void ProceedTournamentFinished();

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void HideLogic(ui::Action onComplete) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  virtual bool IsModal() const { return false; }

 private:
  enum class State {
    Normal,
    HasFailedUpdate,   // shows an alert as soon as this window is on top
    ClosesAfterAlert,  // closes once the player has closed the alert
    ShowsFinalPlace,   // ignores input, and then opens the finish popup
  };

  bool IsSettingsValid() const override { return _settings.Tournament && Tournament().HasLeaderboards(); }
  PopupType AnalyticsScreen() const override { return _analyticsScreen; }
  bool ShouldOpenTutorial() const override { return !IsModal() && _state == State::Normal; }
  void ShowContent() override;
  void OnTournamentUpdated() override;
  void OnThemeChanged() override { _tabs.UpdateTheme(); }

  void OnTabButton(int index);
  void OnRefreshFailed();
  void ContinueAfterFailure();
  engine::Routine RefreshWhenIdle();
  engine::Routine ShowFinalPlaceAndResult();
  void StartUpdateRoutine(engine::Routine routine);

  base::Ref<ui::Countdown> _timer;
  LeaderboardTabs _tabs{*this};
  PopupType _analyticsScreen = PopupType::tr_screen;
  State _state = State::Normal;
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
