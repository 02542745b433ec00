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

engine::Tween Evenly(engine::Tween tween) {
  return tween.SetEase(engine::Ease::Linear);
}

std::string SecondsText(int seconds) {
  return ui::ToDisplayText(std::to_string(seconds));
}
}  // namespace

// --- BaseGameInterAnimation

void BaseGameInterAnimation::Describe(engine::Fields& fields) {
  fields("badge", _badge);
  fields("followsBoard", _needToRepositionBadge);
}

void BaseGameInterAnimation::Setup(Setting setting, engine::OpacityGroup& mainUi, engine::OpacityGroup&,
                                   base::Vec2 badgePosition) {
  _setting = std::move(setting);
  _mainUi = mainUi;
  RepositionBadge(badgePosition);
}

void BaseGameInterAnimation::RepositionBadge(base::Vec2 position) {
  _badgePosition = position;
  if (_needToRepositionBadge) BadgeRect().SetWorldPosition({position.x, BadgeRect().WorldPosition().y});
}

void BaseGameInterAnimation::Play() {
  node().SetActive(true);
  // Position the badge again, because the layout only adapts to the device when the node becomes active.
  RepositionBadge(_badgePosition);
  _fade.Kill();
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  _sequence.OnComplete(_setting.OnInAnimationComplete);
  Fill(_sequence);
}

void BaseGameInterAnimation::PlayBack() {
  if (_mainUi->Alpha() > 0.001f) return End();
  _fade = Evenly(FadeTo(*_mainUi, 1, UiFadeDuration)).LinkTo(*this).OnComplete([this] { End(); });
}

void BaseGameInterAnimation::End() {
  node().SetActive(false);
  if (_setting.OnOutAnimationComplete) _setting.OnOutAnimationComplete();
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

void GameInterAnimationV1::Fill(engine::Sequence& sequence) {
  constexpr float Show = 0.2464f, Count = 1.2304f, Hide = 0.1232f;  // 1.6 s in total
  BadgeRect().SetScale(0);
  for (const auto& group : {_badge, _progressBarGroup, _background, _timerText}) group->SetAlpha(0);
  ShowValue(1);
  ShowCircles(false);
  const auto showCircles = [this] { ShowCircles(true); };
  sequence.Append(Evenly(ScaleTo(BadgeRect(), 1, Show)))
      .Join(Evenly(FadeTo(*_badge, 1, Show)))
      .Join(Evenly(FadeTo(*_background, DimmedAlpha, Show / 2)))
      .Join(Evenly(FadeTo(*_mainUi, 0, Show)))
      .Join(Evenly(FadeTo(*_timerText, 1, Show * 0.33f)))
      .Insert(Show * 0.66f, Evenly(FadeTo(*_progressBarGroup, 1, Show * 0.33f)).OnComplete(showCircles))
      .Append(Evenly(engine::Animate(*this, 1.0f, 0.0f, Count, [this](float value) { ShowValue(value); })))
      .Append(Evenly(ScaleTo(BadgeRect(), 0, Hide)))
      .Join(Evenly(FadeTo(*_progressBarGroup, 0, Hide * 0.33f)))
      .Join(Evenly(FadeTo(*_badge, 0, Hide)))
      .Join(Evenly(FadeTo(*_background, 0, Hide)));
}

void GameInterAnimationV1::ShowValue(float value) {
  _progressBar->SetProgressValue(value);
  _progressBar->SetTextValue(SecondsText(Seconds - (value <= 0.66f) - (value <= 0.33f)));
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
  fields("loader", _loader);
  fields("restY", _restY);
}

void GameInterAnimationV3::Fill(engine::Sequence& sequence) {
  constexpr float Step = 0.11424f, Turn = 0.376992f;
  const float startY = BadgeRect().Size().y;
  for (const auto& group : {_badge, _background, _timerGroup}) group->SetAlpha(0);
  _timerText->SetText(SecondsText(Seconds));
  _loader->SetRotation(0);
  BadgeRect().SetY(startY);
  sequence.Append(Evenly(FadeTo(*_background, DimmedAlpha, Step)))
      .Join(Evenly(FadeTo(*_badge, 1, Step)))
      .Join(Evenly(engine::MoveYTo(BadgeRect(), _restY, Step)))
      .Join(Evenly(FadeTo(*_mainUi, 0.5f, Step)))
      .Append(Evenly(FadeTo(*_timerGroup, 1, Step)))
      .Join(Evenly(FadeTo(*_mainUi, 0, Step)));
  for (int left = Seconds - 1; left >= 0; --left)
    sequence.Append(Evenly(engine::RotateTo(*_loader, -360, Turn)).SetRelative().OnComplete([this, left] {
      if (left > 0) _timerText->SetText(SecondsText(left));
    }));
  sequence.Append(Evenly(FadeTo(*_badge, 0, Step)))
      .Join(Evenly(engine::MoveYTo(BadgeRect(), startY, Step)))
      .Append(Evenly(FadeTo(*_background, 0, Step)));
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
  for (const auto& each : _characters) each->node().SetActive(each == _character);
}

void GameInterAnimationV4::Fill(engine::Sequence& sequence) {
  constexpr float Grow = 0.3f, ConfettiDelay = 0.24f, Rest = 0.1f;
  const auto& keys = base::LocalizationConstants::PossibleMessageTextKeys;
  const int chosen = base::Runtime::Current().random.Range(0, static_cast<int>(keys.size()));
  _messageText->SetKey(std::string(keys.at(static_cast<std::size_t>(chosen))));
  _badge->SetAlpha(0);
  BadgeRect().SetScale(0);
  _confetti->Clear();
  _character->RestoreInitialState();
  sequence.Append(ScaleTo(BadgeRect(), 1, Grow))
      .Join(FadeTo(*_badge, 1, Grow))
      .InsertCallback(ConfettiDelay, [this] { _confetti->Play(); })
      .Append(_character->CreateEmotionTween())
      .AppendInterval(Rest)
      .Append(ScaleTo(BadgeRect(), 0, Grow))
      .Join(FadeTo(*_badge, 0, Grow).OnComplete([this] { _confetti->Clear(); }));
}

}  // namespace countdown
