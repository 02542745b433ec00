/*
 * Keeps one of two tiles under the banner's node, chosen by whether an active quest is waiting for
 * its next try. SetState() works out that condition and lets ReplaceTile() rebuild the tile only
 * if the condition has changed or no tile exists yet. While the banner is shown, quest signals
 * repeat this check, and a swapped tile is reported as a new showing if the node is active.
 */
#include "features/croco/screens/quest_banner.h"

#include "features/events/screens/event_bound.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/window.h"

namespace croco {

void CrocoQuestEventBannerState::Describe(engine::Fields& fields) {
  fields("button", Button);
  fields("timer", Timer);
}

void CrocoQuestEventBanner::Describe(engine::Fields& fields) {
  fields("activeTile", _activeTileLayout);
  fields("pauseTile", _pauseTileLayout);
  fields("bannerType", _bannerType);
}

void CrocoQuestEventBanner::Show(Action onDone) {
  CrocoQuestEvent& event = Event();
  const auto updateTile = [this] {
    const bool hasTileChanged = SetState();
    if (hasTileChanged && node().IsActive()) ReportShown();
  };
  _shownSubscriptions.Clear();
  _shownSubscriptions.Listen(event.EventStateChanged, updateTile);
  _shownSubscriptions.Listen(event.Progress().NextTryTimerStarted, updateTile);
  _shownSubscriptions.Listen(event.Progress().NextTryTimerFinished, updateTile);
  // Catches up with changes that happened while nothing was subscribed. The result isn't needed,
  // because ReportShown() below runs in any case.
  SetState();
  const bool isFirstShow = !event.HasFlag(events::EventFlags::BannerShown);
  Holder()->DoAnimationShow(isFirstShow, std::move(onDone));
  ReportShown();
}

void CrocoQuestEventBanner::Hide(Action onDone) {
  _shownSubscriptions.Clear();
  if (Event().IsTerminated()) return ui::Run(onDone);
  // The callback shares ownership of the quest, so OnBannerHide() still has a valid object when
  // the hiding ends.
  EventBanner::Hide([event = Event().Shared<CrocoQuestEvent>(), onDone = std::move(onDone)] {
    event->OnBannerHide();
    ui::Run(onDone);
  });
}

void CrocoQuestEventBanner::OnSubscribe() {
  _clicks.Clear();
  _clicks.Add(_currentState->Button, [this] { OnClick(); });
}

bool CrocoQuestEventBanner::SetState() {
  CrocoQuestEvent& event = Event();
  // A terminated quest keeps the tile it has. If there is none, one is still built, because later
  // code dereferences `_currentState`.
  if (_currentState && event.IsTerminated()) return false;
  const bool isPaused = event.IsActive() && event.Progress().IsInNextTryTimeout();
  const bool hasChanged = isPaused != _isPaused || !_currentState;
  _isPaused = isPaused;
  if (hasChanged) ReplaceTile();
  _currentState->Button->SetInteractable(event.IsActive());
  return hasChanged;
}

void CrocoQuestEventBanner::ReplaceTile() {
  node().DestroyChildren();
  const engine::Template& tileLayout = _isPaused ? _pauseTileLayout : _activeTileLayout;
  _currentState = tileLayout.Make<CrocoQuestEventBannerState>(node());
  events::BindToEvent(node(), Event());
  _currentState->Timer->OnShow(Event());
  // The old click handler belonged to the destroyed tile's button, so the new button needs its
  // own.
  if (IsSubscribed()) OnSubscribe();
}

void CrocoQuestEventBanner::ReportShown() {
  Event().OnBannerShown(_bannerType, {{"mode", _isPaused ? "pause" : "active"}});
}

void CrocoQuestEventBanner::OnClick() {
  CrocoQuestEvent& event = Event();
  if (!event.IsActive()) return;
  event.Onboarding().BannerClick();
  if (event.Progress().IsInNextTryTimeout())
    event.Ui().OpenPausePopup(events::OpenPlacement::g_event_banner_active);
  else
    event.OpenEventScreen(events::OpenPlacement::g_event_banner_active);
}

}  // namespace croco
