#include "features/countdown/screens/game_inter_animation.h"

#include "engine/motion/animate.h"

namespace countdown {

namespace {
constexpr float TimeFadeMainUi = 1;
constexpr float TimeFinished = 0.4f;
constexpr float GameAreaEndValue = 0.8f;

engine::Tween FadeEvenly(engine::OpacityGroup& group, float alpha, float seconds) {
  return engine::FadeTo(group, alpha, seconds).SetEase(engine::Ease::Linear);
}
}  // namespace

void GameInterAnimation::Setup(Setting setting, engine::OpacityGroup& mainUi, engine::OpacityGroup& gameArea,
                               base::Vec2) {
  _setting = std::move(setting);
  _mainUi = mainUi;
  _gameArea = gameArea;
}

engine::Sequence& GameInterAnimation::Begin(float mainUi, float gameArea) {
  _sequence.Kill();
  _mainUi->SetAlpha(mainUi);
  _gameArea->SetAlpha(gameArea);
  _gameArea->node().SetActive(true);
  return _sequence = engine::MakeSequence(*this);
}

void GameInterAnimation::Play() {
  Begin(1, 0)
      .Append(FadeEvenly(*_gameArea, GameAreaEndValue, TimeFadeMainUi))
      .Join(FadeEvenly(*_mainUi, 0, TimeFadeMainUi))
      .Append(FadeEvenly(*_gameArea, 1, TimeFinished))
      .OnComplete(_setting.OnInAnimationComplete);
}

void GameInterAnimation::PlayBack() {
  Begin(0, 1)
      .Append(FadeEvenly(*_gameArea, GameAreaEndValue, TimeFinished))
      .Append(FadeEvenly(*_mainUi, 1, TimeFadeMainUi))
      .Join(FadeEvenly(*_gameArea, 0, TimeFadeMainUi))
      .OnComplete([this] {
        Restore();
        if (_setting.OnOutAnimationComplete) _setting.OnOutAnimationComplete();
      });
}

// Makes everything visible again, including the game area, because it contains the board's background.
void GameInterAnimation::Restore() {
  if (_mainUi) _mainUi->SetAlpha(1);
  if (_gameArea) _gameArea->SetAlpha(1);
}

}  // namespace countdown
