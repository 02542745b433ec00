// Sets a large picture only when the image appears for the first time. With `unloads`, which is the default,
// it unloads the picture when its node is destroyed. Use it for pictures that are rarely seen.
#pragma once

#include "engine/content/assets.h"
#include "engine/draw/image.h"

namespace ui {

class LazySpriteSetter final : public engine::Component {
 public:
  // Fields: sprite, image, unloads
  void Describe(engine::Fields& fields) override {
    fields("sprite", _sprite);
    fields("image", _image);
    fields("unloads", _unloads);
  }
  void OnStart() override {
    if (_image) _image->SetPicture(_sprite);
  }
  void OnDestroy() override {
    if (_unloads && _sprite) engine().GetAssets().Unload(_sprite.Name());
  }

 private:
  engine::Asset<engine::Picture> _sprite;
  base::Ref<engine::Image> _image;
  bool _unloads = true;
};

}  // namespace ui
