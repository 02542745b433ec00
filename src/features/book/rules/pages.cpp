/*
 * Turns the configured levels and the player's progress into the pages that the screen shows, and
 * compares two such snapshots to find what a win has finished. GetPagesData() relies on the
 * chapters and numbers that CalculateUnsavedFields() has set. The last two functions work on
 * levels alone.
 */
#include "features/book/rules/pages.h"

#include <algorithm>

namespace book {

namespace {
EventsBookStoryPageState GetPageState(int chapter, int currentChapter, bool isBookCompleted) {
  using enum EventsBookStoryPageState;
  // If the current chapter is unknown (-1), no chapter is before it, so all pages are locked
  // unless the book is completed.
  if (chapter < currentChapter || isBookCompleted) return Finished;
  return chapter == currentChapter ? InProgress : Locked;
}
}  // namespace

int EventsBookStoryPageData::CurrentStage() const {
  // An unknown level (-1) becomes a huge index, for which at() throws.
  return static_cast<int>(Levels.at(static_cast<std::size_t>(CurrentLevelIndex)).Stage);
}

int EventsBookStoryPagesData::GetPageInProgressIndex() const {
  const auto found =
      std::ranges::find(Pages, EventsBookStoryPageState::InProgress, &EventsBookStoryPageData::State);
  return found == Pages.end() ? -1 : static_cast<int>(found - Pages.begin());
}

EventsBookStoryPagesData GetPagesData(const SegmentBalance& segment, std::span<const std::string> pictures,
                                      const BookProgress& progress) {
  constexpr int Unknown = -1;
  int currentChapter = Unknown, levelInChapter = Unknown;
  const bool isLevelKnown = progress.LevelIndex >= 0 && progress.LevelIndex < std::ssize(segment.Levels);
  if (isLevelKnown) {
    const LevelBalance& level = segment.Levels[static_cast<std::size_t>(progress.LevelIndex)];
    currentChapter = level.Chapter;
    // NumberInChapter starts at 1, but this is an index into the chapter's levels.
    levelInChapter = static_cast<int>(level.NumberInChapter) - 1;
  }
  EventsBookStoryPagesData pages{.CurrentPageIndex = currentChapter - 1};
  for (const auto& [chapter, levels] : segment.LevelsByChapter) {
    pages.Pages.push_back({.State = GetPageState(chapter, currentChapter, progress.IsCompleted),
                           .PictureSprite = pictures[pages.Pages.size()],
                           .Levels = levels,
                           .CurrentLevelIndex = levelInChapter,
                           .CurrentLevelProgress = progress.LevelProgress});
  }
  return pages;
}

bool PagesChange::WasPageFinished() const {
  return Current.Page(Previous.CurrentPageIndex).State == EventsBookStoryPageState::Finished;
}

bool PagesChange::WasStageFinished() const {
  // Stages restart at 1 in each chapter. Going from stage 5 to the next chapter compares 5 < 1, so
  // the end of a page isn't reported here but by WasPageFinished().
  return Previous.CurrentPage().CurrentStage() < Current.CurrentPage().CurrentStage();
}

VisibleLevels FindVisibleLevels(int currentLevel, int levelsCount, int visibleCount) {
  const int blockStart = currentLevel - currentLevel % visibleCount;
  // Levels are shown in blocks, and the last block is moved back to stay full. With 12 levels, 5
  // of them visible, level index 11 is in the block from 10, but the first one shown is 7.
  // `visibleCount` must not be 0.
  return {.First = std::max(0, std::min(blockStart, levelsCount - visibleCount)),
          .HasLevelsBefore = blockStart > 0,
          .HasLevelsAfter = blockStart + visibleCount < levelsCount};
}

std::vector<int> FindLevelsThatUncoverPieces(const std::vector<LevelBalance>& levels) {
  std::vector<int> levelNumbers;
  for (const LevelBalance& level : levels)
    if (level.IsOpenPiece) levelNumbers.push_back(static_cast<int>(level.NumberInChapter));
  return levelNumbers;
}

}  // namespace book
