// In Arabic, the game mirrors whole windows. These components undo this for a single node, or replace its
// picture. Text doesn't need them.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/component.h"
#include "engine/text/text.h"

namespace ui {

// Mirrors a node inside a mirrored window, so that its content looks the same as in other languages. Use this
// for boards and for pictures with letters. If `mirrorsPosition` is set, the node also moves to the other
// side of its anchor.
class LocalizedNode final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: mirrorsPosition, turned
  void OnCreate() override;

 private:
  void Mirror();
  bool _mirrorsPosition = false;
  bool _isMirrored = false;
};

// Shows a different picture in the node's Image if the game's language is Arabic.
class LocalizedImage final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: picture, arabicPicture
  void OnCreate() override;

 private:
  void UpdatePicture();
  engine::Asset<engine::Picture> _defaultSprite;
  engine::Asset<engine::Picture> _arabicSprite;
};

// --- Currently unused

constexpr engine::AlignX InvertHorizontalTextAlignment(engine::AlignX alignment) {
  using enum engine::AlignX;
  if (alignment == Left) return Right;
  if (alignment == Right) return Left;
  return alignment;
}

// Replaces the automatic line breaks in Arabic text with fixed ones, so that they stay the same when the text
// is resized. Uses the current text if `text` is empty; otherwise, `text` must already be shaped (see
// ShapeArabic). Returns true if the text has several lines. Does nothing if `isFixArabic` is false.
bool FixArabicLines(engine::Text& textField, bool isFixArabic, std::string_view text = {});

}  // namespace ui
