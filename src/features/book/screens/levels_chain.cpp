#include "features/book/screens/levels_chain.h"

#include "base/text.h"
#include "engine/motion/animate.h"
#include "ui/texts/plain_text.h"

namespace book {

namespace {
constexpr float MinRingProgress = 0.1f;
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

void EventsBookStoryLevelElement::Show(EventsBookStoryPageState state, int levelIndex, float progress) {
  using enum EventsBookStoryPageState;
  node().SetName(base::Format("level_{0}", levelIndex + 1));
  node().SetScale(1);
  _group->SetAlpha(1);
  _locked->SetActive(state == Locked);
  _finished->SetActive(state == Finished);
  _inProgress->SetActive(state == InProgress);
  const auto& numberText = state == Locked ? _lockedText : _inProgressText;
  numberText->SetText(ui::ToDisplayText(levelIndex + 1));
  _ring->SetActive(progress >= MinRingProgress);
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
  fields("before", _earlierLevelsLink);
  fields("after", _laterLevelsLink);
}

void EventsBookStoryLevelsChain::SetProgress(const EventsBookStoryPageData& page, bool hasFinishedPage) {
  using enum EventsBookStoryPageState;
  const auto elements = node().GetAllInChildren<EventsBookStoryLevelElement>();
  if (elements.empty()) return;
  const int currentLevel = page.CurrentLevelIndex;
  const VisibleLevels visibleLevels =
      FindVisibleLevels(currentLevel, page.LevelsCount(), static_cast<int>(elements.size()));
  _links->SetAlpha(1);
  _earlierLevelsLink->SetActive(visibleLevels.HasLevelsBefore);
  _laterLevelsLink->SetActive(visibleLevels.HasLevelsAfter);
  int level = visibleLevels.First;
  for (EventsBookStoryLevelElement* element : elements) {
    EventsBookStoryPageState state = level == currentLevel ? InProgress : Locked;
    if (level < currentLevel || hasFinishedPage) state = Finished;
    element->node().SetActive(level < page.LevelsCount());
    element->Show(state, level, page.CurrentLevelProgress);
    ++level;
  }
}

engine::Sequence EventsBookStoryLevelsChain::CreateHideAnimation() {
  engine::Sequence animation = engine::MakeSequence(*this);
  animation.Append(engine::FadeTo(*_links, 0, LinksHideSeconds));
  for (auto* element : node().GetAllInChildren<EventsBookStoryLevelElement>())
    element->AddHideAnimationTo(animation);
  return animation.AppendCallback([this] { node().SetActive(false); });
}

}  // namespace book
