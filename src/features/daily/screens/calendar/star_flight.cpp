#include "features/daily/screens/calendar/star_flight.h"

#include "engine/draw/mask.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"

namespace daily {

namespace {

// The star moves and shrinks at the same time. It disappears when it arrives at the day, before it has shrunk
// completely.
constexpr float SkyOpeningSeconds = 0.4f;
constexpr float StarRisingSeconds = 0.2f;
constexpr float StarMovingSeconds = 0.6f;
constexpr float StarShrinkingSeconds = 0.8f;

}  // namespace

void StarFlight::Describe(engine::Fields& fields) {
  fields("star", _star);
  fields("preview", _preview);
  fields("sky", _sky);
  fields("veil", _skyOverCalendar);
  fields("hole", _holeInSky);
}

engine::Routine StarFlight::Fly(Corners from, base::DateTime date, std::function<Corners()> getDayCorners) {
  using engine::Ease;
  DailyChallengeContext::Get().Sounds.PlaySound(DailyChallengeSoundType::StarFlyAnimation);
  node().SetActive(true);
  engine::Node& flyingNode = ShowStarOrPreview(date);
  const auto startRect = DailyChallengeUiUtils::SetRectByCorners(from, node().Size());
  flyingNode.SetPosition(startRect.Centre);
  flyingNode.SetSize(startRect.Size);
  UncoverCalendar(flyingNode, startRect);
  const auto doNothing = [] {};
  _pause = After(SkyOpeningSeconds, doNothing);
  co_await _pause;
  const bool wasFinishedEarly = !node().IsSelfActive();
  if (wasFinishedEarly) co_return;
  // The sky is still fading out, but the player can already select days.
  _skyOverCalendar->SetAcceptsTouches(false);

  const auto dayRect = DailyChallengeUiUtils::SetRectByCorners(getDayCorners(), node().Size());
  const float topOfFlight = startRect.Centre.y + startRect.Size.y / 2;
  _flight = engine::MakeSequence(*this);
  _flight.Append(engine::MoveYTo(flyingNode, topOfFlight, StarRisingSeconds).SetEase(Ease::OutCubic))
      .Append(engine::MoveTo(flyingNode, dayRect.Centre, StarMovingSeconds).SetEase(Ease::InSine))
      .Join(engine::SizeTo(flyingNode, dayRect.Size, StarShrinkingSeconds).SetEase(Ease::InSine));
  _pause = After(StarRisingSeconds + StarMovingSeconds, doNothing);
  co_await _pause;
  Finish();
}

// Shows the solved level's picture if the calendar uses pictures for solved days. Otherwise, shows the star.
engine::Node& StarFlight::ShowStarOrPreview(base::DateTime date) {
  const DailyChallengeContext& context = DailyChallengeContext::Get();
  auto* previews = context.Settings.UseCustomImagesForDays ? context.Game.LevelPreviewProvider : nullptr;
  _star->SetActive(!previews);
  _preview->node().SetActive(previews);
  if (!previews) return *_star;
  _preview->Load(previews->GetWinScreenLevelPreview(date));
  return _preview->node();
}

// Covers the calendar with the sky, then opens a hole in the sky, which grows from the star's position.
void StarFlight::UncoverCalendar(const engine::Node& flyingNode,
                                 const DailyChallengeUiUtils::CanvasRect& starRect) {
  constexpr float HoleSizePerStarSize = 0.9f;
  _holeInSky->SetPosition(starRect.Centre);
  _holeInSky->SetSize(starRect.Size * HoleSizePerStarSize);
  _holeInSky->Get<engine::Mask>()->ClipSubtree(&_skyOverCalendar->node());
  _skyOverCalendar->SetAlpha(1);
  _skyOverCalendar->SetAcceptsTouches(true);
  _sky->CentreOn(flyingNode);
  constexpr float FinalSizePerScreenHeight = 1.2f;
  const float finalSize = FinalSizePerScreenHeight * node().Size().y;
  _opening = engine::MakeSequence(*this);
  _opening.Append(engine::SizeTo(*_holeInSky, {finalSize, finalSize}, SkyOpeningSeconds))
      .Append(engine::FadeTo(*_skyOverCalendar, 0, SkyOpeningSeconds));
}

void StarFlight::Finish() {
  _opening.Kill();
  _flight.Kill();
  _pause.Kill();
  _preview->Clear();
  node().SetActive(false);
}

}  // namespace daily
