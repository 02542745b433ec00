/*
 * Runs the event's screen as a row of postcards. OnShow() builds the cards from the event's
 * levels, moves to the first card to show and starts any tutorial or reward popup. The selected
 * stamp is shared by most of the code: SetUpCards() chooses it, Select() hands its data to the
 * preview, and TryPlaySelected() starts its level. Moves of the cards are reported to OnMove(),
 * which keeps the paginator, the play button and the preview in step. Input is connected in
 * OnSubscribe() and the preview is hidden in OnUnsubscribe().
 */
#include "features/seasons/screens/postcards/postcard_screen.h"

#include <algorithm>

#include "engine/draw/image.h"
#include "features/seasons/screens/flag_names.h"
#include "features/seasons/screens/widgets/pictures_in_turn.h"
#include "ui/transitions/dimming.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

void PostcardScreenVc::Describe(engine::Fields& fields) {
  LiveOpsEventScreenBase::Describe(fields);
  fields("configurator", _configurator);
  fields("cards", _cards);
  fields("paginator", _paginator);
  fields("play", _playButton);
  fields("burst", _winParticles);
}

void PostcardScreenVc::OnInit() {
  LiveOpsEventScreenBase::OnInit();
  // Connected here and not in OnSubscribe(), because OnShow() already moves the cards before the
  // window is subscribed.
  Listen(_cards->OnMove, [this](int index, bool withAnimation) { OnMove(index, withAnimation); });
  Listen(_cards->Swiped, [this] { SoundClick(); });
}

// --- opening and closing

void PostcardScreenVc::OnShow() {
  // Keeps the first OnSubscribe() after this from restoring a preview; ResetPreview() handles that
  // case.
  _wasVisible = false;
  if (SafeArea()) _safeAreaApplied = SafeArea()->Applied.Subscribe([this] { UpdateLayout(); });
  // After a popup the existing cards stay as they are, with their selection and position. If the
  // popup came first and there are no cards yet, they are built now.
  const bool isReturningFromPopup = ScreenSettings().Placement == OpenPlacement::none;
  const bool hasCards = !_cards->StageViews().empty();
  if (isReturningFromPopup && hasCards) return;

  SetUpCards();
  const bool hasTutorial = TryShowTutorial();
  // The order matters from here on: a reward may move the cards again, to the completed one, and
  // LoadOtherCardsInTurn() leaves out whichever card is selected by then.
  MoveToFirstShownCard();
  const bool hasReward = TryShowRewardPopup();
  StartTimer();
  LoadOtherCardsInTurn();
  const bool isPopupComing = hasTutorial || hasReward;
  if (Preview()) ResetPreview(isPopupComing);
}

void PostcardScreenVc::MoveToFirstShownCard() {
  // A negative page means that no card was requested. Only the playable index can lie past the
  // last card, so only that move asks to stop at the end.
  const int requestedCard = ScreenSettings().CurrentPage;
  if (requestedCard >= 0)
    _cards->MoveContentToSlideIndex(requestedCard, NotAnimated);
  else
    _cards->MoveContentToSlideIndex(_playableCardIndex, NotAnimated, PostcardsViewer::PastEnd::Stop);
}

void PostcardScreenVc::ResetPreview(bool isPopupComing) {
  constexpr float PreviewDelay = 0.2f;
  const ui::Action noCallback;
  // Brings the preview to its hidden state without animation, so the delayed one below starts from
  // there. It is left out if a popup is about to cover the screen.
  Preview()->ChangeView(NotAnimated);
  Preview()->HideAnimation(NotAnimated);
  if (_selected && !isPopupComing) Preview()->ShowAnimation(Animated, noCallback, PreviewDelay);
}

