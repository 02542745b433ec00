/*
 * Shows the wins of the current stage as a bar, and animates the last win on the win screen.
 * Init() notes whether a win awaits its animation, Show() takes the progress from the event and
 * clears that flag, and LaunchAnimation() plays the sequence, so they must run in this order. When
 * the win earns a gift, the sequence goes on with the gift's flight and then either the next stage
 * or the completed look. These steps share `_shownProgress`.
 */
#include "features/holiday/screens/win_widget.h"

#include "base/text.h"
#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "features/events/screens/event_bound.h"
#include "features/holiday/preparation_event.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/plain_text.h"

namespace holiday {

using engine::Ease;

namespace {
// The bar fills for 0.5 seconds and the gift flies for 0.45, so the gift lands at 0.95 seconds,
// just before AfterGiftTime. If either gets longer, AfterGiftTime must grow too, or the bar
// changes while the gift is still in the air.
constexpr float BarFillingDuration = 0.5f;
constexpr float GiftMovingDuration = 0.45f;
constexpr float GiftMovingHeight = 40;
constexpr float ButtonPulseScale = 1.15f;
constexpr float ButtonPulseDuration = 0.5f;
// Seconds from the start of the animation until the bar shows the next stage or begins to fade out.
constexpr float AfterGiftTime = 1;
constexpr float ResetItemDuration = 0.3f;
constexpr float HideProgressDuration = 0.25f;
constexpr float ShowCompletedDuration = 0.3f;

// The names are picked by the number of the state, so they must stay in the order of
// events::ChainState; at() throws for a state beyond the list. Without a levels package the event
// is reported as waiting, whatever its own state is.
std::string GetEventStateName(const PreparationEvent& event) {
  constexpr std::array Names{
      "New", "Wait", "Active", "Completed", "Finished", "Disappeared", "DisappearedFromConfig"};
  const bool hasLevels = events::GetPackage(event.StoredPackages().Current, events::EventPackageType::Levels);
  return Names.at(static_cast<std::size_t>(hasLevels ? event.State() : events::ChainState::Wait));
}
}  // namespace

// --- EventPreparationWidgetProgress

void EventPreparationWidgetProgress::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("text", _text);
  fields("fill", _fill);
}

void EventPreparationWidgetProgress::SetFraction(float fraction) {
  // The right anchor is the fraction itself: 2 wins of 5 put it at 0.4. More wins than the target
  // don't push the fill out of the bar.
  _fill->SetAnchors({{0, 0}, {std::min(fraction, 1.0f), 1}});
}

void EventPreparationWidgetProgress::Configure(int levelsWon, int levelsTotal, std::string_view text) {
  // FractionOf() divides by this, so a total of 0 is raised to 1 and gives an empty bar.
  _target = std::max(levelsTotal, 1);
  SetFraction(FractionOf(levelsWon));
  _text->SetText(text);
}

engine::Tween EventPreparationWidgetProgress::CreateFillingTween(int levelsWon, float duration,
                                                                 std::string text) {
  // The bar's current fraction isn't stored anywhere else, so it is read back from the anchor. The
  // end value uses the target of the last Configure(), which must therefore come first.
  const auto getFraction = [this] { return _fill->GetAnchors().max.x; };
  const auto setFraction = [this](float fraction) { SetFraction(fraction); };
  return engine::Animate(*this, getFraction, FractionOf(levelsWon), duration, setFraction)
      .SetEase(Ease::InOutSine)
      .OnComplete([this, text = std::move(text)] { _text->SetText(text); });
}

// --- EventPreparationWidget

void EventPreparationWidget::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("card", _card);
  fields("title", _title);
  fields("timer", _timer);
  fields("progress", _bar);
  fields("gift", _gift);
  fields("giftTarget", _giftTarget);
  fields("badge", _badge);
  fields("button", _button);
  fields("completed", _completed);
  fields("checkbox", _checkbox);
}

PreparationEvent& EventPreparationWidget::Event() const {
  return EventAs<PreparationEvent>();
}

void EventPreparationWidget::Init() {
  constexpr bool alsoHide = true;
  if (Event().IsFinishedByTime())
    _timer->Stop(alsoHide);
  else
    events::StartTimer(*_timer, Event(), TimerUnitsPrefix);
  _title->SetText(Event().GetEventTitle().value_or(""));
  _needsFocusForAnimation = true;
  _hasAnimation = Event().HasFlag(PreparationEventFlags::NeedWidgetAnimation);
}

void EventPreparationWidget::Subscribe() {
  // Without this, a second Subscribe() would handle each click twice.
  _clickSubscription.Clear();
  _clickSubscription.Listen(_button->Clicked, [this] { OnClick(); });
}

