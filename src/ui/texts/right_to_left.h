// Components for windows that are mirrored in Arabic: they mirror a node back, or change its picture. Texts
// don't need them, because they stay readable in a mirrored window.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/component.h"
#include "engine/text/text.h"

namespace ui {

// Mirrors its node back if the window is mirrored. Use it for example for boards and for pictures with
// letters or digits. The node stays where the mirrored window puts it. With `mirrorsPosition`, it moves to
// the other side of its anchor, as in other languages.
class LocalizedNode final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: mirrorsPosition, turned
  void OnCreate() override;

 private:
  void Mirror();
  bool _mirrorsPosition = false;
  bool _isMirrored = false;
};

// Gives the Image on its node a different picture in Arabic.
class LocalizedImage final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: picture, arabicPicture
  void OnCreate() override;

 private:
  void Apply();
  engine::Asset<engine::Picture> _defaultSprite;
  engine::Asset<engine::Picture> _arabicSprite;
};

constexpr engine::AlignX InvertHorizontalTextAlignment(engine::AlignX alignment) {
  using enum engine::AlignX;
  return alignment == Left ? Right : alignment == Right ? Left : alignment;
}

// Inserts the current line breaks into a wrapped Arabic text, so that they stay when the size of the text
// changes. If `text` is empty, it uses the current text; otherwise `text` must already be shaped. Returns
// whether the text has several lines.
bool FixArabicLines(engine::Text& textField, bool isFixArabic, std::string_view text = {});

}  // namespace ui
