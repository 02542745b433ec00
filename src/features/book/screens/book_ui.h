// Opens the windows of one story book. Functions that open a window return false if no window was opened.
#pragma once

#include "features/book/screens/book_packs.h"

namespace book {

class BookStoryEvent;

// Returns true if the topmost window is a book's screen, or a popup that all types of live events use.
bool IsBookOrPopupOnTop(const events::EventsUi& ui);

class BookUi {
 public:
  explicit BookUi(BookStoryEvent& event);
  BookPacks& Packs() { return _packs; }

  bool OpenEventScreen(const std::string& placement, bool isOpenedFromBanner);
  bool OpenTutorial(int startIndex = 0);
  bool TryOpenWinPopup(events::Action onClosed = {});  // opens only once, after the book was completed

  // Called by the menu. TryShowWin() shows the reward for a completed book. TryShowLose() shows that the book
  // has expired, and then ends the event. If the popup can't be opened, the event ends immediately.
  bool TryShowWin(const events::Action& onPopupClosed);
  bool TryShowLose(const events::Action& onPopupClosed);

  void SetOpened(bool isOpened) { _isOpened = isOpened; }
  void CloseEventScreens();  // if the book's windows are open, closes them and opens the menu

 private:
  bool CanShowBook(const EventsBookStoryData& resources);
  bool OpenScreenWindow(const EventsBookStoryData& resources, const std::string& placement,
                        bool isOpenedFromBanner);
  events::CommonPagedPopupSettings CreatePagedPopupSettings(std::string_view titleKey) const;
  events::CommonFinishPopupSettings CreateTimeOverPopupSettings(const EventsBookStoryData& resources) const;
  events::Action GetClickSound() const;

  BookStoryEvent& _event;
  BookPacks _packs;
  bool _isOpened = false;  // whether the event screen or a popup in the menu is open
};

}  // namespace book
