// The page of one chapter. Shows that the chapter is locked, or its picture above a row of levels, or, if the
// chapter is finished, its picture above the story text.
#pragma once

#include "features/book/screens/chapter_picture.h"
#include "features/book/screens/chapter_text.h"
#include "features/book/screens/levels_chain.h"

namespace book {

class EventsBookStoryPageContent final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: counter, locked, main, picture, chain, text
  std::string Errors() const { return _picture ? _picture->Errors() : "picture_null"; }

  void SetData(const EventsBookStoryPageData& page, int pageIndex, int pagesCount, float scrollPosition);
  float GetScrollPosition() const { return _text->GetScrollPosition(); }

  // Shows what a win has changed. The page must still show the state before the win. If the win finishes the
  // chapter, the story text appears at the end.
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
