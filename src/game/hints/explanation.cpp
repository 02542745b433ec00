/*
 * Turns a hint into an explanation: a title, steps made of text keys and highlights, and the edits
 * that the hint makes. Explain() is the way in and picks a function by the hint's type. Hints
 * about single cells, mistakes and notes are explained here, while groups, intersections, fish,
 * Y-wings and Bowman's bingo are passed on. The functions here build one list of highlights per
 * step, often by copying a shared background and adding to it, and finish with MakeExplanation().
 * Nothing is stored between calls. An empty explanation means that there is nothing to show.
 */
#include "game/hints/explanation.h"

#include "game/hints/explanation_steps.h"

namespace game {

// Returns an empty string for NONE, so the suffix can be appended without a special case. Boxes
// are called "block" in the text keys. There is no default label, which lets compilers warn if a
// new zone type isn't handled.
std::string ZoneTextKeySuffix(ZoneType zone) {
  switch (zone) {
    case ZoneType::BOX:
      return "_block";
    case ZoneType::COL:
      return "_column";
    case ZoneType::ROW:
      return "_row";
    case ZoneType::CELL:
      return "_cell";
    case ZoneType::ALL:
      return "_all";
    case ZoneType::NONE:
      break;
  }
  return {};
}

namespace explaining {

// The title and step keys are made by appending to this prefix. They depend on the name that
// ToString() gives, so changing that name means changing the keys of the texts too.
std::string TextKeyPrefix(HintSolution type) {
  return "smarthints_" + std::string(ToString(type));
}

// Fills in what all explanations have in common, so that the callers only build the steps. The
// steps are taken by value and moved into the result.
Explanation MakeExplanation(const SmartHintSolution& hint, const std::string& textKeyPrefix,
                            std::vector<ExplanationStep> steps) {
  Explanation explanation;
  explanation.TextCaption = {.Key = textKeyPrefix + "_title", .HasTags = false};
  explanation.Steps = std::move(steps);
  explanation.Effect = EffectOf(hint.Type);
  explanation.Cell = hint.Cell;
  explanation.Num = hint.Num;
  // Reads the effect, so it must be set first. Hints that remove mistakes put notes in the wrong
  // cells, and the others use the corrected edits.
  explanation.Edits =
      explanation.Effect == HintEffect::RemoveMistakes ? hint.NotesForWrongCells : hint.CorrectedEdits;
  return explanation;
}

namespace {

// The first step animates the whole row, column or box. The second one keeps only its border, now
// static, and moves the attention to the cell and its digit.
Explanation ExplainLastFreeCell(const SmartHintSolution& hint) {
  Highlights zoneOfCell{HighlightArea(hint.Zone, hint.Cell, AnimatedZone),
                        HighlightBorder(hint.Zone, hint.Cell, AnimatedZone)};
  Highlights digitInCell{HighlightArea(ZoneType::CELL, hint.Cell, AnimatedZone),
                         HighlightBorder(hint.Zone, hint.Cell, StaticZone), ShowDigit(hint.Cell, hint.Num)};
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakeStep(prefix + "_step1", hint.Zone, std::move(zoneOfCell)),
                          MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num}, std::move(digitInCell))});
}

// Shows why the digit can't be anywhere else in the row, column or box. Highlights the other rows, columns
// and boxes that already contain it, and the digits themselves.
Highlights HighlightReasons(const SmartHintSolution& hint) {
  Highlights reasons;
  // One cell is enough to identify a whole row, column or box, so the lists contain a cell for
  // each zone. A zone gets two highlights: the area and its colour.
  const auto addZones = [&](ZoneType zone, const std::vector<CellPosition>& cells) {
    for (const CellPosition cell : cells) {
      reasons.push_back(HighlightArea(zone, cell, StaticZone));
      reasons.push_back(ColourCells(zone, cell, HintColour::Alternative, AtOnce));
    }
  };
  addZones(ZoneType::ROW, hint.InterestingRows);
  addZones(ZoneType::COL, hint.InterestingCols);
  addZones(ZoneType::BOX, hint.InterestingBoxes);
  for (const CellPosition cell : hint.InterestingCells) {
    reasons.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, AtOnce));
    reasons.push_back(ColourDigit(cell, HintColour::White, AtOnce));
  }
  return reasons;
}

