// Puts a large picture into an image when the image starts, and lets go of it with the image: for what is
// seen rarely.
#pragma once

#include "engine/content/assets.h"
#include "engine/draw/image.h"

namespace ui {

class LazySpriteSetter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {  // sprite, image, unloads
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
