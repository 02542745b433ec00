// Sets the text and picture of a tutorial slide. The tournament settings contain the text's key, and whether
// to show the picture with stars or the one with a cup.
#pragma once

#include "engine/draw/image.h"
#include "ui/texts/localized_text.h"

namespace tournaments {

class TutorialSlideConfigurator final : public engine::Component {
 public:
  // Fields: text, index, image, stars, cup (if empty, the stars are shown)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnDestroy() override;

 private:
  base::Ref<ui::LocalizedText> _text;
  int _slideIndex = 0;
  base::Ref<engine::Image> _image;
  engine::Asset<engine::Picture> _spriteStars;
  engine::Asset<engine::Picture> _spriteCup;
};

}  // namespace tournaments
