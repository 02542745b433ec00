// The book as it looks while one of its levels is the next to play. The screen compares two such snapshots to
// find what a win has changed.
#pragma once

#include <span>

#include "features/book/wire/book_balance.h"

namespace book {

enum class EventsBookStoryPageState { Locked = 0, InProgress = 1, Finished = 2 };

struct EventsBookStoryPageData {
  EventsBookStoryPageState State = EventsBookStoryPageState::Locked;
  std::string PictureSprite;
  std::vector<LevelBalance> Levels;
  int CurrentLevelIndex = 0;  // within the chapter that is being played; the same on all pages
  float CurrentLevelProgress = 0;

  int LevelsCount() const { return static_cast<int>(Levels.size()); }
  int CurrentStage() const;
};

struct EventsBookStoryPagesData {
  std::vector<EventsBookStoryPageData> Pages;
  int CurrentPageIndex = 0;  // the one that lies open

  const EventsBookStoryPageData& Page(int index) const { return Pages.at(static_cast<std::size_t>(index)); }
  const EventsBookStoryPageData& CurrentPage() const { return Page(CurrentPageIndex); }
  int PagesCount() const { return static_cast<int>(Pages.size()); }
  bool HasReachedUpBorder() const { return CurrentPageIndex >= PagesCount() - 1; }
  bool HasReachedLowBorder() const { return CurrentPageIndex == 0; }
  bool HasFinishedAllPages() const { return Pages.back().State == EventsBookStoryPageState::Finished; }
  bool IsCurrentPageFinishedOrLocked() const {
    return CurrentPage().State != EventsBookStoryPageState::InProgress;
  }
  int GetPageInProgressIndex() const;  // or -1
};

struct BookProgress {
  int LevelIndex = 0;
  float LevelProgress = 0;
  bool IsCompleted = false;
};

// Of a prepared segment, with a picture for each of its chapters.
EventsBookStoryPagesData GetPagesData(const SegmentBalance& segment, std::span<const std::string> pictures,
                                      const BookProgress& progress);

// What lies between two snapshots.
struct PagesChange {
  const EventsBookStoryPagesData& Previous;
  const EventsBookStoryPagesData& Current;

  bool WasPageFinished() const;
  bool WasStageFinished() const;
};

// The levels that the chain shows: blocks of its size, and at the end the last ones.
struct ChainWindow {
  int First = 0;
  bool HasLevelsBefore = false;
  bool HasLevelsAfter = false;
};
ChainWindow WindowAround(int level, int levelsCount, int size);

// For each piece of a chapter, after how many of its levels it opens.
std::vector<int> LevelsOfPieces(const std::vector<LevelBalance>& levels);

}  // namespace book
