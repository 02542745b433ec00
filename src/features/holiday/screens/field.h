// The holiday scene's background, and the items that decorate the scene.
#pragma once

#include "engine/draw/image.h"
#include "features/holiday/rules/field_settings.h"

namespace holiday {

class EventPreparationField final : public engine::Component {
 public:
  // Fields: centre, left, right. The pivots of `left` and `right` are at the edge that touches the centre.
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { ConfigureFieldLayout(); }

  void Init(const EventPreparationFieldSettings& settings, const EventPreparationFieldTabletSettings& sides);
  void SetMaterial(const std::shared_ptr<engine::Material>& material);
  base::Signal<> LayoutChanged;

  float BgScaleFactor() const { return _scale; }  // canvas units per unit of the background picture
  base::Vec2 CentreSize() const { return _centre->node().Size(); }
  base::Vec2 LandscapeSize() const { return _landscapeSize * _scale; }

 private:
  void ConfigureFieldLayout();

  base::Ref<engine::Image> _centre;
  base::Ref<engine::Image> _left;
  base::Ref<engine::Image> _right;
  base::Vec2 _landscapeSize;
  float _scale = 1;
};

class EventPreparationItem final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: image

  void Init(const EventPreparationItemSettings& settings);
  void PlaceInField(const EventPreparationField& field);
  void ResetColor() { _image->SetColour(_settings.Color); }

  const EventPreparationItemSettings& Settings() const { return _settings; }
  engine::Image& Image() const { return *_image; }
  bool IsLightSource() const { return _settings.Animation == AnimationType::Lighting; }
  base::Vec2 PictureSize() const;
  base::Vec2 WorldCentre() const;

  engine::Tween GetShowTween() {
    return IsLightSource() ? CreateFadeTween(Visibility::Shown) : CreateBlinkTween(Visibility::Shown);
  }
  // The node stays active after the tween.
  engine::Tween GetHideTween() {
    return IsLightSource() ? CreateFadeTween(Visibility::Hidden) : CreateBlinkTween(Visibility::Hidden);
  }
  engine::Tween GetReplaceTween();  // for an item that replaces a hidden one

 private:
  enum class Visibility { Hidden, Shown };
  engine::Tween CreateColourTween(Visibility endState, float seconds);
  engine::Tween CreateBlinkTween(Visibility endState);
  engine::Tween CreateFadeTween(Visibility endState);

  base::Ref<engine::Image> _image;
  EventPreparationItemSettings _settings;
};

// When a stage is shown, its lighting starts to change this many seconds after its objects start to appear.
inline constexpr float LightingAppearDelay = 1;
inline constexpr float LightingAppearDuration = 1;

}  // namespace holiday
