// Calculates what the story book shows, depending on which level is the next one to play.
#pragma once

#include <span>

#include "features/book/wire/book_balance.h"

namespace book {

enum class EventsBookStoryPageState { Locked = 0, InProgress = 1, Finished = 2 };

struct EventsBookStoryPageData {
  EventsBookStoryPageState State = EventsBookStoryPageState::Locked;
  std::string PictureSprite;
  std::vector<LevelBalance> Levels;
  int CurrentLevelIndex = 0;  // within the current chapter; the same on all pages
  float CurrentLevelProgress = 0;

  int LevelsCount() const { return static_cast<int>(Levels.size()); }
  int CurrentStage() const;
};

struct EventsBookStoryPagesData {
  std::vector<EventsBookStoryPageData> Pages;
  int CurrentPageIndex = 0;  // the page that is open

  const EventsBookStoryPageData& Page(int index) const { return Pages.at(static_cast<std::size_t>(index)); }
  const EventsBookStoryPageData& CurrentPage() const { return Page(CurrentPageIndex); }
  int PagesCount() const { return static_cast<int>(Pages.size()); }
  bool HasReachedUpBorder() const { return CurrentPageIndex >= PagesCount() - 1; }
  bool HasReachedLowBorder() const { return CurrentPageIndex == 0; }
  bool HasFinishedAllPages() const { return Pages.back().State == EventsBookStoryPageState::Finished; }
  bool IsCurrentPageFinishedOrLocked() const {
    return CurrentPage().State != EventsBookStoryPageState::InProgress;
  }
  int GetPageInProgressIndex() const;  // -1 if there is none
};

struct BookProgress {
  int LevelIndex = 0;
  float LevelProgress = 0;
  bool IsCompleted = false;
};

// `segment` must be prepared with CalculateUnsavedFields() from balance.h. `pictures` must contain one
// picture for each chapter.
EventsBookStoryPagesData GetPagesData(const SegmentBalance& segment, std::span<const std::string> pictures,
                                      const BookProgress& progress);

// The content of the book before and after a win.
struct PagesChange {
  const EventsBookStoryPagesData& Previous;
  const EventsBookStoryPagesData& Current;

  bool WasPageFinished() const;
  bool WasStageFinished() const;
};

// The levels that are visible in the row on a chapter's page.
struct VisibleLevels {
  int First = 0;
  bool HasLevelsBefore = false;
  bool HasLevelsAfter = false;
};
VisibleLevels FindVisibleLevels(int currentLevel, int levelsCount, int visibleCount);

// For each piece of a chapter's picture, returns the number of the level that uncovers it. The first level of
// the chapter has the number 1.
std::vector<int> FindLevelsThatUncoverPieces(const std::vector<LevelBalance>& levels);

}  // namespace book
