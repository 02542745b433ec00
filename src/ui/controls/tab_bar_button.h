// A button of the tab bar: an icon and a label, with a rounded background if its tab is active.
#pragma once

#include "base/terms/global_signals.h"
#include "engine/scene/fields.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Image;
}

namespace ui {

class LocalizedText;

using base::TabBarButtonType;

class TabBarButton final : public engine::Component {
 public:
  // Fields: button, icon, text, pill, fontSize, extraSpaceTablet, activeColour, inactiveColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { SetState(_state); }

  void Setup(TabBarButtonType type, const std::string& icon, const std::string& textKey);
  TabBarButtonType Type() const { return _type; }
  bool State() const { return _state; }  // whether its tab is active
  void SetState(bool isActive);
  void SetAvailable(bool isAvailable) { _button->SetInteractable(isAvailable); }

  void OnSubscribe(std::function<void(TabBarButtonType)> onClick);
  void OnUnsubscribe() { _onClick.Dispose(); }

  float GetPreferredWidth() const;
  // `x` is measured from the left edge of the bar. The button gets the full height of the bar.
  void Place(float x, float width);

  // FitFont uses the designed font size, or a smaller one if the label would be too wide. SetFontSize sets an
  // exact size.
  void FitFont();
  float FontSize() const;
  void SetFontSize(float size);

 private:
  TabBarButtonType _type = TabBarButtonType::Empty;
  base::Ref<VardButton> _button;
  base::Ref<engine::Image> _icon;
  base::Ref<LocalizedText> _text;
  base::Ref<engine::Node> _pill;
  float _fontSize = 12;
  float _extraButtonSpaceTablet = 70;
  base::Colour _enabledColour;
  base::Colour _disabledColour;
  bool _state = false;
  base::Subscription _onClick;
};

}  // namespace ui
