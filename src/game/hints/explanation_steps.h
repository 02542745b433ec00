// Helper functions for explaining hints.
#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "game/hints/explanation.h"
#include "game/hints/smart_hint_helper.h"

namespace game::explaining {

using Highlights = std::vector<ZoneHighlight>;

// Whether a highlighted cell, row, column or box appears with an animation.
enum class ZoneAnimation { StaticZone = 0, AnimatedZone = 1 };
using enum ZoneAnimation;

// Whether highlighted notes are animated. A disc is the coloured marker behind a note.
inline constexpr NotesAnimationType StaticNotes = NotesAnimationType::NoAnimation;
inline constexpr NotesAnimationType AnimatedNotes = NotesAnimationType::Animation;
inline constexpr NotesAnimationType AnimatedDiscs = NotesAnimationType::AnimationBackOnly;

inline constexpr int AtOnce = 0;  // for colours that appear without an animation

inline ZoneHighlight HighlightArea(ZoneType zone, CellPosition cell, ZoneAnimation animation) {
  return {HighlightType::Area, zone, cell, HintColour::None, static_cast<int>(animation)};
}
inline ZoneHighlight HighlightBorder(ZoneType zone, CellPosition cell, ZoneAnimation animation) {
  return {HighlightType::Border, zone, cell, HintColour::None, static_cast<int>(animation)};
}
inline ZoneHighlight ColourCells(ZoneType zone, CellPosition cell, HintColour colour, int animationStep) {
  return {HighlightType::CellColor, zone, cell, colour, animationStep};
}
inline ZoneHighlight ColourTargetCell(CellPosition cell, ZoneAnimation animation) {
  return ColourCells(ZoneType::CELL, cell, HintColour::Target, static_cast<int>(animation));
}
inline ZoneHighlight ColourDigit(CellPosition cell, HintColour colour, int animationStep) {
  return {HighlightType::NumberColor, ZoneType::CELL, cell, colour, animationStep};
}
inline ZoneHighlight ShowDigit(CellPosition cell, int digit) {
  return {HighlightType::Number, ZoneType::CELL, cell, HintColour::Solution, digit};
}
// Hides the cell's digit, so that its notes are visible.
inline ZoneHighlight HideDigit(CellPosition cell) {
  constexpr int NoDigit = 0;
  return {HighlightType::Number, ZoneType::CELL, cell, HintColour::None, NoDigit};
}
// Highlights notes with coloured discs behind them.
inline ZoneHighlight HighlightNotes(CellPosition cell, HintColour colour, int mask,
                                    NotesAnimationType animation) {
  return {HighlightType::NoteWt, ZoneType::CELL, cell, colour, mask, static_cast<int>(animation)};
}
inline ZoneHighlight HighlightNotesWithoutDiscs(CellPosition cell, HintColour colour, int mask,
                                                NotesAnimationType animation) {
  return {HighlightType::NoteWtOnlyDigit, ZoneType::CELL, cell, colour, mask, static_cast<int>(animation)};
}
inline ZoneHighlight ConnectNotes(CellPosition from, CellPosition to, HintColour colour, int digit) {
  return {HighlightType::LineConnection, ZoneType::NONE, from, colour, digit, digit, to};
}

inline void AddHighlights(Highlights& list, const Highlights& more) {
  list.insert(list.end(), more.begin(), more.end());
}

// One of the cells that form a hint's pattern, for example a corner of an X-wing.
struct PatternCell {
  CellPosition Position;
  int Notes = 0;
};
// Returns the hint's InterestingCells with their notes from AllEdits.
inline std::vector<PatternCell> GetPatternCells(const SmartHintSolution& hint) {
  std::vector<PatternCell> cells;
  for (std::size_t i = 0; i < hint.InterestingCells.size(); ++i)
    cells.push_back({hint.InterestingCells[i], hint.AllEdits[i]});
  return cells;
}

// Highlights the notes that the hint removes.
inline void AddRemovedNotes(Highlights& list, const SmartHintSolution& hint) {
  const int digitMask = 1 << hint.Num;
  for (const auto& [cell, remainingNotes] : hint.CorrectedEdits)
    list.push_back(
        HighlightNotes(SmartHintHelper::IndexToCoord(cell), HintColour::NoteBad, digitMask, AnimatedNotes));
}

// Creates a step of an explanation. `numbers` replace {0}, {1} and {2} in the text.
inline ExplanationStep MakeStep(std::string textKey, ZoneType textModifier, std::vector<int> numbers,
                                Highlights highlights) {
  constexpr bool HasTags = true;
  return {{std::move(textKey), textModifier, HasTags, std::move(numbers)}, std::move(highlights)};
}
// Creates a step whose text contains no numbers.
inline ExplanationStep MakeStep(std::string textKey, ZoneType textModifier, Highlights highlights) {
  return MakeStep(std::move(textKey), textModifier, {}, std::move(highlights));
}
// Creates a step whose text has no formatting tags and no numbers.
inline ExplanationStep MakePlainTextStep(std::string textKey, Highlights highlights) {
  constexpr bool HasTags = false;
  return {{std::move(textKey), ZoneType::NONE, HasTags}, std::move(highlights)};
}

// Returns true if all lists have `count` elements. Use this to check that a hint contains the data that its
// explanation needs.
template <class... Lists>
bool AllHaveSize(std::size_t count, const Lists&... lists) {
  return ((lists.size() == count) && ...);
}

Explanation ExplainGroup(const SmartHintSolution& hint);  // pairs and triples
// Explains pointing pairs and triples, and box-line reduction.
Explanation ExplainIntersection(const SmartHintSolution& hint);
Explanation ExplainFish(const SmartHintSolution& hint);  // x-wing, swordfish
Explanation ExplainYWing(const SmartHintSolution& hint);
Explanation ExplainBowman(const SmartHintSolution& hint);

// The localization key of the title is `textKeyPrefix` + "_title".
Explanation MakeExplanation(const SmartHintSolution& hint, const std::string& textKeyPrefix,
                            std::vector<ExplanationStep> steps);
std::string TextKeyPrefix(HintSolution type);  // for example "smarthints_x_wing"

}  // namespace game::explaining
