// Components that take their look from the game's palette, for what a colour in the layout can't say: another
// key on tablets, a key set by code, a button whose text fades while it is pressed.
#pragma once

#include "base/enum_names.h"
#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/themes/palette.h"

namespace ui {

// The graphic of its node. A number that is no key leaves the colour as it is.
class GraphicThemeColor final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // color, colorTablet
  void OnCreate() override;
  PaletteColors Color() const { return _color; }
  void SetColor(PaletteColors color);

 private:
  void Recolour(const IPalette& palette);

  PaletteColors _color{};
  PaletteColors _colorTablet{};  // none: the same
};

// The image of its node has another picture in the dark theme.
class DarkPicture final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("name", _name); }
  void OnCreate() override;

 private:
  std::string _name;
  std::string _nameInOthers;
};

enum class ButtonType { DefaultButton = 0, TextButton = 1, SettingsButton = 2, WinTextButton = 3 };
constexpr auto NamesOf(ButtonType) {
  using enum ButtonType;
  return base::EnumNames<ButtonType>({{DefaultButton, "default"},
                                      {TextButton, "text"},
                                      {SettingsButton, "settings"},
                                      {WinTextButton, "winText"}});
}

// The states of a button, and the alphas of its text and icon while it is pressed.
class ButtonThemeColor final : public engine::Component,
                               public engine::IPointerDown,
                               public engine::IPointerUp {
 public:
  void Describe(engine::Fields& fields) override;  // button, text, icon, type, updateThemeColor
  void OnCreate() override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

 private:
  void Recolour(const IPalette& palette);

  base::Ref<engine::Button> _button;  // none: that of its node
  base::Ref<engine::Text> _text;
  base::Ref<engine::Image> _icon;
  ButtonType _type = ButtonType::DefaultButton;
  bool _updatesThemeColor = true;
  float _textPressedA = 1;
  std::optional<float> _textCurrentA;  // while it is pressed
};

}  // namespace ui
