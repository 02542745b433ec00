#include "features/countdown/screens/overlays.h"

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "engine/motion/animate.h"
#include "ui/texts/plain_text.h"

namespace countdown {

using engine::FadeTo;
using engine::ScaleTo;

namespace {
constexpr float DimmedAlpha = 0.6f;

engine::Tween WithLinearEase(engine::Tween tween) {
  return tween.SetEase(engine::Ease::Linear);
}
}  // namespace

// --- BaseGameInterAnimation

void BaseGameInterAnimation::Describe(engine::Fields& fields) {
  fields("badge", _badge);
  fields("followsBoard", _needToRepositionBadge);
}

void BaseGameInterAnimation::Setup(Setting setting, engine::OpacityGroup& mainUi, engine::OpacityGroup&,
                                   base::Vec2 badgePosition) {
  _callbacks = std::move(setting);
  _mainUi = mainUi;
  RepositionBadge(badgePosition);
}

void BaseGameInterAnimation::RepositionBadge(base::Vec2 position) {
  _badgePosition = position;
  if (_needToRepositionBadge) BadgeRect().SetWorldPosition({position.x, BadgeRect().WorldPosition().y});
}

void BaseGameInterAnimation::Play() {
  node().SetActive(true);
  // Position the badge again, because activating the node has changed the layout.
  RepositionBadge(_badgePosition);
  _fade.Kill();
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  _sequence.OnComplete(_callbacks.OnInAnimationComplete);
  AddAdAnnouncementTo(_sequence);
}

void BaseGameInterAnimation::PlayBack() {
  if (_mainUi->Alpha() > 0.001f) return FinishPlayBack();
  _fade = WithLinearEase(FadeTo(*_mainUi, 1, UiFadeDuration)).LinkTo(*this).OnComplete([this] {
    FinishPlayBack();
  });
}

void BaseGameInterAnimation::FinishPlayBack() {
  node().SetActive(false);
  if (_callbacks.OnOutAnimationComplete) _callbacks.OnOutAnimationComplete();
}

void BaseGameInterAnimation::OnDestroy() {
  if (_mainUi) _mainUi->SetAlpha(1);
}

// --- GameInterAnimationV1

void GameInterAnimationV1::Describe(engine::Fields& fields) {
  BaseGameInterAnimation::Describe(fields);
  fields("background", _background);
  fields("ring", _progressBar);
  fields("ringGroup", _progressBarGroup);
  fields("timer", _timerText);
  fields("circle", _circles);
}

void GameInterAnimationV1::AddAdAnnouncementTo(engine::Sequence& sequence) {
  constexpr float CountDuration = 1.2304f;
  HideAllParts();
  AddAppearanceTo(sequence);
  const auto showProgress = [this](float progress) { ShowProgress(progress); };
  sequence.Append(WithLinearEase(engine::Animate(*this, 1.0f, 0.0f, CountDuration, showProgress)));
  AddDisappearanceTo(sequence);
}

void GameInterAnimationV1::AddAppearanceTo(engine::Sequence& sequence) {
  constexpr float ShowDuration = 0.2464f;
  constexpr float RingShowTime = ShowDuration * 0.66f, ShortShowDuration = ShowDuration * 0.33f;
  const auto showCircles = [this] { ShowCircles(true); };
  sequence.Append(WithLinearEase(ScaleTo(BadgeRect(), 1, ShowDuration)))
      .Join(WithLinearEase(FadeTo(*_badge, 1, ShowDuration)))
      .Join(WithLinearEase(FadeTo(*_background, DimmedAlpha, ShowDuration / 2)))
      .Join(WithLinearEase(FadeTo(*_mainUi, 0, ShowDuration)))
      .Join(WithLinearEase(FadeTo(*_timerText, 1, ShortShowDuration)))
      .Insert(RingShowTime,
              WithLinearEase(FadeTo(*_progressBarGroup, 1, ShortShowDuration)).OnComplete(showCircles));
}

void GameInterAnimationV1::AddDisappearanceTo(engine::Sequence& sequence) {
  constexpr float HideDuration = 0.1232f, ShortHideDuration = HideDuration * 0.33f;
  sequence.Append(WithLinearEase(ScaleTo(BadgeRect(), 0, HideDuration)))
      .Join(WithLinearEase(FadeTo(*_progressBarGroup, 0, ShortHideDuration)))
      .Join(WithLinearEase(FadeTo(*_badge, 0, HideDuration)))
      .Join(WithLinearEase(FadeTo(*_background, 0, HideDuration)));
}

void GameInterAnimationV1::HideAllParts() {
  BadgeRect().SetScale(0);
  for (const auto& group : {_badge, _progressBarGroup, _background, _timerText}) group->SetAlpha(0);
  ShowProgress(1);
  ShowCircles(false);
}

void GameInterAnimationV1::ShowProgress(float progress) {
  _progressBar->SetProgressValue(progress);
  int secondsLeft = Seconds;
  if (progress <= 0.66f) --secondsLeft;
  if (progress <= 0.33f) --secondsLeft;
  _progressBar->SetTextValue(ui::ToDisplayText(secondsLeft));
}

void GameInterAnimationV1::ShowCircles(bool areShown) {
  for (const auto& circle : _circles) circle->SetActive(areShown);
}

// --- GameInterAnimationV3

void GameInterAnimationV3::Describe(engine::Fields& fields) {
  BaseGameInterAnimation::Describe(fields);
  fields("background", _background);
  fields("timer", _timerText);
  fields("timerGroup", _timerGroup);
  fields("loader", _spinner);
  fields("restY", _shownY);
}

void GameInterAnimationV3::AddAdAnnouncementTo(engine::Sequence& sequence) {
  constexpr float StepDuration = 0.11424f;
  const float hiddenY = BadgeRect().Size().y;
  for (const auto& group : {_badge, _background, _timerGroup}) group->SetAlpha(0);
  _timerText->SetText(ui::ToDisplayText(Seconds));
  _spinner->SetRotation(0);
  BadgeRect().SetY(hiddenY);

  sequence.Append(WithLinearEase(FadeTo(*_background, DimmedAlpha, StepDuration)))
      .Join(WithLinearEase(FadeTo(*_badge, 1, StepDuration)))
      .Join(WithLinearEase(engine::MoveYTo(BadgeRect(), _shownY, StepDuration)))
      .Join(WithLinearEase(FadeTo(*_mainUi, 0.5f, StepDuration)))
      .Append(WithLinearEase(FadeTo(*_timerGroup, 1, StepDuration)))
      .Join(WithLinearEase(FadeTo(*_mainUi, 0, StepDuration)));
  AddCountdownTo(sequence);
  sequence.Append(WithLinearEase(FadeTo(*_badge, 0, StepDuration)))
      .Join(WithLinearEase(engine::MoveYTo(BadgeRect(), hiddenY, StepDuration)))
      .Append(WithLinearEase(FadeTo(*_background, 0, StepDuration)));
}

// Shows each number of the countdown for one turn of the spinner.
void GameInterAnimationV3::AddCountdownTo(engine::Sequence& sequence) {
  constexpr float SpinnerTurnDuration = 0.376992f;
  for (int nextNumber = Seconds - 1; nextNumber >= 0; --nextNumber) {
    const auto showNextNumber = [this, nextNumber] {
      if (nextNumber > 0) _timerText->SetText(ui::ToDisplayText(nextNumber));
    };
    sequence.Append(WithLinearEase(engine::RotateTo(*_spinner, -360, SpinnerTurnDuration))
                        .SetRelative()
                        .OnComplete(showNextNumber));
  }
}

// --- GameInterAnimationV4

void GameInterAnimationV4::Describe(engine::Fields& fields) {
  BaseGameInterAnimation::Describe(fields);
  fields("message", _messageText);
  fields("confetti", _confetti);
  fields("character", _characters);
}

void GameInterAnimationV4::OnEnable() {
  _character = _characters.at(_nextCharacter);
  _nextCharacter = (_nextCharacter + 1) % _characters.size();
  for (const auto& character : _characters) character->node().SetActive(character == _character);
}

void GameInterAnimationV4::AddAdAnnouncementTo(engine::Sequence& sequence) {
  constexpr float ScaleDuration = 0.3f, ConfettiDelay = 0.24f, PauseDuration = 0.1f;
  const auto& keys = base::LocalizationConstants::PossibleMessageTextKeys;
  const int messageIndex = base::Runtime::Current().random.Range(0, static_cast<int>(keys.size()));
  _messageText->SetKey(std::string(keys.at(static_cast<std::size_t>(messageIndex))));
  _badge->SetAlpha(0);
  BadgeRect().SetScale(0);
  _confetti->Clear();
  _character->RestoreInitialState();
  sequence.Append(ScaleTo(BadgeRect(), 1, ScaleDuration))
      .Join(FadeTo(*_badge, 1, ScaleDuration))
      .InsertCallback(ConfettiDelay, [this] { _confetti->Play(); })
      .Append(_character->CreateEmotionTween())
      .AppendInterval(PauseDuration)
      .Append(ScaleTo(BadgeRect(), 0, ScaleDuration))
      .Join(FadeTo(*_badge, 0, ScaleDuration).OnComplete([this] { _confetti->Clear(); }));
}

}  // namespace countdown
