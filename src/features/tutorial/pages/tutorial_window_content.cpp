#include "features/tutorial/pages/tutorial_window_content.h"

#include "core/services/project_context.h"
#include "game/flow/hooks/feature_games.h"
#include "ui/sound/playback_controller.h"

namespace tutorial {

using game::TutorialAnalytics;

void DefaultTutorialWindowContentNew::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields.Optional("dots", _dots);
  fields("done", _doneButton);
  fields("next", _nextButton);
  fields("previous", _prevButton);
  fields("page", _pages);
}

void DefaultTutorialWindowContentNew::Open(game::TutorialSource source, base::GameMode mode) {
  _visit.From = source;
  _visit.Mode = mode;
  _visit.SinceOpen.Restart();
  _visit.SinceStep.Restart();
  _isPlaySounds = false;
  _currentPage = -1;
  OnPageChanged(0);
}

void DefaultTutorialWindowContentNew::OnSubscribe(std::function<void()> onDone) {
  _isPlaySounds = true;
  _scroll->SetEnabled(true);
  _subscriptions.Listen(_scroll->PageChanged, [this](int page) { OnPageChanged(page); });
  _subscriptions.Listen(_scroll->PageChangeEnded, [this](int page) { OnPageChangeEnded(page); });
  _subscriptions.Listen(_scroll->BeginDrag, [this](engine::Pointer&) { LeavePage(); });
  // The next and previous buttons don't play a sound themselves, because OnPageChanged() plays one.
  _subscriptions.Listen(_nextButton->Clicked, [this] { TurnPage(1); });
  _subscriptions.Listen(_prevButton->Clicked, [this] { TurnPage(-1); });
  _subscriptions.Add(_doneButton, [this, onDone = std::move(onDone)] {
    StopAllAnimation();
    onDone();
  });
  CallOnPage(_currentPage, &DefaultTutorialPageNew::PlayAnimation);
}

void DefaultTutorialWindowContentNew::OnUnsubscribe() {
  _isPlaySounds = false;
  _scroll->SetEnabled(false);
  _subscriptions.Clear();
}

// --- changing the page

void DefaultTutorialWindowContentNew::SetPage(int pageIndex) {
  _currentPage = pageIndex;
  _scroll->SetPage(pageIndex);
  if (_dots) _dots->SetToggle(pageIndex);
  SetButtonEnable(pageIndex);
}

bool DefaultTutorialWindowContentNew::TurnPage(int pageOffset) {
  const int page = _currentPage + pageOffset;
  if (page < 0 || page >= _scroll->PagesCount()) return false;
  LeavePage();
  _scroll->TurnPage(pageOffset);
  return true;
}

void DefaultTutorialWindowContentNew::LeavePage() {
  _prevPage = _currentPage;
  CallOnPage(_currentPage, &DefaultTutorialPageNew::StopAnimation);
}

void DefaultTutorialWindowContentNew::OnPageChanged(int page) {
  if (page == _currentPage) return;
  if (_isPlaySounds) ui::PlaySound(base::SoundType::Button);
  _currentPage = page;
  TutorialAnalytics::SendTutorialStep(_visit.Mode, _visit.SinceStep.Seconds(), _visit.From, page + 1);
  SetButtonEnable(page);
  _visit.SinceStep.Restart();
  CallOnPage(page, &DefaultTutorialPageNew::ResetAnimation);
}

void DefaultTutorialWindowContentNew::OnPageChangeEnded(int page) {
  CallOnPage(_prevPage, &DefaultTutorialPageNew::ResetAnimation);
  CallOnPage(page, &DefaultTutorialPageNew::PlayAnimation);
}

void DefaultTutorialWindowContentNew::SetButtonEnable(int page) {
  const bool isLast = page > 0 && page + 1 == _scroll->PagesCount();
  _prevButton->node().SetActive(page > 0);
  _nextButton->node().SetActive(!isLast);
  _doneButton->node().SetActive(isLast);
}

void DefaultTutorialWindowContentNew::CallOnPage(int page, void (DefaultTutorialPageNew::*action)()) const {
  if (page < 0 || page >= GetPagesCount()) return;
  if (DefaultTutorialPageNew* pageView = _pages[static_cast<std::size_t>(page)].Get()) (pageView->*action)();
}

// --- closing the tutorial

void DefaultTutorialWindowContentNew::StopAllAnimation() {
  _scroll->StopAnimation();
  CallOnPage(_currentPage, &DefaultTutorialPageNew::StopAnimation);
}

static void NotifyAppStateListener() {
  if (auto* appStateListener = core::ProjectContext::GetInstance<game::ISudokuAppStateListener>())
    appStateListener->OnTutorialComplete();
}

void DefaultTutorialWindowContentNew::OnBack() {
  NotifyAppStateListener();
  TutorialAnalytics::SendTutorialBack(_visit.Mode, _visit.SinceStep.Seconds(), _visit.From,
                                      _scroll->CurrentPage() + 1);
}

void DefaultTutorialWindowContentNew::OnDone() {
  NotifyAppStateListener();
  const auto& [source, mode, sinceOpen, sinceStep] = _visit;
  const int step = _scroll->CurrentPage() + 1;
  if (step < _scroll->PagesCount())
    return TutorialAnalytics::SendTutorialSkip(mode, sinceOpen.Seconds(), source, step);
  TutorialAnalytics::SendTutorialFinish(mode, sinceOpen.Seconds(), source);
}

}  // namespace tutorial
