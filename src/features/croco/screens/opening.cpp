#include "features/croco/screens/opening.h"

#include "core/device/screen_utils.h"
#include "engine/motion/animate.h"
#include "features/croco/screens/scene/animation.h"
#include "ui/windows/window.h"

namespace croco {

void CrocoQuestEventScreenFader::Describe(engine::Fields& fields) {
  fields("cover", _cover);
  fields("hideTime", _hideFadeDuration);
  fields("hideEase", _hideFadeEase);
  fields("showTime", _showFadeDuration);
  fields("showEase", _showFadeEase);
}

void CrocoQuestEventScreenFader::PrepareToHide(bool useFader) {
  _tween.Kill();
  _cover->SetAlpha(1);
  _cover->node().SetActive(useFader);
}

void CrocoQuestEventScreenFader::LaunchHide(Action onComplete) {
  PrepareToHide(true);
  _tween = engine::FadeTo(*_cover, 0, _hideFadeDuration).SetEase(CreateCurve(_hideFadeEase));
  _tween.OnComplete([this, onComplete = std::move(onComplete)] {
    _cover->node().SetActive(false);
    ui::Run(onComplete);
  });
}

void CrocoQuestEventScreenFader::LaunchShow(Action onComplete) {
  PrepareToHide(true);
  _tween = engine::FadeTo(*_cover, 1, _showFadeDuration).From(0).SetEase(CreateCurve(_showFadeEase));
  _tween.OnComplete(std::move(onComplete));
}

void CrocoQuestEventScreenOpenAnimator::Describe(engine::Fields& fields) {
  fields("header", _header);
  fields("button", _button);
  fields("buttonYPhone", _finalButtonPositionYPhone);
  fields("buttonYTablet", _finalButtonPositionYTablet);
}

void CrocoQuestEventScreenOpenAnimator::ShowOpen(const OpeningAnimationSettings& settings) {
  const float finalButtonY =
      core::ScreenUtils::IsTablet() ? _finalButtonPositionYTablet : _finalButtonPositionYPhone;
  const base::Curve ease = CreateCurve(settings.ButtonHeaderShowEase);
  _button->node().SetY(finalButtonY - settings.ButtonShowOffset);
  engine::MakeSequence(*this)
      .Append(engine::FadeTo(*_header, 1, settings.HeaderShowDuration).From(0).SetEase(ease))
      .Insert(settings.ButtonShowDelay,
              engine::FadeTo(*_button, 1, settings.ButtonShowDuration).From(0).SetEase(ease))
      .Insert(settings.ButtonShowDelay,
              engine::MoveYTo(_button->node(), finalButtonY, settings.ButtonShowDuration).SetEase(ease));
}

}  // namespace croco
