// The name of the game in the main menu and at the top of a level; levels of events show their own titles.
#pragma once

#include "engine/scene/fields.h"
#include "ui/texts/localized_text.h"

namespace ui {

class LogoView final : public engine::Component {
 public:
  // container, title (of events), classic, killer (may be left out), fixAlignment, and the colours
  // logoColour, simpleColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnCreate() override;

  // A text key, or with `isLiveops` the title itself.
  void SetKey(std::string key, bool isLiveops);
  void SetStyle(bool simpleHeader);
  // While it is shown its side follows the language.
  void ShowLogic();
  void HideLogic() { _onLanguage.Dispose(); }

 private:
  void OnLocalizationChanged();

  base::Ref<engine::Node> _logoContainer;
  base::Ref<engine::Text> _eventLevelTitle;
  base::Ref<LocalizedText> _classicLogoTextField;
  base::Ref<LocalizedText> _killerLogoTextField;
  bool _fixAlignment = false;
  bool _isSimple = false;
  base::Colour _logoColour;
  base::Colour _simpleColour;
  base::Subscription _onLanguage;
};

}  // namespace ui
