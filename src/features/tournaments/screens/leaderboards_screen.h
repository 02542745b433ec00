// The window with the tournament's leaderboards, one per page. There is a full-screen version and one that is
// opened from the win screen.
#pragma once

#include <vector>

#include "engine/controls/snap_pager.h"
#include "features/tournaments/screens/leaderboard_view.h"
#include "features/tournaments/screens/leaderboards_layout.h"
#include "features/tournaments/screens/tournaments_screen.h"
#include "ui/texts/countdown_text.h"

namespace tournaments {

class LeaderboardsScreen : public TournamentsScreen {
 public:
  static constexpr std::string_view Id = "tournaments_leaderboards";

  // Fields: timer, pager, page (template), layout; plus those of TournamentsScreen
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return std::string(Id); }
  bool OnBackKey() override { return _isShowingFinalPlace || TournamentsScreen::OnBackKey(); }

  // Disables the buttons, scrolls to the player's final place, and then opens the finish popup.
  void ProceedTournamentFinished();

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void HideLogic(ui::Action onComplete) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  virtual bool IsModal() const { return false; }

 private:
  // What to do next after a failed update.
  enum class ActionAfterFailure { None, Close, ShowFailPopUp };

  bool IsSettingsValid() const override { return _settings.Tournament && Tournament().HasLeaderboards(); }
  PopupType AnalyticsScreen() const override { return _analyticsScreen; }
  bool ShouldOpenTutorial() const override {
    return !IsModal() && !_isShowingFinalPlace && _actionAfterFailure == ActionAfterFailure::None;
  }
  void ShowContent() override;
  void OnTournamentUpdated() override;
  void OnThemeChanged() override;

  void ConfigureTabs();
  void ConfigurePages();
  void CreatePages();
  void FillFirstPages(int count);  // fills the first `count` pages, except those already filled
  void OnTabButton(int index);
  bool TryOpenTab(int index, bool isPagerAlreadyThere);
  void OpenTab(int index);
  bool IsWindowOpen() const { return _openTab != NoTab; }
  void OnTabOpened();
  void UpdateBadges();
  void OnRefreshFailed();
  void ContinueAfterFailure();
  bool IsAnimating() const;
  engine::Routine RefreshWhenIdle();
  engine::Routine ShowFinalPlaceAndResult();
  void StartUpdateRoutine(engine::Routine routine);

  base::Ref<ui::Countdown> _timer;
  base::Ref<engine::SnapPager> _pager;
  engine::Template _pageTemplate;
  base::Ref<LeaderboardsLayoutConfigurator> _layout;

  std::vector<base::Ref<LeaderboardView>> _pages;
  int _filledPages = 0;
  static constexpr int NoTab = -1;
  int _openTab = NoTab;  // NoTab while the window is closed
  PopupType _analyticsScreen = PopupType::tr_screen;
  ActionAfterFailure _actionAfterFailure = ActionAfterFailure::None;
  bool _isShowingFinalPlace = false;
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
