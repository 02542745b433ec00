// One chapter's page: locked, or its picture above the chain of its levels, or its picture above its text.
#pragma once

#include "features/book/screens/chapter_picture.h"
#include "features/book/screens/chapter_text.h"
#include "features/book/screens/levels_chain.h"

namespace book {

class EventsBookStoryPageContent final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // counter, locked, main, picture, chain, text
  std::string Errors() const { return _picture ? _picture->Errors() : "picture_null"; }

  void SetData(const EventsBookStoryPageData& page, int pageIndex, int pagesCount, float scrollPosition);
  float GetScrollPosition() const { return _text->GetScrollPosition(); }

  // For a page that shows the previous state. It ends with the chapter's text, if that opens.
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
