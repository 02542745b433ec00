#include "ui/themes/themed_components.h"

#include "engine/engine.h"

namespace ui {

void ThemedComponent::OnEnable() {
  if (ThemeManager* themes = ThemeManager::Instance())
    _themeSubscription = themes->OnThemeChanged.Subscribe([this] { Apply(); });
  Apply();
}

void ThemedComponent::Apply() {
  const ThemeManager* themes = ThemeManager::Instance();
  if (!themes || themes->Theme() == _theme) return;
  OnApply(*themes);
  _theme = themes->Theme();
}

// --- a key and the object that it changes

void ThemedColorData::Describe(engine::Fields& fields) {
  fields.Optional("graphic", Graphic);
  fields("key", Key);
  fields("useAlpha", UseAlpha);
}

void ThemedColorData::Apply(const ThemeManager& themes) const {
  const auto colour = Graphic ? themes.GetColor(Key) : std::nullopt;
  if (colour) Graphic->SetColour(UseAlpha ? *colour : colour->WithAlpha(Graphic->Alpha()));
}

void ThemedSpriteData::Describe(engine::Fields& fields) {
  fields("image", Image);
  fields("key", Key);
  fields("setNativeSize", IsSetNativeSize);
  fields("usePpu", UsePPU);
}

void ThemedSpriteData::Apply(const ThemeManager& themes) const {
  const auto sprite = Image ? themes.GetSprite(Key) : std::nullopt;
  if (!sprite) return;
  Image->SetPicture(sprite->Value);
  if (UsePPU) Image->SetSliceScale(sprite->PPUMultiplier == 0 ? 1 : sprite->PPUMultiplier);
  if (IsSetNativeSize) Image->SetNativeSize();
}

void ThemedStateData::Describe(engine::Fields& fields) {
  fields("object", Object);
  fields("component", Component);
  fields("key", Key);
}

void ThemedStateData::Apply(const ThemeManager& themes) const {
  const auto state = Object ? themes.GetState(Key) : std::nullopt;
  if (!state) return;
  if (Component.empty()) return Object->SetActive(*state);
  const engine::Types& types = Object->engine().GetTypes();
  for (const auto& component : Object->Components())
    if (types.NameOf(component->Type()) == Component) component->SetEnabled(*state);
}

// --- components for a single object

void ThemedColor::OnApply(const ThemeManager& themes) {
  if (!_data.Graphic) _data.Graphic = node().GetInChildren<engine::Graphic>();
  if (!_data.Graphic)
    base::LogError(node().Path(), "[ThemeManager] ThemedColor. Try Apply without graphic object");
  _data.Apply(themes);
}

void ThemedSprite::OnApply(const ThemeManager& themes) {
  if (!_data.Image) _data.Image = node().GetInChildren<engine::Image>();
  if (!_data.Image) base::LogError(node().Path(), "[ThemeManager] ThemedSprite. Try Apply without image");
  _data.Apply(themes);
}

void ThemeButtonProperty::Describe(engine::Fields& fields) {
  fields("state", State);
  fields("key", Key);
  fields("useAlpha", UseAlpha);
}

void ThemedButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("property", _properties);
}

void ThemedButton::OnApply(const ThemeManager& themes) {
  if (!_button) return;
  engine::StateColours colours = _button->Colours();
  // indexed by engine::ControlState
  const std::array colourOfState{&colours.normal, &colours.highlighted, &colours.pressed, &colours.selected,
                                 &colours.disabled};
  for (const ThemeButtonProperty& property : _properties) {
    base::Colour& colour = *colourOfState[static_cast<std::size_t>(property.State)];
    if (const auto themeColour = themes.GetColor(property.Key))
      colour = property.UseAlpha ? *themeColour : themeColour->WithAlpha(colour.a);
  }
  _button->SetColours(colours);
}

}  // namespace ui
