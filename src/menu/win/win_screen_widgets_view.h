// Shows the widgets one after another. Then it plays the widgets' own animations. If a widget requests it,
// the list first scrolls to it.
#pragma once

#include <deque>

#include "game/flow/hooks/win_widgets.h"
#include "menu/win/more_below_button.h"
#include "menu/win/win_screen_scroll_view.h"

namespace menu {

class WinScreenWidgetsView {
 public:
  static constexpr float WidgetAnimationDuration = 0.3f;

  // Both objects must live longer than this one.
  explicit WinScreenWidgetsView(WinScreenScrollView& scroll, const MoreBelowButton* lowerEdge = nullptr)
      : _scroll(scroll), _moreBelow(lowerEdge) {}

  // The win screen owns this object and runs the coroutine, which ends when the screen is destroyed.
  engine::Routine ShowWidgetsAnimationCor(game::WinScreenWidgets wrappers, ui::Action onComplete,
                                          bool levelPreviewEnabled);
  // Plays the widgets' own animations again when the player returns.
  void PlayWidgetAnimationIfNeeded(const game::WinScreenWidgets& wrappers);
  void TryShowNextAnimation(ui::Action onQueueEmpty);
  bool HasWidgetsWithFocus() const;
  void ScrollToWidget(game::WinScreenWidgetWrapper& wrapper, float seconds, ui::Action onComplete);

 private:
  void ShowWidget(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper);

  WinScreenScrollView& _scroll;
  const MoreBelowButton* _moreBelow;
  std::deque<std::shared_ptr<game::WinScreenWidgetWrapper>> _animated;
};

}  // namespace menu
