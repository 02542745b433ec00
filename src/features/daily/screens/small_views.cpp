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
  fields("end", _end);
  fields("graphic", _graphics);
}

void DailyChallengeProgressRing::SetProgress(float progress) {
  _fill->SetFillAmount(progress);
  _end->SetRotation(-360 * progress);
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
  const float middle = std::clamp((corners[0].y + corners[1].y) / 2, 0.0f, 1.0f);
  _upper->SetAnchors({{0, middle}, {1, 1}});
  _lower->SetAnchors({{0, 0}, {1, middle}});
}

void Flares::Play() {
  constexpr float Smallest = 0.7f, Period = 2.4f, Step = 0.4f;
  Stop();
  for (engine::Node* flare : node().Children()) {
    flare->SetScale(Smallest);
    _tweens.push_back(engine::ScaleTo(*flare, 1, Period / 2)
                          .SetEase(engine::Ease::InOutSine)
                          .SetDelay(Step * static_cast<float>(_tweens.size()))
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
constexpr float PopupBackgroundFade = 0.3f;
constexpr float PopupSmallScale = 0.8f;

}  // namespace

void PopupDefaultAnimation::Describe(engine::Fields& fields) {
  fields("background", _background);
  fields("content", _content);
}

void PopupDefaultAnimation::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  constexpr base::Curve Overshooting{0.23f, 1.56f, 0.57f, 1.24f};
  ui::Run(showLogic);
  _content->node().SetScale(PopupSmallScale);
  engine::Sequence show = engine::MakeSequence(*this);
  show.Append(engine::FadeTo(*_background, PopupBackgroundOpacity, PopupBackgroundFade)
                  .From(0.0f)
                  .SetEase(engine::Ease::Linear))
      .Join(engine::FadeTo(*_content, 1, 0.25f).From(0.0f).SetEase(engine::Ease::Linear))
      .Join(engine::ScaleTo(_content->node(), 1, 0.4f).SetEase(Overshooting))
      .SetUnscaled()
      .OnComplete(std::move(onComplete));
  if (DailyChallengeScreencastSettings::IsScreencast) show.Complete();
}

void PopupDefaultAnimation::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  constexpr base::Curve Sinking{0.64f, 0.04f, 0.35f, 1};
  engine::Sequence hide = engine::MakeSequence(*this);
  hide.Append(engine::FadeTo(*_background, 0, PopupBackgroundFade).SetEase(engine::Ease::Linear))
      .Join(engine::FadeTo(*_content, 0, 0.2f).SetEase(engine::Ease::Linear))
      .Join(engine::ScaleTo(_content->node(), PopupSmallScale, 0.2f).SetEase(Sinking))
      .SetUnscaled()
      .OnComplete([=] {
        ui::Run(hideLogic);
        ui::Run(onComplete);
      });
  if (DailyChallengeScreencastSettings::IsScreencast) hide.Complete();
}

}  // namespace daily
