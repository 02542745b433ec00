// The end of an event: a title, a picture or whatever else the event brings, maybe a row with a clock, a text
// and one button. The back key does what the button does.
//
//   class RaceFinishPopup final : public ui::FinishPopup {};
//   windows.Open<RaceFinishPopup>(ui::FinishPopupSettings{.Card = {.Title = title}, .Content = block}, true);
//
// Each look is a type of its own, with a template that uses layouts/popups/finish.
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
  std::optional<std::string> TimerText;  // none: no such row
  // Made for each showing. It says how high it is by a LayoutElement or a Column.
  engine::Template Content;
  std::function<void(engine::Node& content)> FillContent;
  Action OnButton;  // before it closes
};

class FinishPopup : public CardPopup, public IOpen<FinishPopupSettings> {
 public:
  void Describe(engine::Fields& fields) override;  // and: text, content (its place), timer, timerText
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
