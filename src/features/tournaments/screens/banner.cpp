#include "features/tournaments/screens/banner.h"

#include "core/scene/frames.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/texts/short_number.h"

namespace tournaments {

void TournamentsBannerView::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("timer", _timer);
  fields("badge", _badge);
  fields("active", _activeState);
  fields("finished", _finishedState);
  fields("invitation", _invitation);
  fields("score", _score);
  fields("points", _pointsLabel);
}

void TournamentsBannerView::UpdateTexts(const TournamentEvent& tournament, const std::string& scoreKey) {
  _badge->SetActive(tournament.NeedShowBannerBadge());
  const bool hasJoined = tournament.IsCalibrated() && tournament.Data.Progress().VisitedLeaderboards;
  const bool isFinished = tournament.State() == TournamentState::Finished;
  _invitation->SetActive(isFinished || !hasJoined);
  _invitation->GetInChildren<ui::LocalizedText>()->SetKey(isFinished ? "tournaments_banner_finished"
                                                                     : "tournaments_banner_partcipate");
  _score->SetKey(hasJoined ? scoreKey : "", ui::FormatWithSeparators(tournament.TotalScore()));
  _pointsLabel->SetActive(hasJoined && !scoreKey.empty());
}

void TournamentsBannerView::StartTimer(const SharedTournament& tournament) {
  _timer->Start([tournament] { return tournament->TimeLeft(); });
}

void TournamentsBannerView::EnableActiveState(bool isActive) {
  _activeState->SetActive(isActive);
  _finishedState->SetActive(!isActive);
  constexpr bool hidesTimer = true;
  if (!isActive) _timer->Stop(hidesTimer);
}

// --- the banner in the main menu

void TournamentsBanner::OnInitialize() {
  _controller = TournamentsController::Instance();
  if (_controller) Listen(_controller->UserChanged, [this] { DestroyCurrentBannerView(); });
}

void TournamentsBanner::OnSubscribe() {
  if (!_controller) return;
  _whileSubscribed.Listen(_controller->TournamentUpdated, [this] { OnTournamentUpdated(); });
  OnTournamentUpdated();
}

void TournamentsBanner::OnFocused() {
  core::DelayFrames([this] { UpdateBannerState(); }, 1, this);
}

void TournamentsBanner::SetBannerAllowed(bool isAllowed) {
  _isBannerAllowed = isAllowed;
  OnTournamentUpdated();
}

SharedTournament TournamentsBanner::CurrentTournament() const {
  return _controller ? _controller->CurrentTournament() : nullptr;
}

void TournamentsBanner::OnTournamentUpdated() {
  UpdateBannerState();
  const SharedTournament tournament = CurrentTournament();
  if (_bannerView && tournament) _bannerView->UpdateTexts(*tournament, _controller->Settings().BannerDescKey);
}

BannerState TournamentsBanner::CalculateBannerState() const {
  const SharedTournament tournament = CurrentTournament();
  if (!tournament || !_isBannerAllowed) return BannerState::Hidden;
  const bool wasShown = tournament->Data.IsCustomValue(TournamentEventData::BannerShowed);
  if (tournament->State() == TournamentState::Finished && wasShown) return BannerState::ActiveStub;
  const bool isRunning = _controller->EventController().HasActiveAndVisibleTournament();
  return isRunning ? BannerState::Active : BannerState::Hidden;
}

void TournamentsBanner::UpdateBannerState() {
  constexpr bool isAnimated = true, isImmediate = false;
  const SharedTournament tournament = CurrentTournament();
  const bool fadesOut = _controller && !tournament && _bannerView && _isBannerAllowed;
  if (fadesOut)
    return SetBannerState(BannerState::Hidden, isAnimated, [this] { DestroyCurrentBannerView(); });

  const BannerState state = CalculateBannerState();
  const bool showsOtherTournament = _bannerView && tournament && _bannerView->EventId != tournament->Id;
  if (state == BannerState::Hidden || showsOtherTournament) SetBannerState(BannerState::Hidden, isImmediate);
  if (state == BannerState::Hidden) return DestroyCurrentBannerView();
  const bool isFirstTime = !tournament->Data.IsCustomValue(TournamentEventData::BannerShowed);
  SetBannerState(state, isFirstTime);
}

void TournamentsBanner::OnStateUpdated() {
  if (!_controller) return;
  const SharedTournament tournament = CurrentTournament();
  if (State() == BannerState::Hidden || !tournament) {
    _controller->IsBannerActive(false);
    if (_bannerView) _bannerView->StopTimer();
    return;
  }
  constexpr bool isAnimated = false;
  const bool hasView = ValidateBannerView(*tournament);
  if (!hasView) return SetBannerState(BannerState::Hidden, isAnimated);
  _controller->IsBannerActive(true);
  UpdateBannerView(tournament);
}

void TournamentsBanner::UpdateBannerView(const SharedTournament& tournament) {
  _bannerView->UpdateTexts(*tournament, _controller->Settings().BannerDescKey);
  const bool isTournamentRunning = State() == BannerState::Active;
  _bannerView->EnableActiveState(isTournamentRunning);
  if (!isTournamentRunning) return;
  _bannerView->StartTimer(tournament);
  const bool isFirstTime = tournament->OnBannerShown();
  if (isFirstTime) _controller->UiController().OnBannerShown();
}

bool TournamentsBanner::ValidateBannerView(const TournamentEvent& tournament) {
  if (_bannerView && _bannerView->EventId != tournament.Id) DestroyCurrentBannerView();
  if (_bannerView) return true;
  const engine::Template viewTemplate = _controller->UiController().GetBannerTemplate();
  if (!viewTemplate.IsSet()) return false;
  _bannerView = viewTemplate.Make<TournamentsBannerView>(GetRoot());
  _bannerView->EventId = tournament.Id;
  _bannerView->Listen(_bannerView->Clicked(), [this] {
    if (!IsSubscribed()) return;
    _controller->RequestClickSound();
    _controller->UiController().OnBannerClicked();
  });
  return true;
}

// Removes the banner. If the tournament has already been removed, also releases its pack at the end of the
// frame, when the banner no longer needs the pictures in it.
void TournamentsBanner::DestroyCurrentBannerView() {
  if (!_bannerView) return;
  const base::Ref<TournamentsBannerView> view = std::exchange(_bannerView, nullptr);
  view->node().Destroy();
  if (!_controller || _controller->CurrentTournament()) return;
  const auto unloadPackOfDestroyedView = [&events = _controller->EventController()] {
    if (!events.CurrentTournament()) events.UnloadResources();
  };
  _controller->RunAtEndOfFrame(unloadPackOfDestroyedView);
}

}  // namespace tournaments