// Colours the digits first, then their rows, columns and boxes.
Highlights AnimateReasons(Highlights reasons) {
  // The lower step is for the digits, which are therefore coloured before the zones that they
  // block.
  constexpr int DigitsAnimationStep = 2, ZonesAnimationStep = 3;
  for (ZoneHighlight& reason : reasons) {
    int& animationStep = reason.Param;
    // HighlightReasons() adds zones as rows, columns or boxes and never as cells, so the zone type
    // is enough to tell them from the cells with digits. This overwrites the timing that was set
    // there.
    animationStep = reason.Zone == ZoneType::CELL ? DigitsAnimationStep : ZonesAnimationStep;
  }
  return reasons;
}

Explanation ExplainLastRemainingCell(const SmartHintSolution& hint) {
  // Computed once and copied for all three steps. Only the copy for the first step goes through
  // AnimateReasons(), so the reasons don't start to move again in the later steps.
  const Highlights reasons = HighlightReasons(hint);
  Highlights reasonsAndCell = reasons;
  AddHighlights(reasonsAndCell, {HighlightBorder(hint.Zone, hint.Cell, AnimatedZone),
                                 HighlightArea(ZoneType::CELL, hint.Cell, AnimatedZone)});
  Highlights reasonsAndDigit = reasons;
  AddHighlights(reasonsAndDigit,
                {HighlightBorder(hint.Zone, hint.Cell, StaticZone),
                 HighlightArea(ZoneType::CELL, hint.Cell, StaticZone), ShowDigit(hint.Cell, hint.Num)});
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(
      hint, prefix,
      {MakeStep(prefix + "_step1", ZoneType::NONE, AnimateReasons(reasons)),
       MakeStep(prefix + "_step2", hint.Zone, {hint.Num}, std::move(reasonsAndCell)),
       MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, std::move(reasonsAndDigit))});
}

Explanation ExplainLastPossibleNumber(const SmartHintSolution& hint) {
  // The return type must be written out, because it can't be deduced from a braced list.
  const auto highlightZonesOfCell = [&](ZoneAnimation animation) -> Highlights {
    return {HighlightArea(ZoneType::BOX, hint.Cell, animation),
            HighlightArea(ZoneType::COL, hint.Cell, animation),
            HighlightArea(ZoneType::ROW, hint.Cell, animation),
            HighlightBorder(ZoneType::CELL, hint.Cell, animation)};
  };
  // The second step colours the other digits as an animation, and the third step shows them
  // coloured from the start.
  const auto addOtherDigits = [&](Highlights& highlights, int animationStep) {
    for (const CellPosition cell : hint.InterestingCells) {
      highlights.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, animationStep));
      highlights.push_back(ColourDigit(cell, HintColour::White, animationStep));
    }
  };
  Highlights withOtherDigits = highlightZonesOfCell(StaticZone);
  constexpr int FirstAnimationStep = 1;
  addOtherDigits(withOtherDigits, FirstAnimationStep);
  Highlights withDigit = highlightZonesOfCell(StaticZone);
  withDigit.push_back(ShowDigit(hint.Cell, hint.Num));
  addOtherDigits(withDigit, AtOnce);

  std::vector<int> otherDigits;
  // Collects all digits except the solution, in ascending order. For example, if the grid size is
  // 9 and the solution is 5, these are 1, 2, 3, 4, 6, 7, 8 and 9.
  for (int digit = 1; digit <= GridSize; ++digit)
    if (digit != hint.Num) otherDigits.push_back(digit);
  const std::string prefix = TextKeyPrefix(hint.Type);
  // This step has its own variable because a flag of its text has to be set before it is moved
  // into the explanation.
  ExplanationStep otherDigitsStep =
      MakeStep(prefix + "_step2", ZoneType::NONE, std::move(otherDigits), std::move(withOtherDigits));
  otherDigitsStep.TextMessage.RepeatsPlaceholder = true;
  return MakeExplanation(hint, prefix,
                         {MakeStep(prefix + "_step1", ZoneType::NONE, highlightZonesOfCell(AnimatedZone)),
                          std::move(otherDigitsStep),
                          MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, std::move(withDigit))});
}

