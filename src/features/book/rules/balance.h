// Numbers the levels of a balance, and says what is wrong with one.
#pragma once

#include <optional>

#include "features/book/wire/book_balance.h"

namespace book {

inline constexpr int PicturePiecesCount = 5;
inline constexpr int MinLevelsInChapterCount = 6;

void Prepare(SegmentBalance& segment);

// Each answers with all its faults, "levels_null,wrong_chapters_number", or with nothing.
std::string ErrorsOf(const EventBalance& balance);
std::string ErrorsOf(const SegmentBalance& segment, std::optional<int> chapters = {});
// Between the pieces and chapters of two segments; ids, difficulties and rewards may differ.
std::string DifferenceInStructure(const SegmentBalance& first, const SegmentBalance& second);

}  // namespace book
