// Explains hints about pairs and triples, and about digits that are limited to the cells where a box and a
// line cross.
#include "game/hints/explanation_steps.h"

namespace game::explaining {
namespace {

bool IsHiddenGroup(HintSolution type) {
  return type == HintSolution::hidden_pairs || type == HintSolution::hidden_triples;
}

bool IsTriple(HintSolution type) {
  return type == HintSolution::obvious_triples || type == HintSolution::hidden_triples;
}

bool IsGroupDataComplete(const SmartHintSolution& solution) {
  const bool isHidden = IsHiddenGroup(solution.Type);
  const bool isTriple = IsTriple(solution.Type);
  const std::size_t groupSize = isTriple ? 3 : 2;
  if (!AllHaveSize(groupSize, solution.InterestingCells, solution.InterestingNumbers)) return false;
  if ((isHidden || isTriple) && !AllHaveSize(groupSize, solution.AllEdits)) return false;
  if (!isHidden) return solution.WrongEdits.size() == solution.CorrectedEdits.size();
  if (!AllHaveSize(groupSize, solution.WrongEdits)) return false;
  return !isTriple || solution.CorrectedEdits.size() >= groupSize;
}

// Returns those notes of the group's n-th cell that belong to the pair or triple.
int FindGroupNotes(const SmartHintSolution& solution, std::size_t n) {
  if (!IsTriple(solution.Type)) return solution.Mask;
  return IsHiddenGroup(solution.Type) ? solution.CorrectedEdits[n].Mask : solution.AllEdits[n];
}

Highlights HighlightZoneAndGroup(const SmartHintSolution& solution, Appearance appearance) {
  Highlights highlights{HighlightArea(solution.Zone, solution.Cell, appearance),
                        HighlightBorder(solution.Zone, solution.Cell, appearance)};
  for (const CellPosition cell : solution.InterestingCells)
    highlights.push_back(ColourTargetCell(cell, appearance));
  return highlights;
}

Highlights HighlightGroupCells(const SmartHintSolution& solution) {
  Highlights highlights = HighlightZoneAndGroup(solution, Animated);
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i) {
    const CellPosition cell = solution.InterestingCells[i];
    highlights.push_back(
        IsHiddenGroup(solution.Type)
            ? ColourNotes(cell, HintColour::Target, solution.AllEdits[i], Animation)
            : ColourNotes(cell, HintColour::NoteGood, FindGroupNotes(solution, i), Animation));
  }
  return highlights;
}

Highlights HighlightGroupNotes(const SmartHintSolution& solution, NotesAnimationType animation) {
  Highlights highlights = HighlightZoneAndGroup(solution, NotAnimated);
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i)
    highlights.push_back(HighlightNotes(solution.InterestingCells[i], HintColour::NoteGood,
                                        FindGroupNotes(solution, i), animation));
  return highlights;
}

Highlights HighlightGroupDigits(const SmartHintSolution& solution) {
  Highlights highlights = HighlightGroupNotes(solution, AnimationBackOnly);
  if (!IsHiddenGroup(solution.Type)) return highlights;
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i)
    if (solution.WrongEdits[i] > 0)
      highlights.push_back(
          ColourNotes(solution.InterestingCells[i], HintColour::Target, solution.WrongEdits[i], NoAnimation));
  return highlights;
}

// A hidden group loses notes in its own cells. An obvious group removes notes from the rest of its zone.
Highlights HighlightRemovedNotes(const SmartHintSolution& solution) {
  Highlights highlights = HighlightGroupNotes(solution, NoAnimation);
  for (std::size_t i = 0; i < solution.WrongEdits.size(); ++i) {
    const int removedNotes = solution.WrongEdits[i];
    if (removedNotes <= 0) continue;
    if (IsHiddenGroup(solution.Type)) {
      const CellPosition cell = solution.InterestingCells[i];
      highlights.push_back(ColourNotes(cell, HintColour::NoteBad, removedNotes, NoAnimation));
      highlights.push_back(HighlightNotes(cell, HintColour::NoteBad, removedNotes, Animation));
    } else {
      const CellPosition cell = SmartHintHelper::IndexToCoord(solution.CorrectedEdits[i].Cell);
      highlights.push_back(HighlightNotes(cell, HintColour::NoteBad, removedNotes, Animation));
    }
  }
  return highlights;
}

}  // namespace

Explanation ExplainGroup(const SmartHintSolution& solution) {
  if (!IsGroupDataComplete(solution)) return {};
  const std::string prefix = TextKeyPrefix(solution.Type);
  const std::vector<int>& digits = solution.InterestingNumbers;
  const ZoneType clearedZone = IsHiddenGroup(solution.Type) ? ZoneType::NONE : solution.Zone;
  return ExplainNoteCorrection(
      solution, prefix,
      {MakeStep("smarthints_common_cells", solution.Zone, {}, HighlightGroupCells(solution)),
       MakeStep(prefix + "_step2", ZoneType::NONE, digits, HighlightGroupDigits(solution)),
       MakeStep(prefix + "_step3", clearedZone, digits, HighlightRemovedNotes(solution))});
}

