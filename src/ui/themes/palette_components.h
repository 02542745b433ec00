// Components that apply theme colours. Use them if naming a colour in the layout isn't enough, for example
// for a different colour on tablets.
#pragma once

#include <array>

#include "base/enum_names.h"
#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/themes/palette.h"

namespace ui {

// Applies a theme colour to the graphic on the same node.
class GraphicThemeColor final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: color, colorTablet
  void OnCreate() override;
  PaletteColors Color() const { return _color; }
  void SetColor(PaletteColors color);

 private:
  void Recolour(const Palette& palette);

  PaletteColors _color{};
  PaletteColors _colorTablet{};  // 0 means the same as `_color`
};

// Shows a different picture in the Image on the same node while one of these themes is selected. A theme
// without a picture uses the one of the Image.
class ThemePictures final : public engine::Component {
 public:
  using Names = std::array<std::string, base::GetEnumValues<ThemeState>().size()>;  // indexed by ThemeState

  void Describe(engine::Fields& fields) override;  // Fields: sepia, black, color
  void OnCreate() override;
  const Names& PictureNames() const { return _names; }

 private:
  Names _names;
};

enum class ButtonType { DefaultButton = 0, TextButton = 1, SettingsButton = 2, WinTextButton = 3 };
constexpr auto NamesOf(ButtonType) {
  using enum ButtonType;
  return base::EnumNames<ButtonType>({{DefaultButton, "default"},
                                      {TextButton, "text"},
                                      {SettingsButton, "settings"},
                                      {WinTextButton, "winText"}});
}

// Sets the colours of a button, and fades its text and icon while it is pressed. Without `updateThemeColor`,
// it only fades them.
class ButtonThemeColor final : public engine::Component,
                               public engine::IPointerDown,
                               public engine::IPointerUp {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, text, icon, type, updateThemeColor
  void OnCreate() override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

 private:
  void Recolour(const Palette& palette);

  base::Ref<engine::Button> _button;  // defaults to the button on this node
  base::Ref<engine::Text> _text;
  base::Ref<engine::Image> _icon;
  ButtonType _type = ButtonType::DefaultButton;
  bool _recoloursButton = true;
  float _pressedAlpha = 1;
  // The alpha before the press, or std::nullopt while the button isn't pressed.
  std::optional<float> _alphaBeforePress;
};

}  // namespace ui
