#include "features/book/screens/levels_chain.h"

#include "engine/motion/animate.h"
#include "features/book/screens/numbers.h"

namespace book {

namespace {
constexpr float RingFrom = 0.1f;
constexpr float ElementHideSeconds = 0.5f, LinksHideSeconds = 0.3f;
}  // namespace

// --- EventsBookStoryLevelElement

void EventsBookStoryLevelElement::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("locked", _locked);
  fields("lockedText", _lockedText);
  fields("finished", _finished);
  fields("inProgress", _inProgress);
  fields("inProgressText", _inProgressText);
  fields("ring", _ring);
}

void EventsBookStoryLevelElement::Show(EventsBookStoryPageState state, int level, float progress) {
  using enum EventsBookStoryPageState;
  node().SetName(base::Format("level_{0}", level + 1));
  node().SetScale(1);
  _group->SetAlpha(1);
  _locked->SetActive(state == Locked);
  _finished->SetActive(state == Finished);
  _inProgress->SetActive(state == InProgress);
  (state == Locked ? _lockedText : _inProgressText)->SetText(ShownNumber(level + 1));
  _ring->SetActive(progress >= RingFrom);
  _ring->Setup();
  _ring->SetProgress(progress);
}

void EventsBookStoryLevelElement::AddHideAnimationTo(engine::Sequence& sequence) {
  sequence.Join(engine::ScaleTo(node(), 0.0f, ElementHideSeconds))
      .Join(engine::FadeTo(*_group, 0, ElementHideSeconds));
}

// --- EventsBookStoryLevelsChain

void EventsBookStoryLevelsChain::Describe(engine::Fields& fields) {
  fields("links", _links);
  fields("before", _before);
  fields("after", _after);
}

void EventsBookStoryLevelsChain::SetProgress(const EventsBookStoryPageData& page, bool hasFinishedPage) {
  using enum EventsBookStoryPageState;
  const auto elements = node().GetAllInChildren<EventsBookStoryLevelElement>();
  if (elements.empty()) return;
  const int current = page.CurrentLevelIndex;
  const ChainWindow window = WindowAround(current, page.LevelsCount(), static_cast<int>(elements.size()));
  _links->SetAlpha(1);
  _before->SetActive(window.HasLevelsBefore);
  _after->SetActive(window.HasLevelsAfter);
  for (int level = window.First; EventsBookStoryLevelElement * element : elements) {
    const auto state = hasFinishedPage || level < current ? Finished : level == current ? InProgress : Locked;
    element->node().SetActive(level < page.LevelsCount());
    element->Show(state, level++, page.CurrentLevelProgress);
  }
}

engine::Sequence EventsBookStoryLevelsChain::CreateHideAnimation() {
  engine::Sequence leaving = engine::MakeSequence(*this);
  leaving.Append(engine::FadeTo(*_links, 0, LinksHideSeconds));
  for (auto* element : node().GetAllInChildren<EventsBookStoryLevelElement>())
    element->AddHideAnimationTo(leaving);
  return leaving.AppendCallback([this] { node().SetActive(false); });
}

}  // namespace book
