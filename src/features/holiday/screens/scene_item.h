// An item that decorates the holiday scene.
#pragma once

#include "engine/draw/image.h"
#include "features/holiday/rules/field_settings.h"

namespace holiday {

class EventPreparationField;

// When a stage is shown, its lighting starts to change this many seconds after its objects start to appear.
inline constexpr float LightingAppearDelay = 1;
inline constexpr float LightingAppearDuration = 1;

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

}  // namespace holiday
