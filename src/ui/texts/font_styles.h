// The text styles of the game and the typefaces in which a group of languages shows them.
//
//   <LocalizedText key="common_ok" style="button"/>
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/scene/fields.h"
#include "engine/text/text.h"

namespace ui {

enum class ProjectFontStyle {
  BodyDefault = 0,
  BodyBold = 1,
  BodyItalic = 2,
  BodyBoldItalic = 3,
  BodyBlack = 4,
  CalloutDefault = 5,
  CalloutBold = 6,
  CalloutItalic = 7,
  CalloutBoldItalic = 8,
  CalloutBlack = 9,
  Caption1Default = 10,
  Caption1Bold = 11,
  Caption1Italic = 12,
  Caption1BoldItalic = 13,
  Caption2Default = 14,
  Caption2Bold = 15,
  Caption2Italic = 16,
  Caption2BoldItalic = 17,
  Caption3Medium = 18,
  FootnoteDefault = 19,
  FootnoteBold = 20,
  FootnoteItalic = 21,
  FootnoteBoldItalic = 22,
  FootnoteMedium = 23,
  LargeTitleDefault = 24,
  LargeTitleBold = 25,
  ExtraTitleBold = 26,
  HeadlineBold = 27,
  HeadlineBoldItalic = 28,
  SubheadlineDefault = 29,
  SubheadlineBold = 30,
  SubheadlineItalic = 31,
  SubheadlineBoldItalic = 32,
  Title1Default = 33,
  Title1Bold = 34,
  Title2Default = 35,
  Title2Bold = 36,
  Title3Default = 37,
  Title3Bold = 38,
};

// Those that the screens are made of have short names.
constexpr auto EnumNames(ProjectFontStyle*) {
  using enum ProjectFontStyle;
  return std::array{
      std::pair{"caption", Caption1Default},      // 12  labels of tabs and facts
      std::pair{"badge", Caption1Bold},           // 12
      std::pair{"explanation", FootnoteDefault},  // 13  second lines
      std::pair{"label", FootnoteMedium},         // 13  tools
      std::pair{"section", SubheadlineBold},      // 15  small titles and buttons
      std::pair{"body", BodyDefault},             // 16  running text
      std::pair{"row", BodyItalic},               // 16  rows of lists
      std::pair{"value", BodyBold},               // 16  facts
      std::pair{"item", CalloutBold},             // 17  titles in lists, smaller buttons
      std::pair{"button", HeadlineBold},          // 19
      std::pair{"figure", Title3Bold},            // 24  statistics
      std::pair{"title", Title2Bold},             // 22  windows
      std::pair{"largeTitle", Title1Bold},        // 26  windows of tablets
      std::pair{"pauseTitle", LargeTitleBold},    // 32
      std::pair{"winTitle", ExtraTitleBold},      // 36
      std::pair{"BodyBoldItalic", BodyBoldItalic},
      std::pair{"BodyBlack", BodyBlack},
      std::pair{"CalloutDefault", CalloutDefault},
      std::pair{"CalloutItalic", CalloutItalic},
      std::pair{"CalloutBoldItalic", CalloutBoldItalic},
      std::pair{"CalloutBlack", CalloutBlack},
      std::pair{"Caption1Italic", Caption1Italic},
      std::pair{"Caption1BoldItalic", Caption1BoldItalic},
      std::pair{"Caption2Default", Caption2Default},
      std::pair{"Caption2Bold", Caption2Bold},
      std::pair{"Caption2Italic", Caption2Italic},
      std::pair{"Caption2BoldItalic", Caption2BoldItalic},
      std::pair{"Caption3Medium", Caption3Medium},
      std::pair{"FootnoteBold", FootnoteBold},
      std::pair{"FootnoteItalic", FootnoteItalic},
      std::pair{"FootnoteBoldItalic", FootnoteBoldItalic},
      std::pair{"LargeTitleDefault", LargeTitleDefault},
      std::pair{"HeadlineBoldItalic", HeadlineBoldItalic},
      std::pair{"SubheadlineDefault", SubheadlineDefault},
      std::pair{"SubheadlineItalic", SubheadlineItalic},
      std::pair{"SubheadlineBoldItalic", SubheadlineBoldItalic},
      std::pair{"Title1Default", Title1Default},
      std::pair{"Title2Default", Title2Default},
      std::pair{"Title3Default", Title3Default},
  };
}

// One style in one typeface.
struct StyledFont {
  ProjectFontStyle Style = ProjectFontStyle::BodyDefault;
  engine::Asset<engine::Font> Face;
  float FontSize = 16;
  float LineHeight = 24;  // from one baseline to the next
  float CharSpace = 0;    // in hundredths of the size

  void Describe(engine::Fields& fields);  // style, face, size, line, letterSpacing
  float LineSpace() const;                // what the typeface lacks of that height, in hundredths of the size
  // Only the typeface, or also everything else; what sizes itself keeps its smallest share of the size.
  void ApplyTo(engine::Text& text, bool withSettings) const;
};

// All styles for the languages that share their typefaces.
struct FontFile {
  static constexpr std::string_view RecordName = "FontFile";

  std::vector<StyledFont> Fonts;
  void Describe(engine::Fields& fields);  // font (list)
};

}  // namespace ui