namespace {

Highlights HighlightPointingCells(const SmartHintSolution& solution) {
  Highlights highlights{HighlightArea(ZoneType::BOX, solution.Cell, Animated),
                        HighlightBorder(ZoneType::BOX, solution.Cell, Animated)};
  for (const CellPosition cell : solution.InterestingCells)
    highlights.push_back(ColourTargetCell(cell, Animated));
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i)
    highlights.push_back(
        ColourNotes(solution.InterestingCells[i], HintColour::Target, solution.AllEdits[i], Animation));
  return highlights;
}

Highlights HighlightLineThroughBox(const SmartHintSolution& solution, Appearance lineAppearance,
                                   NotesAnimationType animation) {
  const int digitMask = 1 << solution.Num;
  Highlights highlights{HighlightArea(solution.Zone, solution.Cell, lineAppearance),
                        HighlightArea(ZoneType::BOX, solution.Cell, NotAnimated),
                        HighlightBorder(ZoneType::BOX, solution.Cell, NotAnimated)};
  for (const CellPosition cell : solution.InterestingCells)
    highlights.push_back(ColourTargetCell(cell, NotAnimated));
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i)
    highlights.push_back(ColourNotes(solution.InterestingCells[i], HintColour::Target,
                                     solution.AllEdits[i] & ~digitMask, NoAnimation));
  for (const CellPosition cell : solution.InterestingCells)
    highlights.push_back(HighlightNotes(cell, HintColour::NoteGood, digitMask, animation));
  return highlights;
}

Explanation ExplainPointingCells(const SmartHintSolution& solution) {
  const std::size_t cellCount = solution.Type == HintSolution::pointing_pairs ? 2 : 3;
  if (!AllHaveSize(cellCount, solution.InterestingCells, solution.AllEdits)) return {};
  Highlights withRemovedNotes = HighlightLineThroughBox(solution, NotAnimated, NoAnimation);
  AddRemovedNotes(withRemovedNotes, solution);

  // Pairs and triples use the same texts, except for the title.
  const std::string prefix = TextKeyPrefix(HintSolution::pointing_pairs);
  return ExplainNoteCorrection(
      solution, TextKeyPrefix(solution.Type),
      {MakeStep("smarthints_common_cells", ZoneType::BOX, {}, HighlightPointingCells(solution)),
       MakeStep(prefix + "_step2", solution.Zone, {solution.Num},
                HighlightLineThroughBox(solution, Animated, AnimationBackOnly)),
       MakeStep(prefix + "_step3", solution.Zone, {solution.Num}, std::move(withRemovedNotes))});
}

Highlights HighlightCellsInLine(const SmartHintSolution& solution) {
  const int digitMask = 1 << solution.Num;
  Highlights highlights{HighlightArea(solution.Zone, solution.Cell, Animated),
                        HighlightBorder(solution.Zone, solution.Cell, Animated)};
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i) {
    const CellPosition cell = solution.InterestingCells[i];
    highlights.push_back(ColourTargetCell(cell, Animated));
    highlights.push_back(ColourNotes(cell, HintColour::NoteGood, digitMask, Animation));
    highlights.push_back(ColourNotes(cell, HintColour::NoteGood, solution.AllEdits[i], Animation));
  }
  return highlights;
}

Highlights HighlightBoxAcrossLine(const SmartHintSolution& solution, Appearance boxAppearance,
                                  NotesAnimationType animation) {
  const int digitMask = 1 << solution.Num;
  Highlights highlights{HighlightArea(solution.Zone, solution.Cell, NotAnimated),
                        HighlightBorder(solution.Zone, solution.Cell, NotAnimated),
                        HighlightArea(ZoneType::BOX, solution.Cell, boxAppearance)};
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i) {
    const CellPosition cell = solution.InterestingCells[i];
    highlights.push_back(ColourTargetCell(cell, NotAnimated));
    highlights.push_back(HighlightNotes(cell, HintColour::NoteGood, digitMask, animation));
    highlights.push_back(ColourNotes(cell, HintColour::NoteGood, solution.AllEdits[i], NoAnimation));
  }
  return highlights;
}

Explanation ExplainBoxLineReduction(const SmartHintSolution& solution) {
  const std::size_t cellCount = solution.InterestingCells.size();
  if ((cellCount != 2 && cellCount != 3) || !AllHaveSize(cellCount, solution.AllEdits)) return {};
  Highlights withRemovedNotes = HighlightBoxAcrossLine(solution, NotAnimated, NoAnimation);
  AddRemovedNotes(withRemovedNotes, solution);

  const std::string prefix = "smarthints_box_line_reduction";
  return ExplainNoteCorrection(
      solution, prefix,
      {MakeStep("smarthints_common_cells", solution.Zone, {}, HighlightCellsInLine(solution)),
       MakeStep(prefix + "_step2", solution.Zone, {solution.Num},
                HighlightBoxAcrossLine(solution, Animated, AnimationBackOnly)),
       MakeStep(prefix + "_step3", solution.Zone, {solution.Num}, std::move(withRemovedNotes))});
}

}  // namespace

Explanation ExplainIntersection(const SmartHintSolution& solution) {
  const bool isPointing =
      solution.Type == HintSolution::pointing_pairs || solution.Type == HintSolution::pointing_triples;
  return isPointing ? ExplainPointingCells(solution) : ExplainBoxLineReduction(solution);
}

}  // namespace game::explaining
