// Shows a string in the player's language, in one of the game's text styles.
//
//   <LocalizedText key="main_menu_newgame" style="button" align="center capline" color="@Buttons_TextColor"/>
//   <LocalizedText style="value" align="center capline"/>  without a key, code sets the text
//
//   level->SetKey("main_menu_level_number", 12);  // replaces "{0}" with 12, even after the language changes
//
// If the text is too large for its node, it is first wrapped and then shrunk a little.
#pragma once

#include "engine/text/text.h"
#include "ui/texts/fonts_controller.h"
#include "ui/texts/localization_controller.h"

namespace ui {

class LocalizedText : public engine::Text {
 public:
  // Fields, plus those of Text:
  //   key, style
  //   ownFont: use the typeface and size from the layout instead of the style's
  //   ownSize: use only the size from the layout
  //   shrink: the smallest allowed font size, as a fraction of the normal size
  //   shrinksFirst: shrink the text if this saves a line, for example in titles
  //   hinduDigits: use Hindu digits if the language has them
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnRectChanged() override;
  using Text::PreferredHeight;
  float PreferredHeight() const override;

  // Setting an empty key also clears the text.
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

  // For modules with their own strings and fonts. Call this before the text is first shown.
  void SetControllers(LocalizationController& localization, FontsController& fonts);

  base::Signal<> Changed;  // the text or its font has been updated

 private:
  void UpdateFonts();
  void UpdateTextValue();
  void UpdateAutoSize();

  std::string _key;
  std::vector<base::FormatValue> _values;
  ProjectFontStyle _style = ProjectFontStyle::BodyDefault;
  bool _keepsLayoutFont = false;
  bool _keepsLayoutSize = false;
  float _minimumFontScale = 0.85f;
  bool _shrinksFirst = false;
  bool _usesLanguageDigits = true;
  float _styleSize = 0;
  base::Ref<LocalizationController> _localization;
  base::Ref<FontsController> _fonts;
};

}  // namespace ui
