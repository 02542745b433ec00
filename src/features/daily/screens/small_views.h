// Small components that the layouts of the daily challenge share.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/image.h"
#include "engine/motion/tween.h"
#include "engine/scene/component.h"
#include "ui/controls/turning.h"
#include "ui/windows/window.h"

namespace daily {

// A ring with round ends that fills clockwise.
class DailyChallengeProgressRing final : public engine::Component {
 public:
  // back, fill, end (turns with the fill), graphic (the filled part)
  void Describe(engine::Fields& fields) override;
  void SetProgress(float progress);  // at 0 only its ground is seen
  void SetColours(base::Colour filled, base::Colour back);

 private:
  base::Ref<engine::Image> _back;
  base::Ref<engine::Image> _fill;
  base::Ref<engine::Node> _end;
  std::vector<base::Ref<engine::Graphic>> _graphics;
};

// The gradient behind a star or a cup; it is lightest at the height of that.
class EveningSky final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // upper, lower
  void CentreOn(const engine::Node& prize);

 private:
  base::Ref<engine::Node> _upper;
  base::Ref<engine::Node> _lower;
};

// Its children swell and shrink one after another, until it is stopped.
class Flares final : public engine::Component {
 public:
  void Play();
  void Stop();
  void OnDisable() override { Stop(); }

 private:
  std::vector<engine::Tween> _swelling;
};

// For what only tablets and tall phones have room for.
class DailyChallengeObjectStateController final : public engine::Component {
 public:
  void OnCreate() override;
};

// Keeps another node placed exactly like its own.
class DailyChallengeRectDuplication final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // target
  void OnStart() override { OnRectChanged(); }
  void OnRectChanged() override;

 private:
  base::Ref<engine::Node> _target;
};

class DailyChallengeRotatingScript final : public ui::SteadyRotation {};

struct DailyChallengeScreencastSettings {
  static inline bool IsScreencast = false;  // popups come and go at once
};

// The card springs up over a darkening background, also while the game is paused.
class PopupDefaultAnimation final : public engine::Component,
                                    public ui::IShowAnimation,
                                    public ui::IHideAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // background, content
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;

 private:
  base::Ref<engine::Image> _background;
  base::Ref<engine::OpacityGroup> _content;
};

}  // namespace daily
