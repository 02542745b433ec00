// The stars of a won level, in the board's place on the win screen: they drop into their places one after
// another, and the last one bursts. Meanwhile the game takes no input.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/image.h"
#include "menu/win/win_features.h"

namespace stars {

class DiffProgressWinScreenStar final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("group", _group); }
  void SetActive(bool isActive, int index, std::function<void(int index)> onComplete);

 private:
  base::Ref<engine::OpacityGroup> _group;
  engine::Sequence _sequence;
};

class DiffProgressWinScreenAnimation final : public engine::Component, public menu::IWinScreenCelebration {
 public:
  // container, defaultParticles, boomParticles, space, rays, place (list), star (list)
  void Describe(engine::Fields& fields) override;
  void OnDisable() override { GiveInputBack(); }

  void Show() override;  // those of the level just won
  void Show(int stars);  // only the first time
  void Animate() override;
  void Hide() { _starContainer->SetActive(false); }

 private:
  void OnStarAnimationComplete(int index);
  void GiveInputBack();

  base::Ref<engine::Node> _starContainer;
  base::Ref<engine::Node> _defaultParticles;
  base::Ref<engine::Node> _boomParticles;
  base::Ref<engine::Node> _space;  // stands for the stars until they come
  base::Ref<engine::Node> _rays;
  std::vector<base::Ref<engine::Node>> _starPlaces;
  std::vector<base::Ref<DiffProgressWinScreenStar>> _stars;
  int _count = -1;
  bool _holdsInput = false;
};

// Particles that don't play again when their screen comes back.
class DiffProgressParticles final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("particles", _particles); }
  void OnDisable() override {
    if (_particles) _particles->SetActive(false);
  }

 private:
  base::Ref<engine::Node> _particles;
};

// The empty place of a star, which has another picture in the dark theme.
class DiffProgressStarBackground final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // image, darkPicture
  void OnCreate() override;

 private:
  base::Ref<engine::Image> _image;
  engine::Asset<engine::Picture> _darkPicture;
};

}  // namespace stars
