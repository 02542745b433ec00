// Explains hints about pairs and triples, and about digits that can only be where a box crosses a row or
// column.
#include "game/hints/explanation_steps.h"

namespace game::explaining {
namespace {

bool IsHiddenGroup(HintSolution type) {
  return type == HintSolution::hidden_pairs || type == HintSolution::hidden_triples;
}

bool IsTriple(HintSolution type) {
  return type == HintSolution::obvious_triples || type == HintSolution::hidden_triples;
}

// Returns true if the hint contains everything that its explanation needs.
bool IsGroupDataComplete(const SmartHintSolution& hint) {
  const bool isHidden = IsHiddenGroup(hint.Type);
  const bool isTriple = IsTriple(hint.Type);
  const std::size_t groupSize = isTriple ? 3 : 2;
  if (!AllHaveSize(groupSize, hint.InterestingCells, hint.InterestingNumbers)) return false;
  const bool needsNotesOfGroup = isHidden || isTriple;
  if (needsNotesOfGroup && !AllHaveSize(groupSize, hint.AllEdits)) return false;
  if (!isHidden) return hint.WrongEdits.size() == hint.CorrectedEdits.size();
  if (!AllHaveSize(groupSize, hint.WrongEdits)) return false;
  return !isTriple || hint.CorrectedEdits.size() >= groupSize;
}

// Returns those notes of a cell that belong to the pair or triple. `cellIndex` is the index in
// `InterestingCells`.
int GetNotesOfGroup(const SmartHintSolution& hint, std::size_t cellIndex) {
  if (!IsTriple(hint.Type)) return hint.Mask;
  return IsHiddenGroup(hint.Type) ? hint.CorrectedEdits[cellIndex].Mask : hint.AllEdits[cellIndex];
}

Highlights HighlightZoneAndGroup(const SmartHintSolution& hint, Appearance appearance) {
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, appearance),
                        HighlightBorder(hint.Zone, hint.Cell, appearance)};
  for (const CellPosition cell : hint.InterestingCells)
    highlights.push_back(ColourTargetCell(cell, appearance));
  return highlights;
}

Highlights HighlightGroupWithAllNotes(const SmartHintSolution& hint) {
  Highlights highlights = HighlightZoneAndGroup(hint, Animated);
  for (std::size_t i = 0; i < hint.InterestingCells.size(); ++i) {
    const CellPosition cell = hint.InterestingCells[i];
    const ZoneHighlight notes =
        IsHiddenGroup(hint.Type)
            ? ColourNotes(cell, HintColour::Target, hint.AllEdits[i], Animation)
            : ColourNotes(cell, HintColour::NoteGood, GetNotesOfGroup(hint, i), Animation);
    highlights.push_back(notes);
  }
  return highlights;
}

Highlights HighlightNotesOfGroup(const SmartHintSolution& hint, NotesAnimationType animation) {
  Highlights highlights = HighlightZoneAndGroup(hint, NotAnimated);
  for (std::size_t i = 0; i < hint.InterestingCells.size(); ++i)
    highlights.push_back(
        HighlightNotes(hint.InterestingCells[i], HintColour::NoteGood, GetNotesOfGroup(hint, i), animation));
  return highlights;
}

Highlights HighlightNotesInAndOutsideGroup(const SmartHintSolution& hint) {
  Highlights highlights = HighlightNotesOfGroup(hint, AnimationBackOnly);
  if (!IsHiddenGroup(hint.Type)) return highlights;
  for (std::size_t i = 0; i < hint.InterestingCells.size(); ++i) {
    const CellPosition cell = hint.InterestingCells[i];
    const int notesOutsideGroup = hint.WrongEdits[i];
    if (notesOutsideGroup > 0)
      highlights.push_back(ColourNotes(cell, HintColour::Target, notesOutsideGroup, NoAnimation));
  }
  return highlights;
}

// A hidden pair or triple removes notes from its own cells, an obvious one from other cells of the same row,
// column or box.
Highlights HighlightRemovedNotes(const SmartHintSolution& hint) {
  Highlights highlights = HighlightNotesOfGroup(hint, NoAnimation);
  for (std::size_t i = 0; i < hint.WrongEdits.size(); ++i) {
    const int removedNotes = hint.WrongEdits[i];
    if (removedNotes <= 0) continue;
    if (IsHiddenGroup(hint.Type)) {
      const CellPosition cell = hint.InterestingCells[i];
      highlights.push_back(ColourNotes(cell, HintColour::NoteBad, removedNotes, NoAnimation));
      highlights.push_back(HighlightNotes(cell, HintColour::NoteBad, removedNotes, Animation));
    } else {
      const CellPosition cell = SmartHintHelper::IndexToCoord(hint.CorrectedEdits[i].Cell);
      highlights.push_back(HighlightNotes(cell, HintColour::NoteBad, removedNotes, Animation));
    }
  }
  return highlights;
}

}  // namespace

Explanation ExplainGroup(const SmartHintSolution& hint) {
  if (!IsGroupDataComplete(hint)) return {};
  const std::string prefix = TextKeyPrefix(hint.Type);
  const std::vector<int>& digits = hint.InterestingNumbers;
  const ZoneType clearedZone = IsHiddenGroup(hint.Type) ? ZoneType::NONE : hint.Zone;
  return ExplainNoteCorrection(
      hint, prefix,
      {MakeStep("smarthints_common_cells", hint.Zone, {}, HighlightGroupWithAllNotes(hint)),
       MakeStep(prefix + "_step2", ZoneType::NONE, digits, HighlightNotesInAndOutsideGroup(hint)),
       MakeStep(prefix + "_step3", clearedZone, digits, HighlightRemovedNotes(hint))});
}

