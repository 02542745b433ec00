// The grid of the tutorial, and the cells and tiles that the player uses in it.
#pragma once

#include <string_view>

namespace math::tutorial_level {

inline constexpr std::string_view Grid =
    "I+.=.      "
    "-   ÷      "
    "D   C×.=O  "
    "=   =   -  "
    ".+.=G E×.=."
    "        = ÷"
    "    .+G=J C"
    "    ×     ="
    "    F+.=. ."
    "    =      "
    ".+E=.      "
    ",MFUIDPBHKENFL,L";

// Cells are numbered from left to right and from top to bottom, including the empty ones.
inline constexpr int TappedCell = 70;
inline constexpr int TappedTile = 4;  // belongs in the tapped cell
inline constexpr int DraggedTile = 7;
inline constexpr int CellForDraggedTile = 28;

}  // namespace math::tutorial_level
