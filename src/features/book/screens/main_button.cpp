#include "features/book/screens/main_button.h"

#include "features/events/screens/event_text.h"

namespace book {

namespace {
constexpr std::array MainButtonKeys{"um_book_play", "um_book_story_return", "um_book_story_next"};
}

void EventsBookStoryScreenMainButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _text);
}

void EventsBookStoryScreenMainButton::SetState(State state) {
  _currentState = state;
  if (state == State::Finished) return node().SetActive(false);
  _text->SetNewKey(MainButtonKeys.at(static_cast<std::size_t>(state)));
}

}  // namespace book
