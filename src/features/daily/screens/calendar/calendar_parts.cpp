#include "features/daily/screens/calendar/calendar_parts.h"

#include "engine/draw/mask.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"

namespace daily {

void CalendarBackdrop::Describe(engine::Fields& fields) {
  fields("previous", _previous);
  fields("next", _next);
  fields("glow", _glow);
  fields("flares", _flares);
}

void CalendarBackdrop::Fade(engine::OpacityGroup& group, float alpha, bool isAnimated) {
  engine().GetTweens().KillAll(group);
  if (isAnimated)
    engine::FadeTo(group, alpha, 0.2f).SetEase(engine::Ease::InOutSine);
  else
    group.SetAlpha(alpha);
}

void CalendarBackdrop::ShowMonth(bool isFirst, bool isLast, bool isCompleted, bool isAnimated) {
  Fade(*_previous, isFirst ? 0 : 1, isAnimated);
  Fade(*_next, isLast ? 0 : 1, isAnimated);
  Fade(*_glow, isCompleted ? 1 : 0.5f, true);
}

void CalendarBackdrop::ShowFlares(bool isCupShown) {
  Fade(*_flares, isCupShown ? 1 : 0, true);
}

namespace {

constexpr float ButtonStateChangeDuration = 0.3f;
constexpr float PopoverShowDelay = 1;
constexpr float PopoverPositionOffset = 16;

}  // namespace

void PlayButtonLoading::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("spinner", _spinner);
  fields("popover", _popover);
}

void PlayButtonLoading::Show(bool withPopover) {
  if (std::exchange(_isShown, true)) return;
  _change.Complete();
  _button->SetInteractable(false);
  _spinner->node().SetActive(true);
  _change = engine::MakeSequence(*this);
  _change.Append(engine::FadeTo(*_spinner, 1, ButtonStateChangeDuration).From(0.0f)).SetUnscaled();
  if (!withPopover) return;
  _popover->node().SetActive(true);
  _change.Insert(PopoverShowDelay, engine::FadeTo(*_popover, 1, ButtonStateChangeDuration).From(0.0f))
      .Insert(PopoverShowDelay,
              engine::MoveYTo(_popover->node(), 0, ButtonStateChangeDuration).From(-PopoverPositionOffset));
}

void PlayButtonLoading::Hide() {
  if (!std::exchange(_isShown, false)) return;
  _change.Kill();
  _button->SetInteractable(true);
  _change = engine::MakeSequence(*this);
  _change.Append(engine::FadeTo(*_spinner, 0, ButtonStateChangeDuration))
      .Join(engine::FadeTo(*_popover, 0, ButtonStateChangeDuration))
      .Join(engine::MoveYTo(_popover->node(), -PopoverPositionOffset, ButtonStateChangeDuration))
      .OnComplete([this] {
        _spinner->node().SetActive(false);
        _popover->node().SetActive(false);
      });
}

void StarFlight::Describe(engine::Fields& fields) {
  fields("star", _star);
  fields("preview", _preview);
  fields("sky", _sky);
  fields("veil", _veil);
  fields("hole", _hole);
}

engine::Routine StarFlight::Fly(Corners from, base::DateTime date, std::function<Corners()> findDay) {
  constexpr float Opening = 0.4f, Rising = 0.2f, Moving = 0.6f, Shrinking = 0.8f;
  using engine::Ease;
  const DailyChallengeContext& context = DailyChallengeContext::Get();
  context.Sounds.PlaySound(DailyChallengeSoundType::StarFlyAnimation);
  auto* previews = context.Settings.UseCustomImagesForDays ? context.Game.LevelPreviewProvider : nullptr;
  node().SetActive(true);
  _star->SetActive(!previews);
  _preview->node().SetActive(previews);
  if (previews) _preview->Load(previews->GetWinScreenLevelPreview(date));

  engine::Node& flyer = previews ? _preview->node() : *_star;
  const auto start = DailyChallengeUiUtils::SetRectByCorners(from, node().Size());
  flyer.SetPosition(start.Centre);
  flyer.SetSize(start.Size);
  _hole->SetPosition(start.Centre);
  _hole->SetSize(start.Size * 0.9f);
  _hole->Get<engine::Mask>()->ClipSubtree(&_veil->node());
  _veil->SetAlpha(1);
  _veil->SetBlocksInput(true);
  _sky->CentreOn(flyer);

  const float open = 1.2f * node().Size().y;
  _opening = engine::MakeSequence(*this);
  _opening.Append(engine::SizeTo(*_hole, {open, open}, Opening)).Append(engine::FadeTo(*_veil, 0, Opening));
  _pause = After(Opening, [] {});
  co_await _pause;
  if (!node().IsSelfActive()) co_return;
  _veil->SetBlocksInput(false);  // the veil is still fading, but the player can already use the calendar

  const auto day = DailyChallengeUiUtils::SetRectByCorners(findDay(), node().Size());
  _flight = engine::MakeSequence(*this);
  _flight.Append(engine::MoveYTo(flyer, start.Centre.y + start.Size.y / 2, Rising).SetEase(Ease::OutCubic))
      .Append(engine::MoveTo(flyer, day.Centre, Moving).SetEase(Ease::InSine))
      .Join(engine::SizeTo(flyer, day.Size, Shrinking).SetEase(Ease::InSine));
  _pause = After(Rising + Moving, [] {});
  co_await _pause;
  Finish();
}

void StarFlight::Finish() {
  _opening.Kill();
  _flight.Kill();
  _pause.Kill();
  _preview->Clear();
  node().SetActive(false);
}

}  // namespace daily
