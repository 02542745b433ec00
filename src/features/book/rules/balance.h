// Numbers the levels of a balance, and finds errors in a balance.
#pragma once

#include <optional>

#include "features/book/wire/book_balance.h"

namespace book {

inline constexpr int PicturePiecesCount = 5;
inline constexpr int MinLevelsInChapterCount = 6;

void Prepare(SegmentBalance& segment);

// These functions return all errors, for example "levels_null,wrong_chapters_number", or an empty string.
std::string ErrorsOf(const EventBalance& balance);
std::string ErrorsOf(const SegmentBalance& segment, std::optional<int> chapters = {});
// Compares the pieces and chapters of two segments, and returns an empty string if they are equal. Ids,
// difficulties and rewards may differ.
std::string DifferenceInStructure(const SegmentBalance& first, const SegmentBalance& second);

}  // namespace book
