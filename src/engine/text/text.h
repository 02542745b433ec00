// A text on the screen, with tags, wrapping and sizes that can be asked for at any time.
//
//   <b> <#RRGGBB> <color=…> <alpha=#AA> <size=n> <mspace=n> <cspace=n> <voffset=n> <line-height=n> <space=n>
//
// Code points are laid out from left to right as they stand: Arabic and Hebrew come shaped and in visual
// order. On a canvas one font unit is one canvas unit, outside it 0.1 local unit. Setting the same text again
// costs nothing.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"
#include "engine/text/font.h"

namespace engine {

enum class AlignX { Left, Center, Right, Justified, Flush, Geometry };
enum class AlignY { Top, Middle, Bottom, Baseline, Midline, Capline };
enum class Overflow { Show, Cut, Ellipsis };

struct TextLine {
  int first = 0;  // first visible character; tags are not counted
  int count = 0;  // trailing blanks and breaks included: all lines together are the whole text
  float height = 0;
  float width = 0;
};

class Text : public Graphic {
 public:
  // text, font, size, autoSize (min max), align, wrap, overflow, bold, margins, letterSpacing, lineSpacing,
  // tabular (digits of equal width), visible
  void Describe(Fields& fields) override;
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;
  void OnRectChanged() override;

  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);  // also from a buffer, without allocation
  void SetFont(std::string font);
  const std::string& FontName() const { return _font.Name(); }
  void SetSize(float size);
  float FontSize() const;  // the one found, with automatic size
  void SetAutoSize(float smallest, float largest);
  void SetBold(bool isBold);
  void SetAlign(AlignX x, AlignY y);
  AlignX GetAlignX() const { return _alignX; }
  AlignY GetAlignY() const { return _alignY; }
  void SetWrapping(bool wraps);
  void SetOverflow(Overflow overflow);
  void SetMargins(base::Insets margins);
  void SetSpacing(float letters, float lines);  // in hundredths of the size
  void SetVisible(bool isVisible);              // apart from the node's own flag
  void SetTabular(bool isTabular);

  float PreferredWidth() const;
  float PreferredHeight() const;  // at the present width
  float PreferredHeight(float width) const;
  const std::vector<TextLine>& Lines() const;
  bool IsCut() const;

  struct Layout;  // see text_layout.h

 private:
  const Layout& GetLayout() const;

  std::string _text;
  Asset<Font> _font{"fonts/manrope-semibold"};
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
  mutable std::shared_ptr<Layout> _layout;
};

}  // namespace engine
