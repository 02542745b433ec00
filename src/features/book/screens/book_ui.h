// Opens the windows of one book: its screen, the tutorial, and the popups of its two ends. Each answers
// whether it opened.
#pragma once

#include "features/book/screens/book_packs.h"

namespace book {

class BookStoryEvent;

inline constexpr std::string_view StoryTextKey = "um_book_story_text_{0}";  // with its chapter, from 1

// The screen of any book, or one of the events' three popups.
bool IsBookOrPopupOnTop(const events::EventsUi& ui);

class BookUi {
 public:
  explicit BookUi(BookStoryEvent& event);
  BookPacks& Packs() { return _packs; }

  bool OpenEventScreen(const std::string& placement, bool isOpenedFromBanner);
  bool OpenTutorial(int startIndex = 0);
  bool TryOpenWinPopup(events::Action onClosed = {});  // once, when the book is completed

  // On the menu.
  bool TryShowWin(const events::Action& onPopupClosed);
  bool TryShowLose(const events::Action& onPopupClosed);

  void SetOpened(bool isOpened) { _isOpened = isOpened; }
  void CloseEventScreens();  // if any is open; the menu comes instead

 private:
  bool IsFitToShow(const EventsBookStoryData& resources);
  bool IsValidLocalization(int chapters) const;
  std::vector<events::CommonPage> RewardPages(const EventsBookStoryRewardsSliderPages& layouts) const;
  events::CommonPagedPopupSettings PagedPopup(std::string_view titleKey) const;
  events::Action ClickSound() const;

  BookStoryEvent& _event;
  BookPacks _packs;
  bool _isOpened = false;  // its screen, or a popup of its own on the menu
};

}  // namespace book
