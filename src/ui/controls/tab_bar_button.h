// A button on the tab bar, with an icon and a label. The active tab's button has a rounded background.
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
  // `x` is measured from the left edge of the tab bar. The button fills the bar's full height.
  void SetPositionInBar(float x, float width);

  // Uses the font size from the layout, or a smaller one if the label doesn't fit.
  void FitFont();
  float FontSize() const;
  void SetFontSize(float size);

 private:
  TabBarButtonType _type = TabBarButtonType::Empty;
  base::Ref<VardButton> _button;
  base::Ref<engine::Image> _icon;
  base::Ref<LocalizedText> _text;
  base::Ref<engine::Node> _activePill;
  float _fontSize = 12;
  float _extraButtonSpaceTablet = 70;
  base::Colour _activeColour;
  base::Colour _inactiveColour;
  bool _state = false;
  base::Subscription _onClick;
};

}  // namespace ui
