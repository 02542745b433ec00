// What stays as it is, or changes, when Arabic turns a window around. Texts need nothing of this: they read
// forward in every window and begin at the right side.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/component.h"
#include "engine/text/text.h"

namespace ui {

// A part of a mirrored window that is turned back: a picture with letters or digits, a board. It keeps its
// place unless `mirrorsPosition`, which puts it where it stands in other languages, seen from its anchor.
class LocalizedNode final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // mirrorsPosition
  void OnCreate() override;

 private:
  void Turn();
  bool _mirrorsPosition = false;
  bool _isTurned = false;
};

// Another picture for Arabic on the node's Image.
class LocalizedImage final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // picture, arabicPicture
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

// Writes the lines of a wrapped Arabic text down as they stand, so that they stay when the text gets another
// place. Answers whether there were several. The text itself is shaped; none: the present one.
bool FixArabicLines(engine::Text& textField, bool isFixArabic, std::string_view text = {});

}  // namespace ui