void EventPreparationWidget::Show() {
  PreparationEvent& event = Event();
  const SegmentBalance* segment = event.SegmentBalance();
  // The event may have ended or received another level configuration while its screen covered the win screen.
  if (!segment || segment->RewardsInfo.empty()) return Hide();
  events::analytics::WidgetShow(
      event.Meta(), {{"progress", event.CurrentLevelIndex()}, {"state", GetEventStateName(event)}});
  node().SetActive(true);
  ShowStageProgress(*segment);
  OnShow.Invoke();
}

void EventPreparationWidget::ShowStageProgress(const SegmentBalance& segment) {
  // A gift that was just won only gets its badge during the animation.
  const bool isEarlierGiftWaiting = Event().HasFlag(PreparationEventFlags::NeedBadgeOnWidget);
  _badge->SetActive(isEarlierGiftWaiting);
  // This can set the badge flag for the win about to be animated, so the flag has to be read
  // before it.
  TakeNewProgress(segment);
  SetCompletedLook(_isCompleted);
  _bar->Configure(_shownProgress.Won, _shownProgress.Target,
                  GetProgressText(_shownProgress.Won, _shownProgress.Target));
}

void EventPreparationWidget::TakeNewProgress(const SegmentBalance& segment) {
  using enum PreparationEventFlags;
  PreparationEvent& event = Event();
  const bool willAnimateLastWin = event.HasFlag(NeedWidgetAnimation);
  event.SetFlag(NeedWidgetAnimation, false);
  // To animate a win, the bar must start one step back. If the player has just won level 3 of 5,
  // this takes 2 of 5, and LaunchAnimation() fills the bar up to 3.
  _shownProgress = willAnimateLastWin ? GetProgressBeforeLastWin(segment, event.GetPlayerProgress())
                                      : GetCurrentProgress(segment, event.GetPlayerProgress());
  if (_shownProgress.EarnsGift) event.SetFlag(NeedBadgeOnWidget);
  // With an animation pending, the progress is the one before the win, so comparing it with the
  // target would miss a stage that this win completes. EarnsGift tells it instead.
  const bool isStageWon =
      willAnimateLastWin ? _shownProgress.EarnsGift : _shownProgress.Won == _shownProgress.Target;
  const bool wasCompletionAnimated = event.HasFlag(IsWidgetCompleted);
  // LaunchAnimation() sets the flag when it animates the end of the last stage. Until then the
  // widget keeps showing the bar, so that the change to the checkbox can still be played.
  _isCompleted = _shownProgress.IsLastStage && isStageWon && wasCompletionAnimated;
}

void EventPreparationWidget::Hide() {
  OnHide.Invoke();
  _timer->Stop();
  _sequence.Complete();
}

void EventPreparationWidget::SetCompletedLook(bool isCompleted) {
  _bar->node().SetActive(!isCompleted);
  _gift->node().SetActive(!isCompleted);
  _completed->node().SetActive(isCompleted);
  _checkbox->node().SetActive(isCompleted);
}

std::string EventPreparationWidget::GetProgressText(int levelsWon, int levelsTotal) const {
  return ui::ToDisplayText(
      base::Format(Event().Assets().RawText("um_holiday_widget_description"), levelsWon, levelsTotal));
}

void EventPreparationWidget::OnClick() {
  PreparationEvent& event = Event();
  events::analytics::WidgetAction(event.Meta(), "to_event", {{"progress", event.CurrentLevelIndex()}});
  event.Ui().PlayClickSound();
  event.Ui().OpenEventScreen("widget", /*returnToWinScreen*/ true);
}

// --- animation

// Calls `onComplete` even if there is nothing to show, because the win screen waits for it.
void EventPreparationWidget::LaunchAnimation(ui::Action onComplete) {
  if (!_hasAnimation || _isCompleted) return ui::Run(onComplete);
  _sequence.Complete();
  _sequence = engine::MakeSequence(*this);
  // The shown progress is still the one before the win. The limit keeps a full stage at, for
  // example, 5 of 5.
  const int levelsWonNow = std::min(_shownProgress.Won + 1, _shownProgress.Target);
  _sequence.Append(_bar->CreateFillingTween(levelsWonNow, BarFillingDuration,
                                            GetProgressText(levelsWonNow, _shownProgress.Target)));
  if (_shownProgress.EarnsGift) {
    AppendGiftFlight();
    AppendButtonPulse();
    if (_shownProgress.IsLastStage) {
      // The flag is set while the sequence is built, not when it ends, so the next Show() has the
      // completed look even if this animation is cut short.
      Event().SetFlag(PreparationEventFlags::IsWidgetCompleted);
      AnimateCompletion();
    } else {
      AnimateNextStage();
    }
  }
  _sequence.OnComplete([this, onComplete = std::move(onComplete)] {
    EndAnimation();
    ui::Run(onComplete);
  });
}

