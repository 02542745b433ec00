// The pages of the tutorial window. The player moves between them by swiping or with buttons.
#pragma once

#include "core/schedule/stopwatch.h"
#include "features/tutorial/pages/pagination_controller.h"
#include "features/tutorial/pages/tutorial_page.h"
#include "game/analytics/tutorial_analytics.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"

namespace tutorial {

class AbstractTutorialWindowContent : public engine::Component {
 public:
  virtual void Open(game::TutorialSource source, base::GameMode mode) = 0;
  // `onDone` is called when the player taps the done button.
  virtual void OnSubscribe(std::function<void()> onDone) = 0;
  virtual void OnUnsubscribe() = 0;
  virtual void SetPage(int pageIndex) = 0;
  virtual void OnDone() = 0;
  virtual void OnBack() = 0;
  virtual bool OnEscape() = 0;  // returns whether it has handled the back key
  virtual void StopAllAnimation() = 0;
  virtual void OnOrientationChanged() = 0;
  virtual int GetPagesCount() const = 0;
};

class DefaultTutorialWindowContentNew final : public AbstractTutorialWindowContent {
 public:
  // Fields: scroll, dots (optional), done, next, previous, page
  void Describe(engine::Fields& fields) override;

  void Open(game::TutorialSource source, base::GameMode mode) override;
  void OnSubscribe(std::function<void()> onDone) override;
  void OnUnsubscribe() override;
  void SetPage(int pageIndex) override;
  void OnDone() override { OnClose(false); }
  void OnBack() override { OnClose(true); }
  bool OnEscape() override { return TurnPage(-1); }
  void StopAllAnimation() override;
  void OnOrientationChanged() override {
    CallOnPage(_currentPage, &DefaultTutorialPageNew::RestartAnimation);
  }
  int GetPagesCount() const override { return static_cast<int>(_pages.size()); }

 private:
  void OnPageChanged(int page);
  void OnPageChangeEnded(int page);
  void LeavePage();
  bool TurnPage(int pageOffset);  // returns false if there is no such page
  void SetButtonEnable(int page);
  void OnClose(bool isBack);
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

}  // namespace tutorial
