/*
 * Splits a chapter's story into a title and paragraphs, shows them in a scroll view, and keeps a
 * mark beside them in step with the scrolling. SetFinishedState() does the main work, and the
 * appearance animation calls it as its first step. The event is held weakly and supplies the text,
 * so Initialize() must come first; if the event is gone, the old text stays.
 */
#include "features/book/screens/chapter_text.h"

#include <sstream>

#include "base/text.h"
#include "engine/motion/animate.h"
#include "features/book/screens/book_packs.h"
#include "features/events/event_instance.h"
#include "ui/texts/plain_text.h"

namespace book {

namespace {
constexpr float TextRise = 20, TextFadeSeconds = 0.3f;
}

void EventsBookStoryTextContainer::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("view", _view);
  fields("title", _title);
  fields("paragraph", _paragraphLayout);
  fields("mark", _scrollIndicator);
}

void EventsBookStoryTextContainer::OnCreate() {
  Listen(_view->Moved, [this](base::Vec2) { UpdateScrollIndicator(); });
}

void EventsBookStoryTextContainer::Initialize(events::EventInstance& event) {
  _event = event.weak_from_this();
}

void EventsBookStoryTextContainer::SetFinishedState(int pageIndex, float scrollPosition) {
  node().SetActive(true);
  if (const auto event = _event.lock())
    ShowText(event->Assets().RawText(base::Format(StoryTextKey, pageIndex + 1)));
  // The height of the content is only right after a layout, and both the scroll position and the
  // mark depend on it.
  engine::LayoutNow(node());
  // Ends any scrolling still in motion, which could move the text away from the new position.
  _view->Stop();
  _view->SetNormalisedPosition({0, scrollPosition});
  UpdateScrollIndicator();
}

// No need to reorder Arabic lines: each paragraph is shaped on its own, and the text component wraps it
// correctly.
void EventsBookStoryTextContainer::ShowText(std::string_view story) {
  std::istringstream lines{std::string(story)};
  std::string line;
  // The first line is the title, even if it is empty.
  std::getline(lines, line);
  _title->SetText(ui::ToDisplayText(line));
  std::size_t paragraphsCount = 0;
  while (std::getline(lines, line)) {
    if (line.empty()) continue;
    // Text components are reused: after a story with 6 paragraphs, one with 4 rewrites the first
    // four, and the loop at the end hides the other two.
    if (paragraphsCount == _paragraphs.size())
      _paragraphs.emplace_back(_paragraphLayout.Make<engine::Text>(_view->Content()));
    _paragraphs[paragraphsCount++]->SetText(ui::ToDisplayText(line));
  }
  for (std::size_t i = 0; i < _paragraphs.size(); ++i) _paragraphs[i]->node().SetActive(i < paragraphsCount);
}

void EventsBookStoryTextContainer::UpdateScrollIndicator() {
  // The lower limit of 1 avoids a division by zero when the content is empty.
  const float visibleFraction = _view->Viewport().Size().y / std::max(1.0f, _view->Content().Size().y);
  // Position 1 is the top. With a viewport of 300 and content of 1200, the mark covers a quarter
  // of the track: 0.75 to 1 at the top, 0 to 0.25 at the bottom. Clamping keeps it on the track
  // when the view is pulled past its ends.
  const float lowerEdge = std::clamp(_view->NormalisedPosition().y, 0.0f, 1.0f) * (1 - visibleFraction);
  _scrollIndicator->SetActive(visibleFraction < 1);
  _scrollIndicator->SetAnchors({{0, lowerEdge}, {1, lowerEdge + visibleFraction}});
}

engine::Sequence EventsBookStoryTextContainer::CreateAppearanceAnimation(int pageIndex) {
  // Read when the sequence is created, so the node must be at its resting place by then.
  const float y = node().Position().y;
  return engine::MakeSequence(*this)
      .AppendCallback([this, pageIndex] { SetFinishedState(pageIndex); })
      .Append(engine::FadeTo(*_group, 1, TextFadeSeconds).From(0))
      .Join(engine::MoveYTo(node(), y, TextFadeSeconds).From(y - TextRise));
}

}  // namespace book
