// The main button below the story book.
#pragma once

#include "engine/scene/layout.h"
#include "ui/controls/vard_button.h"

namespace events {
class CommonEventsLocalizedText;
}

namespace book {

class EventsBookStoryScreenMainButton final : public engine::Component {
 public:
  enum class State { Play = 0, ToTheCurrentPage = 1, NextPage = 2, Finished = 3 };

  void Describe(engine::Fields& fields) override;  // Fields: button, text
  ui::VardButton& Button() const { return *_button; }
  State CurrentState() const { return _currentState; }
  void SetState(State state);  // Finished hides the button permanently

 private:
  base::Ref<ui::VardButton> _button;
  base::Ref<events::CommonEventsLocalizedText> _text;
  State _currentState = State::Play;
};

}  // namespace book
