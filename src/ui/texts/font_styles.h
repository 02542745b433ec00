// Defines the game's text styles and, for each group of languages, their fonts and sizes.
//
//   <LocalizedText key="common_ok" style="button"/>
#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/enum_names.h"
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

// Short names for the most important styles. The comments give the font size and typical uses.
constexpr auto NamesOf(ProjectFontStyle) {
  using enum ProjectFontStyle;
  return base::EnumNames<ProjectFontStyle>({
      {Caption1Default, "caption"},      // 12, tab labels and level information
      {Caption1Bold, "badge"},           // 12, small badges
      {FootnoteDefault, "explanation"},  // 13, secondary text
      {FootnoteMedium, "label"},         // 13, button labels
      {SubheadlineBold, "section"},      // 15, section titles and small buttons
      {BodyDefault, "body"},             // 16, longer text
      {BodyItalic, "row"},               // 16, list rows
      {BodyBold, "value"},               // 16, numbers and results
      {CalloutBold, "item"},             // 17, list titles and smaller buttons
      {HeadlineBold, "button"},          // 19, large buttons
      {Title3Bold, "figure"},            // 24, large numbers
      {Title2Bold, "title"},             // 22, window titles
      {Title1Bold, "largeTitle"},        // 26, window titles on tablets
      {LargeTitleBold, "pauseTitle"},    // 32, title of the pause screen
      {ExtraTitleBold, "winTitle"},      // 36, title of the win screen
      {BodyBoldItalic, "BodyBoldItalic"},
      {BodyBlack, "BodyBlack"},
      {CalloutDefault, "CalloutDefault"},
      {CalloutItalic, "CalloutItalic"},
      {CalloutBoldItalic, "CalloutBoldItalic"},
      {CalloutBlack, "CalloutBlack"},
      {Caption1Italic, "Caption1Italic"},
      {Caption1BoldItalic, "Caption1BoldItalic"},
      {Caption2Default, "Caption2Default"},
      {Caption2Bold, "Caption2Bold"},
      {Caption2Italic, "Caption2Italic"},
      {Caption2BoldItalic, "Caption2BoldItalic"},
      {Caption3Medium, "Caption3Medium"},
      {FootnoteBold, "FootnoteBold"},
      {FootnoteItalic, "FootnoteItalic"},
      {FootnoteBoldItalic, "FootnoteBoldItalic"},
      {LargeTitleDefault, "LargeTitleDefault"},
      {HeadlineBoldItalic, "HeadlineBoldItalic"},
      {SubheadlineDefault, "SubheadlineDefault"},
      {SubheadlineItalic, "SubheadlineItalic"},
      {SubheadlineBoldItalic, "SubheadlineBoldItalic"},
      {Title1Default, "Title1Default"},
      {Title2Default, "Title2Default"},
      {Title3Default, "Title3Default"},
  });
}

// The font, size and spacing of a text style.
struct StyledFont {
  ProjectFontStyle Style = ProjectFontStyle::BodyDefault;
  engine::Asset<engine::Font> Face;
  float FontSize = 16;
  float LineHeight = 24;  // distance between two baselines
  float CharSpace = 0;    // additional space between characters, in hundredths of the font size

  void Describe(engine::Fields& fields);  // Fields: style, face, size, line, letterSpacing
  // Returns the additional line spacing that this font needs to reach LineHeight, in hundredths of the font
  // size.
  float LineSpace() const;
  // Sets the font and, if `withSettings` is true, also the size and the spacing.
  void ApplyTo(engine::Text& text, bool withSettings) const;
};

// All text styles for a group of languages that use the same fonts.
struct FontFile {
  static constexpr std::string_view RecordName = "FontFile";

  std::vector<StyledFont> Fonts;
  void Describe(engine::Fields& fields);  // Fields: font (list)
};

}  // namespace ui