void PostcardScreenVc::SetUpCards() {
  // Select() ignores a stamp that is already selected. Clearing the selection first makes sure
  // that the stamp chosen below is passed to the preview.
  Select(nullptr);
  const std::vector<PostcardStage> stages = GetStages();
  const int cardCount = static_cast<int>(stages.size());
  const int eventStage = Event().Progress().EventStage;
  const PostcardClickHandlers clickHandlers{
      .OnLevelClick = [this](PostcardLevelView& tile) { OnLevelClick(tile); },
      .OnMissClick = [this] { HidePreview(); }};
  // The card size is read from the configurator below, so it must be configured first.
  _configurator->Configure();
  Select(_cards->Show(stages, eventStage, clickHandlers, _configurator->CardSize()));
  _paginator->Configure(cardCount);
  // The playable card is the one with the selected level. Its stage may come after the event's current stage.
  _playableCardIndex = _selected ? _selected->Level().Stage : std::clamp(eventStage, 0, cardCount);
  // The index may be one past the last card. With 5 cards, no selected level and event stage 5, it
  // is 5 while the last card is 4; TryShowRewardPopup() then finds card 4 as the completed one.
  _playButton->SetPlayIndex(_playableCardIndex);
}

std::vector<PostcardStage> PostcardScreenVc::GetStages() const {
  std::vector<PostcardStage> stages;
  // Stages count from 0 but custom awards from 1, so stage 0 takes award 1.
  for (int stage = 0; stage < Levels().GetStagesCount(); ++stage)
    stages.push_back({Levels().GetLevels(stage), Controller().GetCustomAward(stage + 1)});
  return stages;
}

void PostcardScreenVc::LoadOtherCardsInTurn() {
  std::vector<base::Ref<engine::Node>> otherCards;
  for (const base::Ref<PostcardStageView>& card : _cards->StageViews()) otherCards.emplace_back(card->node());
  // The selected index must belong to an existing card, because erase() doesn't accept the end of
  // the list.
  otherCards.erase(otherCards.begin() + _cards->SelectedSlideIndex());
  Start(LoadPicturesInTurn(node(), std::move(otherCards)));
}

void PostcardScreenVc::OnSubscribe() {
  LiveOpsEventScreenBase::OnSubscribe();
  // True only if the screen was unsubscribed since OnShow(), so there may be a preview to bring
  // back.
  if (_wasVisible) RestoreHiddenPreview();
  _inputSubscriptions.Listen(_playButton->OnClick(), [this] { OnPlayButtonClick(); });
  _inputSubscriptions.Listen(_paginator->OnPaginatorClick, [this](bool isForward) {
    SoundClick();
    const int step = isForward ? 1 : -1;
    _cards->MoveContentToSlideIndex(_cards->SelectedSlideIndex() + step, Animated);
  });
  _cards->SetCanSwipe(true);
}

void PostcardScreenVc::RestoreHiddenPreview() {
  const bool isSelectedLevelInView = _selected && _selected->Level().Stage == _cards->SelectedSlideIndex();
  // ShowRewardAnimation() subscribes the screen again just before the reward popup opens. Without
  // this check, the preview would appear for a moment at that point. Having no reward list counts
  // as having no rewards.
  const bool isRewardPopupComing = !Event().Progress().NotVisitedRewards.value_or(RewardItems{}).empty();
  if (Preview() && isSelectedLevelInView && !isRewardPopupComing) Preview()->ShowAnimation(Animated);
}

void PostcardScreenVc::OnUnsubscribe() {
  LiveOpsEventScreenBase::OnUnsubscribe();
  _wasVisible = true;
  HidePreview();
  if (_cards) _cards->SetCanSwipe(false);
}

void PostcardScreenVc::HideLogic(ui::Action onComplete) {
  _safeAreaApplied.Dispose();
  if (_winParticles) _winParticles->Clear();
  if (!IsAwaitHide()) AnalyticsClosePopup(CloseAction::play);
  LiveOpsEventScreenBase::HideLogic(std::move(onComplete));
}

