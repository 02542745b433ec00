// One tab: an icon, a label, and a pill behind them while it is the active one.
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
  // button, icon, text, pill, fontSize, extraSpaceTablet, and the colours activeColour, inactiveColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { SetState(_state); }

  void Setup(TabBarButtonType type, const std::string& icon, const std::string& textKey);
  TabBarButtonType Type() const { return _type; }
  bool State() const { return _state; }  // whether it is the active one
  void SetState(bool isActive);
  void SetAvailable(bool isAvailable) { _button->SetInteractable(isAvailable); }

  void OnSubscribe(std::function<void(TabBarButtonType)> onClick);
  void OnUnsubscribe() { _onClick.Dispose(); }

  float GetPreferredWidth() const;
  // From the left edge of the bar, as high as that.
  void Place(float x, float width);

  // The label's size as designed, smaller where its room is narrow, or the one given.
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
