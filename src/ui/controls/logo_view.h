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

  // `keyOrEventTitle` is a localization key, or the title itself if `isLiveops` is true.
  void SetKey(std::string keyOrEventTitle, bool isLiveops);
  void SetStyle(bool simpleHeader);
  // Adapts the logo to the writing direction, now and after each language change, until HideLogic is called.
  // Has no effect unless the layout sets `fixAlignment`.
  void ShowLogic();
  void HideLogic() { _languageSubscription.Dispose(); }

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
  base::Subscription _languageSubscription;
};

}  // namespace ui
