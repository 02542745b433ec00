#include "features/countdown/screens/game_inter_animation.h"

#include "engine/motion/animate.h"

namespace countdown {

namespace {
constexpr float MainUiFadeDuration = 1;
constexpr float GameAreaFadeDuration = 0.4f;
constexpr float GameAreaAlphaBehindUi = 0.8f;

engine::Tween FadeLinearly(engine::OpacityGroup& group, float alpha, float seconds) {
  return engine::FadeTo(group, alpha, seconds).SetEase(engine::Ease::Linear);
}
}  // namespace

void GameInterAnimation::Setup(Setting setting, engine::OpacityGroup& mainUi, engine::OpacityGroup& gameArea,
                               base::Vec2) {
  _callbacks = std::move(setting);
  _mainUi = mainUi;
  _gameArea = gameArea;
}

engine::Sequence& GameInterAnimation::StartSequence(float mainUiAlpha, float gameAreaAlpha) {
  _sequence.Kill();
  _mainUi->SetAlpha(mainUiAlpha);
  _gameArea->SetAlpha(gameAreaAlpha);
  _gameArea->node().SetActive(true);
  return _sequence = engine::MakeSequence(*this);
}

void GameInterAnimation::Play() {
  const float mainUiAlpha = 1;
  const float gameAreaAlpha = 0;
  StartSequence(mainUiAlpha, gameAreaAlpha)
      .Append(FadeLinearly(*_gameArea, GameAreaAlphaBehindUi, MainUiFadeDuration))
      .Join(FadeLinearly(*_mainUi, 0, MainUiFadeDuration))
      .Append(FadeLinearly(*_gameArea, 1, GameAreaFadeDuration))
      .OnComplete(_callbacks.OnInAnimationComplete);
}

void GameInterAnimation::PlayBack() {
  const float mainUiAlpha = 0;
  const float gameAreaAlpha = 1;
  StartSequence(mainUiAlpha, gameAreaAlpha)
      .Append(FadeLinearly(*_gameArea, GameAreaAlphaBehindUi, GameAreaFadeDuration))
      .Append(FadeLinearly(*_mainUi, 1, MainUiFadeDuration))
      .Join(FadeLinearly(*_gameArea, 0, MainUiFadeDuration))
      .OnComplete([this] {
        RestoreOpacity();
        if (_callbacks.OnOutAnimationComplete) _callbacks.OnOutAnimationComplete();
      });
}

// Makes everything visible again. The game area must be visible because it contains the board's background.
void GameInterAnimation::RestoreOpacity() {
  if (_mainUi) _mainUi->SetAlpha(1);
  if (_gameArea) _gameArea->SetAlpha(1);
}

}  // namespace countdown
