// Prepares and checks a story book's configuration (its balance), which contains the levels and rewards.
#pragma once

#include <optional>

#include "features/book/wire/book_balance.h"

namespace book {

inline constexpr int PicturePiecesCount = 5;
inline constexpr int MinLevelsInChapterCount = 6;

void CalculateUnsavedFields(SegmentBalance& segment);
void CalculateUnsavedFields(EventBalance& balance);

// FindErrors() returns all errors, such as "wrong_levels_number_in_chapter_1,wrong_chapters_number", or an
// empty string if there are none.
std::string FindErrors(const EventBalance& balance);
std::string FindErrors(const SegmentBalance& segment, std::optional<int> expectedChapters = {});
// Compares how two versions of a segment (the levels for one group of players) are divided into picture
// pieces and chapters. Returns an empty string if there is no difference.
std::string FindStructureDifference(const SegmentBalance& first, const SegmentBalance& second);

}  // namespace book
