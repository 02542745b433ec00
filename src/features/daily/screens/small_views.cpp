#include "features/daily/screens/small_views.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/screens/ui_utils.h"

namespace daily {

void DailyChallengeProgressRing::Describe(engine::Fields& fields) {
  fields("back", _back);
  fields("fill", _fill);
  fields("end", _endCap);
  fields("graphic", _graphics);
}

void DailyChallengeProgressRing::SetProgress(float progress) {
  _fill->SetFillAmount(progress);
  _endCap->SetRotation(-360 * progress);
  for (const auto& graphic : _graphics) graphic->SetEnabled(progress > 0);
}

void DailyChallengeProgressRing::SetColours(base::Colour filled, base::Colour back) {
  _back->SetColour(back);
  for (const auto& graphic : _graphics) graphic->SetColour(filled);
}

void EveningSky::Describe(engine::Fields& fields) {
  fields("upper", _upper);
  fields("lower", _lower);
}

void EveningSky::CentreOn(const engine::Node& target) {
  const Corners corners = DailyChallengeUiUtils::GetRectCorners(target);
  const float centreHeight = std::clamp((corners[0].y + corners[1].y) / 2, 0.0f, 1.0f);
  _upper->SetAnchors({{0, centreHeight}, {1, 1}});
  _lower->SetAnchors({{0, 0}, {1, centreHeight}});
}

void Flares::Play() {
  constexpr float MinScale = 0.7f, PulseSeconds = 2.4f, DelayStepSeconds = 0.4f;
  Stop();
  for (engine::Node* flare : node().Children()) {
    flare->SetScale(MinScale);
    _tweens.push_back(engine::ScaleTo(*flare, 1, PulseSeconds / 2)
                          .SetEase(engine::Ease::InOutSine)
                          .SetDelay(DelayStepSeconds * static_cast<float>(_tweens.size()))
                          .SetLoops(-1, engine::LoopKind::BackAndForth));
  }
}

void Flares::Stop() {
  for (engine::Tween& tween : std::exchange(_tweens, {})) tween.Kill();
}

void DailyChallengeObjectStateController::OnCreate() {
  constexpr float ShortDaysAspectLimit = 1.8f;
  if (!core::ScreenUtils::IsTablet() && core::ScreenUtils::ScreenAspect() <= ShortDaysAspectLimit)
    node().SetActive(false);
}

void DailyChallengeRectDuplication::Describe(engine::Fields& fields) {
  fields("target", _target);
}

void DailyChallengeRectDuplication::OnRectChanged() {
  _target->SetPivot(node().Pivot());
  _target->SetAnchors(node().GetAnchors());
  _target->SetPosition(node().Position());
  _target->SetSizeDelta(node().SizeDelta());
}

namespace {

constexpr float PopupBackgroundOpacity = 0.6f;
constexpr float PopupBackgroundFadeSeconds = 0.3f;
constexpr float PopupSmallScale = 0.8f;

}  // namespace

void PopupDefaultAnimation::Describe(engine::Fields& fields) {
  fields("background", _background);
  fields("content", _content);
}

void PopupDefaultAnimation::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  constexpr base::Curve OvershootingCurve{0.23f, 1.56f, 0.57f, 1.24f};
  constexpr float FadeSeconds = 0.25f, GrowSeconds = 0.4f;
  ui::Run(showLogic);
  _content->node().SetScale(PopupSmallScale);
  engine::Sequence show = engine::MakeSequence(*this);
  show.Append(engine::FadeTo(*_background, PopupBackgroundOpacity, PopupBackgroundFadeSeconds)
                  .From(0.0f)
                  .SetEase(engine::Ease::Linear))
      .Join(engine::FadeTo(*_content, 1, FadeSeconds).From(0.0f).SetEase(engine::Ease::Linear))
      .Join(engine::ScaleTo(_content->node(), 1, GrowSeconds).SetEase(OvershootingCurve))
      .SetUnscaled()
      .OnComplete(std::move(onComplete));
  if (DailyChallengeScreencastSettings::IsScreencast) show.Complete();
}

void PopupDefaultAnimation::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  constexpr base::Curve ShrinkingCurve{0.64f, 0.04f, 0.35f, 1};
  constexpr float HideSeconds = 0.2f;
  engine::Sequence hide = engine::MakeSequence(*this);
  hide.Append(engine::FadeTo(*_background, 0, PopupBackgroundFadeSeconds).SetEase(engine::Ease::Linear))
      .Join(engine::FadeTo(*_content, 0, HideSeconds).SetEase(engine::Ease::Linear))
      .Join(engine::ScaleTo(_content->node(), PopupSmallScale, HideSeconds).SetEase(ShrinkingCurve))
      .SetUnscaled()
      .OnComplete([=] {
        ui::Run(hideLogic);
        ui::Run(onComplete);
      });
  if (DailyChallengeScreencastSettings::IsScreencast) hide.Complete();
}

}  // namespace daily