// The first step marks the wrong digits, and the second one replaces them with notes. Both start
// with the same highlighted cells, so the loop collects the three parts separately.
Explanation ExplainIncorrectNumbers(const SmartHintSolution& hint) {
  Highlights wrongCells;
  Highlights wrongDigits;
  Highlights newNotes;
  for (const auto& [cellIndex, notes] : hint.NotesForWrongCells) {
    const CellPosition cell = SmartHintHelper::IndexToCoord(cellIndex);
    wrongCells.push_back(HighlightArea(ZoneType::CELL, cell, StaticZone));
    wrongDigits.push_back(ColourDigit(cell, HintColour::Mistake, AtOnce));
    // The digit must be hidden, or it would be shown together with the notes that replace it.
    AddHighlights(newNotes,
                  {HideDigit(cell), HighlightNotes(cell, HintColour::NoteAdd, notes, AnimatedDiscs)});
  }
  Highlights cellsWithDigits = wrongCells;
  AddHighlights(cellsWithDigits, wrongDigits);
  Highlights cellsWithNotes = wrongCells;
  AddHighlights(cellsWithNotes, newNotes);
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakePlainTextStep(prefix + "_step1", std::move(cellsWithDigits)),
                          MakePlainTextStep(prefix + "_step2", std::move(cellsWithNotes))});
}

Explanation ExplainWrongAndMissingNotes(const SmartHintSolution& hint) {
  const std::vector<CellPosition>& cellsToCorrect = hint.InterestingCells;
  // The three lists are parallel: index i is the same cell in all of them. If their sizes differ,
  // the masks can't be matched to the cells, so there is no explanation.
  if (!AllHaveSize(cellsToCorrect.size(), hint.MissingNotes, hint.WrongEdits)) return {};
  Highlights cells;
  Highlights changedNotes;
  for (std::size_t i = 0; i < cellsToCorrect.size(); ++i) {
    const CellPosition cell = cellsToCorrect[i];
    cells.push_back(HighlightArea(ZoneType::CELL, cell, StaticZone));
    const int missingNotes = hint.MissingNotes[i];
    const int wrongNotes = hint.WrongEdits[i];
    // The cell itself stays highlighted in both steps even if none of its notes change. Otherwise,
    // the masks say which notes to add and remove. For example, missing notes of 6 (binary 110)
    // add the digits 1 and 2.
    if (missingNotes == 0 && wrongNotes == 0) continue;
    AddHighlights(changedNotes, {HighlightNotes(cell, HintColour::NoteAdd, missingNotes, AnimatedDiscs),
                                 HighlightNotes(cell, HintColour::NoteBad, wrongNotes, AnimatedNotes)});
  }
  // Must be copied before `cells` is moved into the first step below.
  Highlights cellsWithChangedNotes = cells;
  AddHighlights(cellsWithChangedNotes, changedNotes);
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakePlainTextStep(prefix + "_step1", std::move(cells)),
                          MakePlainTextStep(prefix + "_step2", std::move(cellsWithChangedNotes))});
}

