// A popup for the end of an event. It has a title, a text and one button, and optionally a picture or other
// content and a row with a clock. The back key does the same as the button.
//
//   class RaceFinishPopup final : public ui::FinishPopup {};
//   windows.Open<RaceFinishPopup>(ui::FinishPopupSettings{.Card = {.Title = title}, .Content = block}, true);
//
// Each design is a class of its own. Its layout uses layouts/popups/finish.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/scene/layout.h"
#include "ui/popups/card_popup.h"

namespace ui {

struct FinishPopupSettings {
  CardPopupSettings Card;
  std::string Text;
  std::string ButtonCaption;
  std::optional<std::string> TimerText;  // std::nullopt hides the row with the clock
  // Created each time the popup is shown. It needs a LayoutElement or a Column that determines its height.
  engine::Template Content;
  std::function<void(engine::Node& content)> FillContent;
  Action OnButton;  // called before the popup closes
};

class FinishPopup : public CardPopup, public IOpen<FinishPopupSettings> {
 public:
  // Fields: those of CardPopup, text, content (the parent of the content), timer, timerText.
  void Describe(engine::Fields& fields) override;
  void Open(FinishPopupSettings settings) override;

 protected:
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnButton() override;

 private:
  base::Ref<LocalizedText> _text;
  base::Ref<engine::Node> _contentPlace;
  base::Ref<engine::Node> _timer;
  base::Ref<LocalizedText> _timerText;

  FinishPopupSettings _settings;
  base::Ref<engine::Node> _content;
};

}  // namespace ui
