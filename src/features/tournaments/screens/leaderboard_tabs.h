// The leaderboards of a tournament, one per page, and the tab buttons above them.
#pragma once

#include <functional>
#include <vector>

#include "engine/controls/snap_pager.h"
#include "features/tournaments/screens/leaderboard_view.h"
#include "features/tournaments/screens/leaderboards_layout.h"
#include "features/tournaments/tournaments_controller.h"

namespace tournaments {

class LeaderboardTabs {
 public:
  explicit LeaderboardTabs(engine::Component& window) : _window(window) {}
  void Describe(engine::Fields& fields);  // Fields: pager, page (template), layout

  // Creates the pages and opens the first one. `onButton` is called when the player taps a tab button.
  void Show(TournamentsController& controller, SharedTournament tournament, bool isScoreChangeAnimated,
            std::function<void(int)> onButton);
  void Close();
  bool IsOpen() const { return _tournament != nullptr; }

  // Turns to a page. Returns false if it is already open, or if there is no such page.
  bool TryOpen(int index);
  base::Signal<> PageTurned;  // also raised after a swipe

  void Refresh();  // shows the tournament's current data on the open page
  void ScrollToPlayerAndPause() { _pages[_openPage]->ScrollToPlayerAndPause(); }
  bool IsAnimating() const;  // whether a row is moving
  void UpdateBadges();
  void UpdateTheme();
  void UpdateLayout() { _layout->ConfigureView(_pages.size() > 1); }

 private:
  void CreateButtons(std::function<void(int)> onButton);
  void CreatePages();
  void FillFirstPages(int count);  // fills the first `count` pages, except those already filled
  void OpenPage(int index);
  void OnPageChangeStarted(int index);
  void OnPageSeen();

  engine::Component& _window;
  base::Ref<engine::SnapPager> _pager;
  engine::Template _pageTemplate;
  base::Ref<LeaderboardsLayoutConfigurator> _layout;

  base::Ref<TournamentsController> _controller;
  SharedTournament _tournament;  // null while the window is closed
  bool _isScoreChangeAnimated = false;
  std::vector<base::Ref<LeaderboardView>> _pages;
  int _filledPages = 0;
  int _openPage = 0;
  base::Scope _whileOpen;
};

}  // namespace tournaments