// Covers the screen with the background colour, hides the screen, and then fades out the cover. If the screen
// itself faded out, the pictures behind the stamps would become visible.
void PostcardScreenVc::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  constexpr float FadeSeconds = 0.1f;  // same as the menu's fade
  // The cover belongs to the window manager's node and not to this screen, so it can stay in place
  // while the screen is hidden beneath it.
  auto& cover = engine::Template("layouts/events/ground_cover").Make<engine::Image>(Manager().node());
  const auto hideScreen = WhileAlive([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
    ui::Run(hideLogic);
    ui::Run(onComplete);
  });
  // The cover takes 0.1 s to appear and 0.1 s to fade. These callbacks hold the cover but not the
  // screen, and the last one destroys the cover.
  ui::FadeCover(cover, 0, 1, FadeSeconds, engine::Ease::Linear, [&cover, hideScreen] {
    hideScreen();
    ui::FadeCover(cover, 1, 0, FadeSeconds, engine::Ease::Linear, [&cover] { cover.node().Destroy(); });
  });
}

void PostcardScreenVc::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  LiveOpsEventScreenBase::OnOrientationChanged(orientation);
  UpdateLayout();
}

void PostcardScreenVc::UpdateLayout() {
  // Each step uses the result of the one before: the configurator gives the card size, the card
  // size sets the scale of the stamps, and the preview copies that scale from the selected stamp.
  _configurator->Configure();
  _cards->ConfigureLayout(_configurator->CardSize());
  if (Preview() && _selected) Preview()->SetTargetScale(_selected->CellScale());
  OnPlayButtonMoved();
}

// --- rewards

bool PostcardScreenVc::TryShowRewardPopup() {
  const RewardItems rewards = SelectRewardsToShow();
  if (rewards.empty()) return false;
  // The completed card is the one before the playable card: playable card 2 gives card 1. Playable
  // card 0 gives -1, so there is no card to celebrate and the popup opens directly.
  const int previousCard = _playableCardIndex - 1;
  const bool hasMedalForCompletedCard =
      std::ranges::count(*Event().Progress().NotVisitedRewards, LiveOpsRewardType::Medal,
                         &LiveOpsRewardItem_v3::Type) > 0;
  const bool hasJustCompletedCard = hasMedalForCompletedCard && previousCard >= 0;
  if (hasJustCompletedCard) {
    ShowRewardOfCard(previousCard, rewards);
    return true;
  }
  const auto closeScreenIfEventIsLost = [this] { CheckEventLost(CloseIf::ExpiredOrRewardsSeen); };
  // OnShow() is still running here, so the popup waits for the next frame. The lambda keeps its
  // own copy of the rewards, since the local list is gone by then.
  RunInNextFrame(
      [this, rewards, closeScreenIfEventIsLost] { OpenRewardPopup(rewards, closeScreenIfEventIsLost); });
  return true;
}

void PostcardScreenVc::ShowRewardOfCard(int completedCard, const RewardItems& rewards) {
  const auto closeScreenOrMoveToNextCard = [this, completedCard] {
    // The check may close the screen, and then the cards must not move any more.
    const bool isClosingAfterLoss = CheckEventLost(CloseIf::ExpiredOrRewardsSeen);
    if (!isClosingAfterLoss)
      _cards->MoveContentToSlideIndex(completedCard + 1, Animated, PostcardsViewer::PastEnd::Stop);
  };
  // Once the event is won there is no next card, so nothing runs after the popup closes and the
  // last card stays in view.
  const bool isLastCard = Event().State() == LiveOpsEventState::Won;
  ui::Action onClosed;
  if (!isLastCard) onClosed = closeScreenOrMoveToNextCard;
  // Replaces the position chosen by MoveToFirstShownCard(), so that the animation plays on a
  // visible card.
  _cards->MoveContentToSlideIndex(completedCard, NotAnimated);
  ShowRewardAnimation(completedCard, [this, rewards, onClosed] { OpenRewardPopup(rewards, onClosed); });
}

