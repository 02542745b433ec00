// How a banner comes, goes and changes its face. Each call first ends the last one, callback included.
#pragma once

#include "base/signal.h"
#include "engine/canvas/canvas.h"
#include "ui/windows/window.h"

namespace menu {

class IBannerAnimation {
 public:
  virtual ~IBannerAnimation() = default;
  virtual void Show(bool animated, ui::Action callback) = 0;
  virtual void Hide(bool animated, ui::Action callback) = 0;
  virtual void DoFinalize() = 0;  // what is under way jumps to its end
};

class BannerAnimation : public IBannerAnimation {
 public:
  ~BannerAnimation() override { _sequence.Kill(); }
  void Show(bool animated, ui::Action callback) final;
  void Hide(bool animated, ui::Action callback) final;
  void DoFinalize() final { _sequence.Complete(); }
  // Fades out, puts `to` in the place of `from`, and fades in.
  void ChangeView(engine::Node& from, engine::Node& to, ui::Action activateToObject, ui::Action callback);

  base::Signal<> BannerShown;   // as it begins to appear
  base::Signal<> BannerHidden;  // when it has gone

 protected:
  // Without a group the first one in the banner is taken; with none at all nothing fades.
  BannerAnimation(engine::Node& banner, engine::OpacityGroup* group, float seconds);
  virtual void AddEntrance(engine::Sequence& sequence) = 0;

  base::Ref<engine::Node> _banner;
  base::Ref<engine::OpacityGroup> _group;
  const float _seconds;

 private:
  engine::Sequence& Begin();
  void SetShown(bool isShown);

  engine::Sequence _sequence;
};

// Fades in while it shrinks to its size, in 0.8 s.
class DefaultBannerAnimation final : public BannerAnimation {
 public:
  explicit DefaultBannerAnimation(engine::Node& banner, engine::OpacityGroup* group = nullptr)
      : BannerAnimation(banner, group, 0.8f) {}

 private:
  void AddEntrance(engine::Sequence& sequence) override;
};

// Grows a little past its size, in 0.3 s.
class BannerAnimationWithCallbacks final : public BannerAnimation {
 public:
  explicit BannerAnimationWithCallbacks(engine::Node& banner, engine::OpacityGroup* group = nullptr)
      : BannerAnimation(banner, group, 0.3f) {}

 private:
  void AddEntrance(engine::Sequence& sequence) override;
};

}  // namespace menu
