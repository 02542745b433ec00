#include "features/seasons/screens/map/map_level.h"

#include "engine/motion/animate.h"
#include "features/seasons/screens/flag_names.h"
#include "ui/texts/plain_text.h"

namespace seasons {

// --- badge

void BadgeController::Describe(engine::Fields& fields) {
  fields("badge", _badge);
  fields("start", _restY);
  fields("finish", _risenY);
  fields("upDuration", _riseDuration);
  fields("upEase", _riseEase);
  fields("scaleDuration", _scaleDuration);
  fields("scaleEase", _scaleEase);
}

void BadgeController::Setup(const std::string& sprite, bool isShown) {
  _badge->SetPicture(sprite);
  SetState(isShown && !sprite.empty(), NotAnimated);
}

void BadgeController::SetState(bool isShown, bool isAnimated, ui::Action onDone) {
  engine::Node& badge = _badge->node();
  _sequence.Complete();
  if (isShown || !isAnimated) {
    badge.SetActive(isShown);
    return ui::Run(onDone);
  }
  _sequence = engine::MakeSequence(*this);
  _sequence.Append(engine::MoveYTo(badge, _risenY, _riseDuration).SetEase(_riseEase))
      .Append(engine::ScaleTo(badge, 0, _scaleDuration).SetEase(_scaleEase))
      .SetUnscaled()
      .OnComplete([this, &badge, onDone = std::move(onDone)] {
        badge.SetActive(false);
        badge.SetY(_restY);
        badge.SetScale(1);
        ui::Run(onDone);
      });
}

// --- level

void MapLevel::Appearance::Describe(engine::Fields& fields) {
  fields("sprite", sprite);
  fields("size", size);
  fields("color", colour);
  fields("badgeHeight", badgeHeight);
}

void MapLevel::Appearance::ApplyTo(engine::Image& image) const {
  image.SetPicture(sprite);
  image.SetColour(colour);
  image.node().SetSize(size);
}

void MapLevel::Describe(engine::Fields& fields) {
  Button::Describe(fields);
  fields("badge", _badge);
  fields("content", _contentImage);
  fields("states", _statesParent);
  fields("number", _number);
  fields("inner", _innerImage);
  fields("ringPlace", _progressRingParent);
  fields("locked", _locked);
  fields("current", _current);
  fields("done", _done);
  fields("doneInner", _doneInner);
  fields("pulseScale", _pulseScale);
  fields("pulseDuration", _pulseDuration);
  fields("pulseEase", _pulseEase);
}

void MapLevel::Setup(int index, MapLevelStateType state, const std::string& badge, OnClick onClick) {
  node().SetName("level_" + std::to_string(index + 1));
  _number->SetText(ui::ToDisplayText(index + 1));
  _hasBadge = !badge.empty();
  _badge->Setup(badge, _hasBadge);
  SetState(state);
  Listen(Clicked, [this, index, onClick = std::move(onClick)] {
    if (onClick) onClick(index, node());
  });
}

void MapLevel::SetState(MapLevelStateType state, bool isAnimated, ui::Action onDone) {
  StopPulse();
  _state = state;
  node().SetActive(state != MapLevelStateType::Hidden);
  SetInteractable(state == MapLevelStateType::Current);
  ShowContent();
  if (state == MapLevelStateType::Current) StartPulse();
  const bool losesBadge = state == MapLevelStateType::Done && _hasBadge;
  if (!losesBadge) return ui::Run(onDone);
  constexpr bool isBadgeShown = false;
  _badge->SetState(isBadgeShown, isAnimated, std::move(onDone));
}

const MapLevel::Appearance& MapLevel::GetAppearance() const {
  if (_state == MapLevelStateType::Current) return _current;
  return _state == MapLevelStateType::Done ? _done : _locked;
}

void MapLevel::ShowContent() {
  const bool isCurrent = _state == MapLevelStateType::Current;
  const bool isDone = _state == MapLevelStateType::Done;
  const Appearance& appearance = GetAppearance();
  appearance.ApplyTo(*_contentImage);
  _doneInner.ApplyTo(*_innerImage);
  _innerImage->node().SetActive(isDone);
  _number->node().SetActive(isCurrent);
  _progressRingParent->SetActive(isCurrent);
  _badge->node().SetY(appearance.badgeHeight);
}

void MapLevel::StartPulse() {
  StopPulse();
  _pulse = engine::ScaleTo(*_statesParent, _pulseScale, _pulseDuration);
  _pulse.SetEase(_pulseEase).SetLoops(-1, engine::LoopKind::BackAndForth).SetUnscaled();
}

void MapLevel::StopPulse() {
  _pulse.Kill();
  _statesParent->SetScale(1);
}

// Stop the pulse while the level is pressed.
void MapLevel::OnPointerDown(engine::Pointer& pointer) {
  Button::OnPointerDown(pointer);
  if (IsInteractable()) StopPulse();
}

void MapLevel::OnPointerUp(engine::Pointer& pointer) {
  Button::OnPointerUp(pointer);
  if (IsInteractable()) StartPulse();
}

void MapLevel::CloseLogic() {
  _pulse.Kill();
  _badge->CloseLogic();
}

}  // namespace seasons