void EventPreparationWidget::AppendGiftFlight() {
  // The copy starts under the same parent to take the gift's place, and then moves to the target
  // without shifting on the screen. The gift itself is hidden at once, and the copy stands in for
  // it while the bar fills.
  engine::Node& giftCopy = engine::CopyNode(_gift->node(), _gift->node().Parent());
  giftCopy.SetParent(_giftTarget.Get(), engine::KeepTransform::World);
  _gift->SetAlpha(0);
  _gift->node().SetScale(0);

  constexpr float HalfDuration = GiftMovingDuration / 2;
  // The copy is now a child of the target, so a local x of 0 is the target's own. The two relative
  // moves add an arc: up by 40 in the first 0.225 seconds, and down by 40 in the rest.
  _sequence.Append(engine::MoveLocalXTo(giftCopy, 0, GiftMovingDuration).SetEase(Ease::InOutSine))
      .Join(
          engine::MoveLocalYTo(giftCopy, GiftMovingHeight, HalfDuration).SetRelative().SetEase(Ease::OutSine))
      .Join(engine::MoveLocalYTo(giftCopy, -GiftMovingHeight, HalfDuration)
                .SetRelative()
                .SetEase(Ease::InSine)
                .SetDelay(HalfDuration))
      .Join(engine::ScaleTo(giftCopy, 0, GiftMovingDuration).SetEase(Ease::Linear))
      .Join(engine::FadeTo(*giftCopy.Get<engine::Image>(), 0, GiftMovingDuration).SetEase(Ease::Linear))
      .AppendCallback([this] { _badge->SetActive(true); });
}

void EventPreparationWidget::AppendButtonPulse() {
  // Two loops of half the duration each make one pulse of 0.5 seconds, which ends at the original
  // scale.
  constexpr int growAndShrink = 2;
  _sequence.Append(engine::ScaleTo(_button->node(), ButtonPulseScale, ButtonPulseDuration / 2)
                       .SetEase(Ease::InOutQuad)
                       .SetLoops(growAndShrink, engine::LoopKind::BackAndForth));
}

void EventPreparationWidget::AnimateCompletion() {
  // The bar fades from 1 to 1.25 seconds. Only then are the nodes swapped, so the bar isn't cut
  // off while it is still visible.
  constexpr float BarHiddenTime = AfterGiftTime + HideProgressDuration;
  const auto replaceBarByCheckbox = [this] {
    constexpr bool isCompleted = true;
    SetCompletedLook(isCompleted);
  };
  _sequence
      .Insert(AfterGiftTime, engine::FadeTo(_bar->Group(), 0, HideProgressDuration).SetEase(Ease::OutBack))
      .InsertCallback(BarHiddenTime, replaceBarByCheckbox)
      .Insert(BarHiddenTime, engine::ScaleTo(_checkbox->node(), 1, ShowCompletedDuration)
                                 .From(base::Vec2{})
                                 .SetEase(Ease::OutBack));
  for (const auto& group : {_completed, _checkbox})
    _sequence.Insert(BarHiddenTime,
                     engine::FadeTo(*group, 1, ShowCompletedDuration).From(0).SetEase(Ease::OutBack));
}

void EventPreparationWidget::AnimateNextStage() {
  const auto showEmptyBar = [this] {
    constexpr int levelsWon = 0;
    _bar->Configure(levelsWon, _shownProgress.NextTarget,
                    GetProgressText(levelsWon, _shownProgress.NextTarget));
  };
  // These are inserted at a fixed time instead of appended, so the next stage appears while the
  // button is still pulsing.
  _sequence.InsertCallback(AfterGiftTime, showEmptyBar)
      .Insert(AfterGiftTime, engine::ScaleTo(_gift->node(), 1, ResetItemDuration).SetEase(Ease::OutBack))
      .Insert(AfterGiftTime, engine::FadeTo(*_gift, 1, ResetItemDuration).SetEase(Ease::OutBack));
}

// Undoes what the sequence leaves behind, so that a later Show() finds the gift and the bar
// visible. The flown copy is removed with all other children of the target, so nothing lasting may
// be placed there.
void EventPreparationWidget::EndAnimation() {
  _gift->SetAlpha(1);
  _gift->node().SetScale(1);
  _bar->Group().SetAlpha(1);
  _giftTarget->DestroyChildren();
}

}  // namespace holiday
