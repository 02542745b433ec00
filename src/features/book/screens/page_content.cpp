#include "features/book/screens/page_content.h"

#include "base/text.h"
#include "engine/motion/animate.h"
#include "ui/texts/plain_text.h"

namespace book {

void EventsBookStoryPageContent::Describe(engine::Fields& fields) {
  fields("counter", _pageCounterText);
  fields("locked", _locked);
  fields("main", _main);
  fields.Optional("picture", _picture);
  fields("chain", _levelsChain);
  fields("text", _text);
}

void EventsBookStoryPageContent::SetData(const EventsBookStoryPageData& page, int pageIndex, int pagesCount,
                                         float scrollPosition) {
  using enum EventsBookStoryPageState;
  _pageCounterText->SetText(ui::ToDisplayText(base::Format("{0}/{1}", pageIndex + 1, pagesCount)));
  _levelsChain->node().SetActive(page.State == InProgress);
  _text->node().SetActive(false);
  _locked->SetActive(page.State == Locked);
  _main->SetActive(page.State != Locked);
  if (page.State == InProgress) {
    _picture->SetInProgressState(page);
    constexpr bool hasFinishedPage = false;
    _levelsChain->SetProgress(page, hasFinishedPage);
  } else if (page.State == Finished) {
    _picture->SetFinishedState(page.PictureSprite);
    _text->SetFinishedState(pageIndex, scrollPosition);
  }
}

engine::Sequence EventsBookStoryPageContent::CreateProgressAnimation(const PagesChange& change) {
  const bool wasPageFinished = change.WasPageFinished();
  // If the page was finished, the current page may already be the next one.
  const EventsBookStoryPageData& shownPage =
      wasPageFinished ? change.Previous.CurrentPage() : change.Current.CurrentPage();
  _levelsChain->SetProgress(shownPage, wasPageFinished);
  engine::Sequence animation = engine::MakeSequence(*this);
  animation.Append(_picture->CreateProgressAnimation(change));
  if (!wasPageFinished) return animation.Append(_picture->CreateFlareAnimation(change));
  return animation.Append(_levelsChain->CreateHideAnimation())
      .Join(_picture->CreateContainerSizeAnimation())
      .Join(_picture->CreateFlareAnimation(change))
      .Append(_text->CreateAppearanceAnimation(change.Previous.CurrentPageIndex));
}

}  // namespace book
