// Shows the game's name in the main menu and at the top of a level, or the event's title in event levels.
#pragma once

#include "engine/scene/fields.h"
#include "ui/texts/localized_text.h"

namespace ui {

class LogoView final : public engine::Component {
 public:
  // Fields: container (only for fixAlignment), title (only for events), classic, killer (optional),
  // fixAlignment, logoColour, simpleColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnCreate() override;

  void SetKey(std::string key);  // shows the game's name
  void SetEventTitle(std::string_view title);
  // Adapts the logo to the writing direction, now and after each language change, until HideLogic is called.
  // Has no effect unless the layout sets `fixAlignment`.
  void ShowLogic();
  void HideLogic() { _languageSubscription.Dispose(); }

  // Currently unused
  void SetStyle(bool simpleHeader);

 private:
  void ShowEventTitle(bool isShown);
  void OnLocalizationChanged();

  base::Ref<engine::Node> _logoContainer;
  base::Ref<engine::Text> _eventLevelTitle;
  base::Ref<LocalizedText> _classicLogoTextField;
  base::Ref<LocalizedText> _killerLogoTextField;
  bool _fixAlignment = false;
  bool _isSimple = false;
  base::Colour _logoColour;
  base::Colour _simpleColour;
  base::Subscription _languageSubscription;
};

}  // namespace ui
