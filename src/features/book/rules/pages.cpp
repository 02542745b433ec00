#include "features/book/rules/pages.h"

#include <algorithm>

namespace book {

int EventsBookStoryPageData::CurrentStage() const {
  return static_cast<int>(Levels.at(static_cast<std::size_t>(CurrentLevelIndex)).Stage);
}

int EventsBookStoryPagesData::GetPageInProgressIndex() const {
  const auto found =
      std::ranges::find(Pages, EventsBookStoryPageState::InProgress, &EventsBookStoryPageData::State);
  return found == Pages.end() ? -1 : static_cast<int>(found - Pages.begin());
}

EventsBookStoryPagesData GetPagesData(const SegmentBalance& segment, std::span<const std::string> pictures,
                                      const BookProgress& progress) {
  using enum EventsBookStoryPageState;
  int chapter = -1, position = -1;
  if (progress.LevelIndex >= 0 && progress.LevelIndex < std::ssize(segment.Levels)) {
    const LevelBalance& level = segment.Levels[static_cast<std::size_t>(progress.LevelIndex)];
    chapter = level.Chapter;
    position = static_cast<int>(level.NumberInChapter) - 1;
  }
  EventsBookStoryPagesData data{.CurrentPageIndex = chapter - 1};
  for (const auto& [number, levels] : segment.LevelsByChapter) {
    const auto state = number < chapter || progress.IsCompleted ? Finished
                       : number == chapter                      ? InProgress
                                                                : Locked;
    data.Pages.push_back({state, pictures[data.Pages.size()], levels, position, progress.LevelProgress});
  }
  return data;
}

bool PagesChange::WasPageFinished() const {
  return Current.Page(Previous.CurrentPageIndex).State == EventsBookStoryPageState::Finished;
}

bool PagesChange::WasStageFinished() const {
  return Previous.CurrentPage().CurrentStage() < Current.CurrentPage().CurrentStage();
}

ChainWindow WindowAround(int level, int levelsCount, int size) {
  const int block = level - level % size;
  return {.First = std::max(0, std::min(block, levelsCount - size)),
          .HasLevelsBefore = block > 0,
          .HasLevelsAfter = block + size < levelsCount};
}

std::vector<int> LevelsOfPieces(const std::vector<LevelBalance>& levels) {
  std::vector<int> counts;
  for (const LevelBalance& level : levels)
    if (level.IsOpenPiece) counts.push_back(static_cast<int>(level.NumberInChapter));
  return counts;
}

}  // namespace book
