#include "features/tutorial/pages/tutorial_window_content.h"

#include "core/services/project_context.h"
#include "game/flow/hooks/feature_games.h"
#include "ui/sound/playback_controller.h"

namespace tutorial {

using platform::TutorialAnalytics;

void DefaultTutorialWindowContentNew::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields.Optional("dots", _dots);
  fields("done", _doneButton);
  fields("next", _nextButton);
  fields("previous", _prevButton);
  fields("page", _pages);
}

void DefaultTutorialWindowContentNew::Open(platform::TutorialSource source, base::GameMode mode) {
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
  _whileSubscribed.Listen(_scroll->PageChanged, [this](int page) { OnPageChanged(page); });
  _whileSubscribed.Listen(_scroll->PageChangeEnded, [this](int page) { OnPageChangeEnded(page); });
  _whileSubscribed.Listen(_scroll->BeginDrag, [this](engine::Pointer&) { LeavePage(); });
  // The next and previous buttons don't play a sound themselves, because OnPageChanged() plays one.
  _whileSubscribed.Listen(_nextButton->Clicked, [this] { Turn(1); });
  _whileSubscribed.Listen(_prevButton->Clicked, [this] { Turn(-1); });
  _whileSubscribed.Add(_doneButton, [this, onDone = std::move(onDone)] {
    StopAllAnimation();
    onDone();
  });
  CallPage(_currentPage, &DefaultTutorialPageNew::PlayAnimation);
}

void DefaultTutorialWindowContentNew::OnUnsubscribe() {
  _isPlaySounds = false;
  _scroll->SetEnabled(false);
  _whileSubscribed.Clear();
}

// --- changing the page

void DefaultTutorialWindowContentNew::SetPage(int pageIndex) {
  _currentPage = pageIndex;
  _scroll->SetPage(pageIndex);
  if (_dots) _dots->SetToggle(pageIndex);
  SetButtonEnable(pageIndex);
}

bool DefaultTutorialWindowContentNew::Turn(int direction) {
  const int page = _currentPage + direction;
  if (page < 0 || page >= _scroll->PagesCount()) return false;
  LeavePage();
  _scroll->Turn(direction);
  return true;
}

void DefaultTutorialWindowContentNew::LeavePage() {
  _prevPage = _currentPage;
  CallPage(_currentPage, &DefaultTutorialPageNew::StopAnimation);
}

void DefaultTutorialWindowContentNew::OnPageChanged(int page) {
  if (page == _currentPage) return;
  if (_isPlaySounds) ui::PlaySound(base::SoundType::Button);
  _currentPage = page;
  TutorialAnalytics::SendTutorialStep(_visit.Mode, _visit.SinceStep.Seconds(), _visit.From, page + 1);
  SetButtonEnable(page);
  _visit.SinceStep.Restart();
  CallPage(page, &DefaultTutorialPageNew::ResetAnimation);
}

void DefaultTutorialWindowContentNew::OnPageChangeEnded(int page) {
  CallPage(_prevPage, &DefaultTutorialPageNew::ResetAnimation);
  CallPage(page, &DefaultTutorialPageNew::PlayAnimation);
}

void DefaultTutorialWindowContentNew::SetButtonEnable(int page) {
  const bool isLast = page > 0 && page + 1 == _scroll->PagesCount();
  _prevButton->node().SetActive(page > 0);
  _nextButton->node().SetActive(!isLast);
  _doneButton->node().SetActive(isLast);
}

void DefaultTutorialWindowContentNew::CallPage(int page, void (DefaultTutorialPageNew::*action)()) const {
  if (page < 0 || page >= GetPagesCount()) return;
  if (DefaultTutorialPageNew* shown = _pages[static_cast<std::size_t>(page)].Get()) (shown->*action)();
}

// --- closing the tutorial

void DefaultTutorialWindowContentNew::StopAllAnimation() {
  _scroll->StopAnimation();
  CallPage(_currentPage, &DefaultTutorialPageNew::StopAnimation);
}

void DefaultTutorialWindowContentNew::OnClose(bool isBack) {
  if (auto* seasons = core::ProjectContext::GetInstance<game::ISudokuAppStateListener>())
    seasons->OnTutorialComplete();
  const auto& [from, mode, sinceOpen, sinceStep] = _visit;
  const int step = _scroll->CurrentPage() + 1;
  if (isBack) return TutorialAnalytics::SendTutorialBack(mode, sinceStep.Seconds(), from, step);
  if (step < _scroll->PagesCount())
    return TutorialAnalytics::SendTutorialSkip(mode, sinceOpen.Seconds(), from, step);
  TutorialAnalytics::SendTutorialFinish(mode, sinceOpen.Seconds(), from);
}

}  // namespace tutorial
