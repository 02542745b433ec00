// A chapter's page in the story book: a picture above a row of levels or, once the chapter is finished, above
// the story text.
#pragma once

#include "features/book/screens/chapter_picture.h"
#include "features/book/screens/chapter_text.h"
#include "features/book/screens/levels_chain.h"

namespace book {

class EventsBookStoryPageContent final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: counter, locked, main, picture, chain, text
  std::string FindErrors() const { return _picture ? _picture->FindErrors() : "picture_null"; }

  void SetData(const EventsBookStoryPageData& page, int pageIndex, int pagesCount, float scrollPosition);
  float GetScrollPosition() const { return _text->GetScrollPosition(); }

  // Animates what a win has changed. The page must still show the state before the win.
  engine::Sequence CreateProgressAnimation(const PagesChange& change);

 private:
  base::Ref<engine::Text> _pageCounterText;
  base::Ref<engine::Node> _locked;
  base::Ref<engine::Node> _main;
  base::Ref<EventsBookStoryPicture> _picture;
  base::Ref<EventsBookStoryLevelsChain> _levelsChain;
  base::Ref<EventsBookStoryTextContainer> _text;
};

}  // namespace book