namespace {

Highlights HighlightPointingCells(const SmartHintSolution& hint) {
  Highlights highlights{HighlightArea(ZoneType::BOX, hint.Cell, Animated),
                        HighlightBorder(ZoneType::BOX, hint.Cell, Animated)};
  for (const CellPosition cell : hint.InterestingCells)
    highlights.push_back(ColourTargetCell(cell, Animated));
  for (const auto& [cell, notes] : GetPatternCells(hint))
    highlights.push_back(ColourNotes(cell, HintColour::Target, notes, Animation));
  return highlights;
}

Highlights HighlightLineThroughBox(const SmartHintSolution& hint, Appearance lineAppearance,
                                   NotesAnimationType animation) {
  const int digitMask = 1 << hint.Num;
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, lineAppearance),
                        HighlightArea(ZoneType::BOX, hint.Cell, NotAnimated),
                        HighlightBorder(ZoneType::BOX, hint.Cell, NotAnimated)};
  for (const CellPosition cell : hint.InterestingCells)
    highlights.push_back(ColourTargetCell(cell, NotAnimated));
  for (const auto& [cell, notes] : GetPatternCells(hint)) {
    const int otherNotes = notes & ~digitMask;
    highlights.push_back(ColourNotes(cell, HintColour::Target, otherNotes, NoAnimation));
  }
  for (const CellPosition cell : hint.InterestingCells)
    highlights.push_back(HighlightNotes(cell, HintColour::NoteGood, digitMask, animation));
  return highlights;
}

Explanation ExplainPointingCells(const SmartHintSolution& hint) {
  const std::size_t cellCount = hint.Type == HintSolution::pointing_pairs ? 2 : 3;
  if (!AllHaveSize(cellCount, hint.InterestingCells, hint.AllEdits)) return {};
  Highlights withRemovedNotes = HighlightLineThroughBox(hint, NotAnimated, NoAnimation);
  AddRemovedNotes(withRemovedNotes, hint);

  // Pairs and triples share the text of all steps. Only their titles differ.
  const std::string prefix = TextKeyPrefix(HintSolution::pointing_pairs);
  return ExplainNoteCorrection(
      hint, TextKeyPrefix(hint.Type),
      {MakeStep("smarthints_common_cells", ZoneType::BOX, {}, HighlightPointingCells(hint)),
       MakeStep(prefix + "_step2", hint.Zone, {hint.Num},
                HighlightLineThroughBox(hint, Animated, AnimationBackOnly)),
       MakeStep(prefix + "_step3", hint.Zone, {hint.Num}, std::move(withRemovedNotes))});
}

Highlights HighlightCellsInLine(const SmartHintSolution& hint) {
  const int digitMask = 1 << hint.Num;
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, Animated),
                        HighlightBorder(hint.Zone, hint.Cell, Animated)};
  for (const auto& [cell, otherNotes] : GetPatternCells(hint)) {
    highlights.push_back(ColourTargetCell(cell, Animated));
    highlights.push_back(ColourNotes(cell, HintColour::NoteGood, digitMask, Animation));
    highlights.push_back(ColourNotes(cell, HintColour::NoteGood, otherNotes, Animation));
  }
  return highlights;
}

Highlights HighlightBoxAcrossLine(const SmartHintSolution& hint, Appearance boxAppearance,
                                  NotesAnimationType animation) {
  const int digitMask = 1 << hint.Num;
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, NotAnimated),
                        HighlightBorder(hint.Zone, hint.Cell, NotAnimated),
                        HighlightArea(ZoneType::BOX, hint.Cell, boxAppearance)};
  for (const auto& [cell, otherNotes] : GetPatternCells(hint)) {
    highlights.push_back(ColourTargetCell(cell, NotAnimated));
    highlights.push_back(HighlightNotes(cell, HintColour::NoteGood, digitMask, animation));
    highlights.push_back(ColourNotes(cell, HintColour::NoteGood, otherNotes, NoAnimation));
  }
  return highlights;
}

Explanation ExplainBoxLineReduction(const SmartHintSolution& hint) {
  const std::size_t cellCount = hint.InterestingCells.size();
  const bool isPairOrTriple = cellCount == 2 || cellCount == 3;
  if (!isPairOrTriple || !AllHaveSize(cellCount, hint.AllEdits)) return {};
  Highlights withRemovedNotes = HighlightBoxAcrossLine(hint, NotAnimated, NoAnimation);
  AddRemovedNotes(withRemovedNotes, hint);

  const std::string prefix = "smarthints_box_line_reduction";
  return ExplainNoteCorrection(
      hint, prefix,
      {MakeStep("smarthints_common_cells", hint.Zone, {}, HighlightCellsInLine(hint)),
       MakeStep(prefix + "_step2", hint.Zone, {hint.Num},
                HighlightBoxAcrossLine(hint, Animated, AnimationBackOnly)),
       MakeStep(prefix + "_step3", hint.Zone, {hint.Num}, std::move(withRemovedNotes))});
}

}  // namespace

Explanation ExplainIntersection(const SmartHintSolution& hint) {
  const bool isPointing =
      hint.Type == HintSolution::pointing_pairs || hint.Type == HintSolution::pointing_triples;
  return isPointing ? ExplainPointingCells(hint) : ExplainBoxLineReduction(hint);
}

}  // namespace game::explaining
