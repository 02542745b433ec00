// Loads the picture of an Image component only when the node is first shown. If the current theme replaces
// this picture, loads the replacement instead. Unloads the picture when the node is destroyed, unless
// `unloads` is false. Use this for large pictures that players rarely see.
#pragma once

#include "engine/content/assets.h"
#include "engine/draw/image.h"
#include "ui/themes/theme_manager.h"

namespace ui {

class LazySpriteSetter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {
    fields("sprite", _sprite);
    fields("image", _image);
    fields("unloads", _unloads);
  }
  void OnStart() override {
    _sprite.SetName(ThemeManager::FindThemedPicture(_sprite.Name()));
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