// The cell's own notes are enough to solve it, so the border is around the cell and not around a
// row, column or box, unlike for hidden singles.
Explanation ExplainObviousSingles(const SmartHintSolution& hint) {
  Highlights cell{HighlightArea(ZoneType::CELL, hint.Cell, AnimatedZone),
                  HighlightBorder(ZoneType::CELL, hint.Cell, AnimatedZone)};
  Highlights digitInCell{HighlightArea(ZoneType::CELL, hint.Cell, StaticZone),
                         HighlightBorder(ZoneType::CELL, hint.Cell, StaticZone),
                         ShowDigit(hint.Cell, hint.Num)};
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakeStep(prefix + "_step1", ZoneType::NONE, std::move(cell)),
                          MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num}, std::move(digitInCell))});
}

// Narrows down from the zone to the note in the cell, and then to the digit. The zone's border
// stays in all steps, because the digit is only unique within that zone.
Explanation ExplainHiddenSingles(const SmartHintSolution& hint) {
  Highlights zoneOfCell{HighlightArea(hint.Zone, hint.Cell, AnimatedZone),
                        HighlightBorder(hint.Zone, hint.Cell, AnimatedZone)};
  Highlights noteInCell{HighlightArea(ZoneType::CELL, hint.Cell, AnimatedZone),
                        HighlightBorder(hint.Zone, hint.Cell, StaticZone),
                        HighlightNotes(hint.Cell, HintColour::NoteGood, 1 << hint.Num, AnimatedDiscs)};
  Highlights digitInCell{HighlightArea(ZoneType::CELL, hint.Cell, StaticZone),
                         HighlightBorder(hint.Zone, hint.Cell, StaticZone), ShowDigit(hint.Cell, hint.Num)};
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakeStep(prefix + "_step1", hint.Zone, std::move(zoneOfCell)),
                          MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num}, std::move(noteInCell)),
                          MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, std::move(digitInCell))});
}

// Lets the player choose an empty cell to solve.
Explanation ExplainFreeCell(const SmartHintSolution& hint) {
  // There is no digit to show, so the single step only highlights the cells. Its key ends in
  // "_step" without a number.
  const std::vector<CellPosition>& emptyCells = hint.InterestingCells;
  Highlights cellsToChooseFrom;
  for (const CellPosition cell : emptyCells)
    cellsToChooseFrom.push_back(HighlightArea(ZoneType::CELL, cell, StaticZone));
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakeStep(prefix + "_step", ZoneType::NONE, std::move(cellsToChooseFrom))});
}

}  // namespace
}  // namespace explaining

Explanation Explain(const SmartHintSolution& hint) {
  using enum HintSolution;
  // NONE and values outside the enum end up at the empty explanation below. Leaving out a default
  // label lets compilers warn about a new hint type that isn't handled here.
  switch (hint.Type) {
    case last_free_cell:
      return explaining::ExplainLastFreeCell(hint);
    case last_remaining_cell:
      return explaining::ExplainLastRemainingCell(hint);
    case last_possible_number:
      return explaining::ExplainLastPossibleNumber(hint);
    case incorrect_numbers:
      return explaining::ExplainIncorrectNumbers(hint);
    case notes:
      return explaining::ExplainWrongAndMissingNotes(hint);
    case obvious_singles:
      return explaining::ExplainObviousSingles(hint);
    case hidden_singles:
      return explaining::ExplainHiddenSingles(hint);
    case obvious_pairs:
    case obvious_triples:
    case hidden_pairs:
    case hidden_triples:
      return explaining::ExplainGroup(hint);
    case pointing_pairs:
    case pointing_triples:
    case box_line_reduction_pairs:
    case box_line_reduction_triples:
      return explaining::ExplainIntersection(hint);
    // These share one function, which looks at the type again to tell them apart.
    case x_wing:
    case swordfish:
      return explaining::ExplainFish(hint);
    case y_wing:
      return explaining::ExplainYWing(hint);
    // The type alone isn't enough here: the hint must also be a SmartHintBowmanSolution object, or
    // the result is empty.
    case bowman:
      return explaining::ExplainBowman(hint);
    case free_cell:
      return explaining::ExplainFreeCell(hint);
    case NONE:
      break;
  }
  return {};
}

}  // namespace game
