// A text on the screen, with tags, wrapping and sizes that can be asked for at any time.
//
//   <b> <#RRGGBB> <color=…> <alpha=#AA> <size=n> <mspace=n> <cspace=n> <voffset=n> <line-height=n> <space=n>
//
// Lines in the middle are made as even as their number allows; others are filled one after another.
//
// Code points are laid out from left to right as they stand: Arabic and Hebrew come shaped and in visual
// order; their lines are filled from the end, where such a text begins. A text reads forward also where its
// node is mirrored, and then begins at the other side. On a canvas one font unit is one canvas unit, outside
// it 0.1 local unit. Setting the same text again costs nothing.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/layout_system.h"
#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"
#include "engine/text/font.h"

namespace engine {

// Geometry: what is drawn stands in the middle, not the pen's advance.
enum class AlignX { Left, Center, Right, Justified, Flush, Geometry };
// Baseline: the first line stands on the middle. Midline: what is drawn has its middle there. Capline: the
// capitals have.
enum class AlignY { Top, Middle, Bottom, Baseline, Midline, Capline };
enum class Overflow { Show, Cut, Ellipsis };

struct TextLine {
  int first = 0;  // first visible character; tags are not counted
  int count = 0;  // trailing blanks and breaks included: all lines together are the whole text
  float height = 0;
  float width = 0;
};

class Text : public Graphic, public ILayoutElement {
 public:
  Text();
  ~Text() override;

  // text, font, size, autoSize (smallest largest), align ("center middle"), wrap, overflow, bold, margins,
  // letterSpacing, lineSpacing, tabular (digits of equal width), visible
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override;
  void OnColoursChanged() override { MarkMesh(); }
  void OnParentChanged() override;
  void BuildMesh(Mesh& mesh) override;
  bool DrawsSomething() const override;
  bool IsMeshOld() const override;
  AskedSize Ask(Axis axis) override;

  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);  // also from a buffer, without allocation
  void SetFont(std::string font);
  void SetFont(Font* font);  // one that has no name here, such as a downloaded one
  const std::string& FontName() const { return _font.Name(); }
  void SetSize(float size);
  float FontSize() const;  // the one found, with automatic size
  void SetAutoSize(float smallest, float largest);
  void SetBold(bool isBold);
  void SetAlign(AlignX x, AlignY y);
  AlignX GetAlignX() const { return _alignX; }
  AlignY GetAlignY() const { return _alignY; }
  void SetWrapping(bool wraps);
  bool Wraps() const { return _wraps; }
  void SetOverflow(Overflow overflow);
  void SetMargins(base::Insets margins);
  const base::Insets& Margins() const { return _margins; }
  void SetSpacing(float letters, float lines);  // in hundredths of the size
  void SetVisible(bool isVisible);              // apart from the node's own flag
  bool IsVisible() const { return _isVisible; }

  // In the node's units, like its size.
  float PreferredWidth() const;
  float PreferredHeight() const;  // at the present width
  float PreferredHeight(float width) const;
  const std::vector<TextLine>& Lines() const;
  bool Fits() const;   // into its node, without breaking a word
  bool IsCut() const;  // something doesn't fit and isn't shown

 private:
  struct Layout;
  Layout& Shaped() const;     // up to date with the text and its font; none of it without a font
  Layout& GetLayout() const;  // and with the size
  void MarkText(bool isShapeOld);
  float Unit() const;  // a font unit, in the node's units

  std::string _text;
  Asset<Font> _font{"fonts/manrope-semibold"};
  base::Ref<Font> _givenFont;
  float _size = 16;
  base::Vec2 _autoSize;  // smallest and largest; 0 0: off
  AlignX _alignX = AlignX::Left;
  AlignY _alignY = AlignY::Top;
  Overflow _overflow = Overflow::Show;
  base::Insets _margins;
  float _letterSpacing = 0;
  float _lineSpacing = 0;
  bool _isBold = false;
  bool _wraps = true;
  bool _isVisible = true;
  bool _isTabular = false;
  mutable std::unique_ptr<Layout> _layout;
};

}  // namespace engine
