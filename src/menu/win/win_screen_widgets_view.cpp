#include "menu/win/win_screen_widgets_view.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "engine/motion/animate.h"
#include "menu/win/reveal_widget.h"
#include "menu/win/widget_list.h"
#include "menu/win/win_features.h"
#include "ui/transitions/window_transitions.h"

namespace menu {

namespace {
constexpr float WidgetAnimationDelay = 0.1f;
constexpr float MinPauseBeforeAnimations = 1;
constexpr float FocusDuration = 1;
// How long it takes to scroll to a widget that is partly hidden. The buttons can't be used during this time.
constexpr float RevealDuration = 0.3f;
}  // namespace

engine::Routine WinScreenWidgetsView::ShowWidgetsAnimationCor(game::WinScreenWidgets wrappers,
                                                              ui::Action onComplete,
                                                              bool levelPreviewEnabled) {
  _pendingAnimations.clear();
  float extraPauseForWidgets = 0;
  for (const auto& wrapper : wrappers) {
    co_await engine::Seconds(WidgetAnimationDelay);
    extraPauseForWidgets += WidgetAnimationDelay;
    ShowWidget(wrapper);
  }
  // Wait before the widgets play their own animations. The pause is longer if there are many widgets.
  const float pauseBeforeAnimations =
      std::max(extraPauseForWidgets + WidgetAnimationDuration, MinPauseBeforeAnimations);
  if (!wrappers.empty()) co_await engine::Seconds(pauseBeforeAnimations);
  StartWidgetAnimations(wrappers, std::move(onComplete), levelPreviewEnabled);
}

void WinScreenWidgetsView::StartWidgetAnimations(const game::WinScreenWidgets& wrappers,
                                                 ui::Action onComplete, bool levelPreviewEnabled) {
  const auto* bestScores = core::ProjectContext::GetInstance<IBestScoresWinScreen>();
  const auto showNextAnimation = [this, onComplete = std::move(onComplete)] {
    TryShowNextAnimation(onComplete);
  };
  const bool areScoreAndBoardAboveWidgets = levelPreviewEnabled && bestScores && bestScores->IsAvailable();
  const bool isSecondWidgetProbablyHidden = areScoreAndBoardAboveWidgets && wrappers.size() > 1;
  // If an animated widget needs the focus, the list scrolls to that one instead.
  if (isSecondWidgetProbablyHidden && !HasWidgetsWithFocus())
    ScrollToWidget(*wrappers[1], FocusDuration, showNextAnimation);
  else
    showNextAnimation();
}

void WinScreenWidgetsView::ShowWidget(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper) {
  game::AbstractWidgetController* widget = wrapper->Instance();
  if (!widget) return;
  widget->Group().SetAlpha(0);
  const bool isShown = wrapper->Try("Show", [&](auto&) { wrapper->Show(true); });
  if (!isShown) return;
  RevealWidget(*widget, {.Fade = WidgetAnimationDuration,
                         .Rise = WidgetAnimationDuration,
                         .Ease = ui::AnimationCurves::DefaultCurve});
  if (wrapper->HasIsolatedAnimation()) _pendingAnimations.push_back(wrapper);
}

void WinScreenWidgetsView::PlayWidgetAnimationIfNeeded(const game::WinScreenWidgets& wrappers) {
  _pendingAnimations.clear();
  std::ranges::copy_if(wrappers, std::back_inserter(_pendingAnimations),
                       [](const auto& wrapper) { return wrapper->HasIsolatedAnimation(); });
  TryShowNextAnimation({});
}

void WinScreenWidgetsView::TryShowNextAnimation(ui::Action onQueueEmpty) {
  while (!_pendingAnimations.empty()) {
    const auto wrapper = _pendingAnimations.front();
    _pendingAnimations.pop_front();
    const auto* widget = wrapper->Instance();
    const bool canAnimate = widget && (wrapper->ShouldFocusForAnimation() || widget->node().IsActive());
    if (canAnimate) return AnimateWidget(wrapper, std::move(onQueueEmpty));
  }
  ui::Run(onQueueEmpty);
}

// Scrolls to the widget if necessary, plays its animation, and then continues with the next widget.
void WinScreenWidgetsView::AnimateWidget(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper,
                                         ui::Action onQueueEmpty) {
  const auto showNextAnimation = [this, onQueueEmpty = std::move(onQueueEmpty),
                                  scrollView = base::Ref(_scroll)] {
    if (scrollView) TryShowNextAnimation(onQueueEmpty);
  };
  const auto animate = [wrapper, showNextAnimation] { wrapper->TryAnimate(showNextAnimation); };
  if (wrapper->ShouldFocusForAnimation()) return ScrollToWidget(*wrapper, FocusDuration, animate);
  const bool isPartlyHidden = GetScrollDistanceTo(wrapper->Instance()->node(), _scroll.Scroll()) > 1;
  if (isPartlyHidden) return ScrollToWidget(*wrapper, RevealDuration, animate);
  animate();
}

bool WinScreenWidgetsView::HasWidgetsWithFocus() const {
  return std::ranges::any_of(_pendingAnimations,
                             [](const auto& wrapper) { return wrapper->ShouldFocusForAnimation(); });
}

void WinScreenWidgetsView::ScrollToWidget(game::WinScreenWidgetWrapper& wrapper, float seconds,
                                          ui::Action onComplete) {
  engine::ScrollView& scroll = _scroll.Scroll();
  const float scrollableHeight = scroll.Content().Size().y - scroll.Viewport().Size().y;
  if (!wrapper.Instance() || scrollableHeight <= 0) return ui::Run(onComplete);
  base::Vec2 target = scroll.NormalisedPosition();
  target.y -= GetScrollDistanceTo(wrapper.Instance()->node(), scroll) / scrollableHeight;
  target.y = std::clamp(target.y, 0.0f, 1.0f);
  engine::ScrollTo(scroll, target, seconds)
      .SetEase(ui::AnimationCurves::DefaultCurve)
      .OnComplete(std::move(onComplete));
}

}  // namespace menu
