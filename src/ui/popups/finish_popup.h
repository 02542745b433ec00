// The popup at the end of an event, with a title, a message and a button. It can also contain a picture or
// other content, and a timer.
//
//   class RaceFinishPopup final : public ui::FinishPopup, public ui::IOpen<Race> {
//    public:
//     void Open(Race race) override { OpenFinish({.Card = {.Title = race.title}, .Content = race.picture}); }
//   };
//   windows.Open<RaceFinishPopup>(race, AsPopup);
//
// Derive a class for each design, and give it a layout that uses layouts/popups/finish.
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
  std::optional<std::string> TimerText;  // std::nullopt hides the row with the timer
  // Built each time the popup is shown. Needs a LayoutElement or a Column, which determines its height.
  engine::Template Content;
  std::function<void(engine::Node& content)> FillContent;
  Action OnButton;  // called before the popup closes
};

class FinishPopup : public CardPopup {
 public:
  // Fields: text, content (parent for the popup's content), timer, timerText; plus those of CardPopup
  void Describe(engine::Fields& fields) override;

 protected:
  void OpenFinish(FinishPopupSettings settings);  // call this in Open
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnButtonClicked() override;

 private:
  base::Ref<LocalizedText> _text;
  base::Ref<engine::Node> _contentParent;
  base::Ref<engine::Node> _timer;
  base::Ref<LocalizedText> _timerText;

  FinishPopupSettings _settings;
  base::Ref<engine::Node> _content;
};

}  // namespace ui