void PostcardScreenVc::ShowRewardAnimation(int cardIndex, ui::Action onFinished) {
  constexpr float PauseBeforePopup = 2;
  RunInNextFrame([this] { Unsubscribe(); });  // the window is only subscribed after OnShow()
  _winParticles->Play();
  Controller().PlaySound(SoundPlacement::TrophySound);
  PostcardStageView& card = *_cards->StageViews()[static_cast<std::size_t>(cardIndex)];
  // Input is given back even if the screen has been hidden in the meantime, but the popup opens
  // only if it is still shown.
  const auto finish = [this, onFinished = std::move(onFinished)] {
    SubscribeIfOnTop();
    if (IsShown()) onFinished();
  };
  // The steps form a chain: the win animation ends, two seconds pass, and then `finish` runs. The
  // pause ignores the time scale.
  const auto finishAfterPause = [this, finish] { After(PauseBeforePopup, finish).SetUnscaled(); };
  card.StartWinAnimation(Controller().Settings().PostcardWinDelay, finishAfterPause);
  card.StartAnimation();  // the picture's own animation, if the card has one
}

// --- input

void PostcardScreenVc::Select(PostcardLevelView* tile) {
  // Selecting the same stamp again, or nothing twice, changes nothing, so a second tap doesn't
  // restart the pulse.
  if (tile == _selected.Get()) return;
  constexpr bool IsSelected = true, IsUnselected = false;
  if (_selected) _selected->Select(IsUnselected);
  _selected = tile;
  if (tile) tile->Select(IsSelected);
  if (!Preview()) return;
  // Without a stamp the preview disappears at once and keeps its old data.
  if (!tile) return Preview()->HideAnimation(NotAnimated);
  Preview()->SetData({.Level = tile->Level(),
                      .Target = tile->node(),
                      .AdditionalTarget = tile->IconOrProgressRing(),
                      .AreaRt = tile->Card(),
                      .Scale = tile->CellScale(),
                      .IsNewLevel = tile->IsNewLevel()});
}

void PostcardScreenVc::OnLevelClick(PostcardLevelView& tile) {
  // Has to be worked out before Select() replaces _selected. A tap on another stamp changes the
  // preview's view; a tap on the selected one shows or hides it.
  const bool isNewSelection = &tile != _selected.Get();
  SoundClick();
  Select(&tile);
  if (!Preview()) return;
  if (isNewSelection) return Preview()->ChangeView(Animated);
  if (Preview()->IsShown())
    Preview()->HideAnimation(Animated);
  else
    Preview()->ShowAnimation(Animated);
}

void PostcardScreenVc::OnPreviewClick() {
  SoundClick();
  TryPlaySelected();
}

void PostcardScreenVc::OnPlayButtonClick() {
  SoundClick();
  const int shownCard = _cards->SelectedSlideIndex();
  if (shownCard == _playableCardIndex) return TryPlaySelected();
  // Goes forward one card at a time but back in a single move. With playable card 4, card 1 leads
  // to min(2, 4) = 2, and card 6 leads to min(7, 4) = 4.
  _cards->MoveContentToSlideIndex(std::min(shownCard + 1, _playableCardIndex), Animated);
}

void PostcardScreenVc::TryPlaySelected() {
  // Nothing happens if no level is selected.
  if (_selected) RequestLevelStart(_selected->Level(), _playButton->node());
}

void PostcardScreenVc::OnMove(int index, bool withAnimation) {
  _paginator->Select(index);
  if (Event().State() == LiveOpsEventState::Won)
    _playButton->SetWon();
  else
    _playButton->SetCurrentIndex(index);

  if (!Preview()) return;
  // The preview belongs to the card of the selected level. If that is card 2, moving to card 3
  // hides the preview and moving back shows it again.
  if (index == Preview()->Stage())
    Preview()->ShowAnimation(withAnimation);
  else
    Preview()->HideAnimation(withAnimation);
}

}  // namespace seasons
