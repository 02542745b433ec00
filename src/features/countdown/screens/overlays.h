// The overlays that are made from layouts: a badge over the board that counts 3, 2, 1 or praises the player.
// Each is inactive between its uses.
#pragma once

#include "engine/canvas/canvas.h"
#include "features/countdown/screens/emotion_animators.h"
#include "game/window/window_features.h"
#include "ui/controls/rounded_progress_bar.h"
#include "ui/effects/particle_effect.h"
#include "ui/texts/localized_text.h"

namespace countdown {

class BaseGameInterAnimation : public engine::Component, public game::IGameInterAnimation {
 public:
  static constexpr int Seconds = 3;
  static constexpr float UiFadeDuration = 0.6f;

  void Describe(engine::Fields& fields) override;  // badge, followsBoard
  void Setup(Setting setting, engine::OpacityGroup& mainUi, engine::OpacityGroup& gameArea,
             base::Vec2 badgePosition) final;
  void Play() final;
  void PlayBack() final;
  void RepositionBadge(base::Vec2 position) final;
  void OnDestroy() override;

 protected:
  // Puts everything in its first state, and the coming in into the sequence.
  virtual void Fill(engine::Sequence& sequence) = 0;
  engine::Node& BadgeRect() const { return _badge->node(); }

  base::Ref<engine::OpacityGroup> _badge;
  base::Ref<engine::OpacityGroup> _mainUi;

 private:
  void End();

  bool _needToRepositionBadge = true;
  base::Vec2 _badgePosition;  // in the world
  Setting _setting;
  engine::Sequence _sequence;
  engine::Tween _fade;
};

// A ring that runs empty.
class GameInterAnimationV1 final : public BaseGameInterAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // background, ring, ringGroup, timer, circle (a list)

 private:
  void Fill(engine::Sequence& sequence) override;
  void ShowValue(float value);
  void ShowCircles(bool areShown);

  base::Ref<engine::OpacityGroup> _background;
  base::Ref<ui::RoundedProgressBar> _progressBar;
  base::Ref<engine::OpacityGroup> _progressBarGroup;
  base::Ref<engine::OpacityGroup> _timerText;
  std::vector<base::Ref<engine::Node>> _circles;  // the ring's round ends
};

// Comes down from above, with a spinner that turns once for each number.
class GameInterAnimationV3 final : public BaseGameInterAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // background, timer, timerGroup, loader, restY

 private:
  void Fill(engine::Sequence& sequence) override;

  base::Ref<engine::OpacityGroup> _background;
  base::Ref<engine::Text> _timerText;
  base::Ref<engine::OpacityGroup> _timerGroup;
  base::Ref<engine::Node> _loader;
  float _restY = 0;
};

// A word of praise from one of the characters, who take turns, and confetti.
class GameInterAnimationV4 final : public BaseGameInterAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // message, confetti, character (a list)
  void OnEnable() override;

 private:
  void Fill(engine::Sequence& sequence) override;

  base::Ref<ui::LocalizedText> _messageText;
  base::Ref<ui::ParticleEffect> _confetti;
  std::vector<base::Ref<BaseEmotionAnimator>> _characters;
  base::Ref<BaseEmotionAnimator> _character;
  std::size_t _nextCharacter = 0;
};

}  // namespace countdown
