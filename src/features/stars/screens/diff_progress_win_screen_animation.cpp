#include "features/stars/screens/diff_progress_win_screen_animation.h"

#include <algorithm>

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/motion/animate.h"
#include "features/stars/rules/diff_progress_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace stars {

using core::ProjectContext;

// --- star

void DiffProgressWinScreenStar::SetActive(bool isActive, int index, std::function<void(int)> onComplete) {
  _sequence.Kill();
  node().SetActive(isActive);
  if (isActive) AnimateAppearance(index, std::move(onComplete));
}

void DiffProgressWinScreenStar::AnimateAppearance(int index, std::function<void(int)> onComplete) {
  constexpr float StartScale = 1.5f;
  constexpr float Duration = 0.25f;
  constexpr float DelayBetweenStars = 0.425f;
  _group->SetAlpha(0);
  node().SetScale(StartScale);
  _sequence = engine::MakeSequence(*this);
  _sequence.AppendInterval(Duration + DelayBetweenStars * static_cast<float>(index))
      .AppendCallback([index] {
        if (auto* sounds = ProjectContext::GetInstance<ui::PlaybackController>())
          sounds->PlaySound(
              base::Format("{0}_{1}", base::NameOf(base::SoundType::DiffProgressStar), index + 1));
      })
      .Append(engine::FadeTo(*_group, 1, Duration))
      .Append(engine::ScaleTo(node(), 1, Duration))
      .OnComplete([index, onComplete = std::move(onComplete)] { onComplete(index); });
}

// --- animation of all stars

void DiffProgressWinScreenAnimation::Describe(engine::Fields& fields) {
  fields("container", _starContainer);
  fields("defaultParticles", _defaultParticles);
  fields("boomParticles", _boomParticles);
  fields("space", _placeholder);
  fields("rays", _rays);
  fields("place", _starPlaces);
  fields("star", _stars);
}

void DiffProgressWinScreenAnimation::Show() {
  Show(ProjectContext::Get<DiffProgressController>().LastResolvedLevelStars());
}

void DiffProgressWinScreenAnimation::Show(int stars) {
  if (_earnedStars) return;
  _earnedStars = std::clamp(stars, 0, static_cast<int>(_stars.size()));
  const engine::Node& middleStar = _stars.at(_stars.size() / 2)->node();
  for (const auto& effect : {_boomParticles, _rays}) effect->SetWorldPosition(middleStar.WorldPosition());
}

// Input is disabled here instead of in Show(), because the player may first have to close an advertisement.
void DiffProgressWinScreenAnimation::Animate() {
  _isInputDisabled = _earnedStars > 0 && node().IsActive();
  if (_isInputDisabled) engine().GetInput().SetOn(false);
  _placeholder->SetActive(false);
  _defaultParticles->SetActive(false);
  _starContainer->SetActive(true);
  for (const auto& place : _starPlaces) place->SetActive(true);
  for (int i = 0; const auto& star : _stars) {
    const bool isEarned = i < _earnedStars;
    star->SetActive(isEarned, i, WhileAlive([this](int index) { OnStarAnimationComplete(index); }));
    ++i;
  }
}

void DiffProgressWinScreenAnimation::OnStarAnimationComplete(int index) {
  if (index + 1 != _earnedStars) return;
  _boomParticles->SetActive(true);
  RestoreInput();
}

void DiffProgressWinScreenAnimation::RestoreInput() {
  if (!_isInputDisabled) return;
  _isInputDisabled = false;
  engine().GetInput().SetOn(true);
}

// --- place of a star

void DiffProgressStarBackground::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields("darkPicture", _darkPicture);
}

void DiffProgressStarBackground::OnCreate() {
  const auto* themes = ProjectContext::GetInstance<ui::GameThemeManager>();
  if (themes && themes->CurrentTheme() == ui::ThemeState::Black) _image->SetPicture(_darkPicture);
}

}  // namespace stars
