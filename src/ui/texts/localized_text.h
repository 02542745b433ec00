// A text of the game's windows: in the player's language, in a style of the design, and arranged for the
// direction in which that language is written.
//
//   <LocalizedText key="main_menu_newgame" style="button" align="center capline" color="@Buttons_TextColor"/>
//   <LocalizedText style="value" align="center capline"/>            its text is set by code
//
//   level->SetKey("main_menu_level_number", 12);                     fills "{0}" and follows the language
//
// It takes all fields of Text. Where its place is too small it wraps, then shrinks a little.
#pragma once

#include "engine/text/text.h"
#include "ui/texts/fonts_controller.h"
#include "ui/texts/localization_controller.h"

namespace ui {

class LocalizedText : public engine::Text {
 public:
  // key, style, ownFont and ownSize (typeface or size are those written here, not the style's), shrink (the
  // smallest share of the size), hinduDigits (where the language has them)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnRectChanged() override;

  // Without a key the text is what code sets; taking the key away empties it.
  const std::string& Key() const { return _key; }
  template <class... Values>
  void SetKey(std::string key, const Values&... values) {
    _key = std::move(key);
    _values = {base::ToFormatValue(values)...};
    if (_key.empty()) SetText({});
    UpdateTextValue();
  }
  ProjectFontStyle FontStyle() const { return _style; }
  void SetFontStyle(ProjectFontStyle style);

  // For a module with texts and typefaces of its own, before the text is first shown.
  void SetControllers(LocalizationController& localization, FontsController& fonts);

  base::Signal<> Changed;  // the text or its typeface, by language, fonts or key

 private:
  void UpdateFonts();
  void UpdateTextValue();
  void UpdateAutoSize();

  std::string _key;
  std::vector<base::FormatValue> _values;
  ProjectFontStyle _style = ProjectFontStyle::BodyDefault;
  bool _hasOwnFont = false;
  bool _hasOwnSize = false;
  float _smallestShare = 0.85f;
  bool _usesHinduDigits = true;
  float _styleSize = 0;
  base::Ref<LocalizationController> _localization;
  base::Ref<FontsController> _fonts;
};

}  // namespace ui
