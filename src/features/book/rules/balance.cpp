/*
 * Derives the position of each level within its book and chapter, and checks the configuration for
 * mistakes. Both depend on the order of the levels, in which IsOpenPiece and IsOpenChapter mark
 * the level that ends a piece or a chapter. The checks read only configured fields, so they don't
 * need CalculateUnsavedFields() to run first.
 */
#include "features/book/rules/balance.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "base/text_list.h"

namespace book {

namespace {
void AddRewardErrors(const std::vector<EventBalanceReward>& rewards, base::TextList& errors) {
  std::set<events::EventsRewardType> types;
  for (int index = 0; const EventBalanceReward& reward : rewards) {
    // The index is increased even if there is no error, so the reported number is the reward's
    // position, counted from 0.
    errors.AddIf(reward.Amount == 0, "reward_{0}_reward_amount_zero", index++);
    types.insert(reward.RewardType);
  }
  errors.AddIf(types.size() < rewards.size(), "rewards_have_duplicate_type");
}

// Adds all errors in the levels to `errors`. Returns the number of complete chapters.
int AddLevelErrorsAndCountChapters(const std::vector<LevelBalance>& levels, base::TextList& errors) {
  int chaptersCount = 0, levelsInChapter = 0, piecesInChapter = 0;
  for (std::size_t index = 0; index < levels.size(); ++index) {
    const LevelBalance& level = levels[index];
    errors.AddIf(level.LevelId.empty(), "level_{0}_level_id_null", index);
    // A level without an id is left out of the counts. If it was meant to close a chapter, the
    // levels before it are counted with the next chapter.
    if (level.LevelId.empty()) continue;
    const bool uncoversPiece = level.IsOpenPiece, isLastOfChapter = level.IsOpenChapter;
    ++levelsInChapter;
    if (uncoversPiece) ++piecesInChapter;
    if (!isLastOfChapter) continue;
    ++chaptersCount;
    errors.AddIf(!uncoversPiece, "level_{0}_openPiece_false", index);
    errors.AddIf(piecesInChapter != PicturePiecesCount, "wrong_pieces_number_in_chapter_{0}", chaptersCount);
    errors.AddIf(levelsInChapter < MinLevelsInChapterCount, "wrong_levels_number_in_chapter_{0}",
                 chaptersCount);
    levelsInChapter = piecesInChapter = 0;
  }
  // Levels after the last closed chapter aren't included in this number.
  return chaptersCount;
}
}  // namespace

void CalculateUnsavedFields(SegmentBalance& segment) {
  // Without this, a second call would add every level again.
  segment.LevelsByChapter.clear();
  std::uint8_t chapter = 1;
  std::uint32_t index = 0, numberInChapter = 1, stage = 1;
  for (LevelBalance& level : segment.Levels) {
    level.Index = index++;
    level.Chapter = chapter;
    level.NumberInChapter = numberInChapter++;
    level.Stage = stage;
    // This stores a copy, so the fields above must be set first.
    segment.LevelsByChapter[chapter].push_back(level);
    const bool uncoversPiece = level.IsOpenPiece, isLastOfChapter = level.IsOpenChapter;
    // The stage rises only after the level is stored, so a level that uncovers a piece still has
    // that piece's stage. If levels 2 and 3 uncover pieces, levels 1 to 4 get the stages 1, 1, 2
    // and 3.
    if (uncoversPiece) ++stage;
    if (!isLastOfChapter) continue;
    ++chapter;
    numberInChapter = stage = 1;
  }
}

void CalculateUnsavedFields(EventBalance& balance) {
  for (SegmentBalance& segment : balance.Segments) CalculateUnsavedFields(segment);
}

std::string FindErrors(const EventBalance& balance) {
  base::TextList errors;
  errors.AddIf(balance.Segments.empty(), "segments_null");
  for (int index = 0; const SegmentBalance& segment : balance.Segments)
    errors.AddWithPrefix(base::Format("segment_{0}_", index++), FindErrors(segment));
  return errors.Text();
}

std::string FindErrors(const SegmentBalance& segment, std::optional<int> expectedChapters) {
  base::TextList errors;
  AddRewardErrors(segment.Rewards, errors);
  errors.AddIf(segment.Levels.empty(), "levels_null");
  // The call to back() below needs at least one level.
  if (segment.Levels.empty()) return errors.Text();
  const int completeChapters = AddLevelErrorsAndCountChapters(segment.Levels, errors);
  // Without `expectedChapters`, as in the check of a whole event, the number of chapters isn't
  // compared.
  errors.AddIf(expectedChapters && completeChapters != *expectedChapters, "wrong_chapters_number");
  // \u0421 is a Cyrillic letter that looks like a C. Don't correct it, because the name is sent to analytics.
  errors.AddIf(!segment.Levels.back().IsOpenChapter, "last_level_open\u0421hapter_false");
  return errors.Text();
}

std::string FindStructureDifference(const SegmentBalance& first, const SegmentBalance& second) {
  if (first.Levels.size() != second.Levels.size()) return "wrong_length";
  // Only the division is compared, so the level ids may differ.
  const auto getStructure = [](const LevelBalance& level) {
    return std::pair(level.IsOpenPiece, level.IsOpenChapter);
  };
  const bool haveSameStructure =
      std::ranges::equal(first.Levels, second.Levels, {}, getStructure, getStructure);
  return haveSameStructure ? "" : "wrong_structure";
}

}  // namespace book
