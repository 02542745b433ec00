// The pages of the tutorial window. The player moves between them by swiping or with buttons.
#pragma once

#include "core/schedule/stopwatch.h"
#include "features/tutorial/pages/pagination_controller.h"
#include "features/tutorial/pages/tutorial_page.h"
#include "game/analytics/tutorial_analytics.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"

namespace tutorial {

class DefaultTutorialWindowContentNew final : public engine::Component {
 public:
  // Fields: scroll, dots (optional), done, next, previous, page
  void Describe(engine::Fields& fields) override;

  // Shows the first page. `source` and `mode` are only used for analytics.
  void Open(game::TutorialSource source, base::GameMode mode);
  // `onDone` is called when the player taps the done button.
  void OnSubscribe(std::function<void()> onDone);
  void OnUnsubscribe();
  void SetPage(int pageIndex);
  bool OnEscape() { return TurnPage(-1); }  // returns false if this is already the first page
  void StopAllAnimation();
  void OnOrientationChanged() { CallOnPage(_currentPage, &DefaultTutorialPageNew::RestartAnimation); }
  int GetPagesCount() const { return static_cast<int>(_pages.size()); }

  // Both functions report to analytics that the tutorial was closed: by its done button, or by going back.
  void OnDone();
  void OnBack();

 private:
  void OnPageChanged(int page);
  void OnPageChangeEnded(int page);
  void LeavePage();
  bool TurnPage(int pageOffset);  // returns false if there is no such page
  void SetButtonEnable(int page);
  void CallOnPage(int page, void (DefaultTutorialPageNew::*action)()) const;

  base::Ref<TutorialScroll> _scroll;
  base::Ref<PaginationController> _dots;
  base::Ref<ui::VardButton> _doneButton;
  base::Ref<ui::VardButton> _nextButton;
  base::Ref<ui::VardButton> _prevButton;
  std::vector<base::Ref<DefaultTutorialPageNew>> _pages;

  struct Visit {
    game::TutorialSource From = game::TutorialSource::Install;
    base::GameMode Mode = base::GameMode::Classic;
    core::Stopwatch SinceOpen;
    core::Stopwatch SinceStep;  // time since the current page appeared
  };
  Visit _visit;
  int _currentPage = -1;
  int _prevPage = -1;
  bool _isPlaySounds = false;
  ui::Clicks _subscriptions;
};
// The tutorial window uses this name, because it works with any pages. Currently, there is only one class.
using AbstractTutorialWindowContent = DefaultTutorialWindowContentNew;

}  // namespace tutorial
