// Cameras define which part of the world is visible. The main camera always shows an area that is 10 units
// high and centred on the origin. Other cameras don't draw to the screen. They define what ui::RawImageUtils
// draws into a picture.
#pragma once

#include "base/colour.h"
#include "engine/scene/component.h"

namespace engine {

using base::Colour;

// If there are several main cameras, the screen gets the background colour of the one that was enabled last.
class Camera final : public Component {
 public:
  void Describe(Fields& fields) override;  // Fields: halfHeight, background, isMain
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

  bool IsMain() const { return _isMain; }
  float HalfHeight() const { return _halfHeight; }
  Colour Background() const { return _background; }
  void SetBackground(Colour colour);

 private:
  float _halfHeight = 5;
  Colour _background;
  bool _isMain = true;
};

}  // namespace engine
