#include "game/hints/explanation.h"

#include "game/hints/explanation_steps.h"

namespace game {

std::string ZoneSuffix(ZoneType zone) {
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

std::string TextKeyPrefix(HintSolution type) {
  return "smarthints_" + std::string(ToString(type));
}

Explanation ExplainNoteCorrection(const SmartHintSolution& solution, std::string title,
                                  std::vector<ExplanationStep> steps) {
  Explanation explanation;
  explanation.TextCaption = {title + "_title", ZoneType::NONE, false};
  explanation.Steps = std::move(steps);
  explanation.Edits = solution.CorrectedEdits;
  return explanation;
}

namespace {

// Creates an explanation for a hint that places a digit.
Explanation ExplainDigitPlacement(const SmartHintSolution& solution, std::vector<ExplanationStep> steps) {
  Explanation explanation = ExplainNoteCorrection(solution, TextKeyPrefix(solution.Type), std::move(steps));
  explanation.Applies = Explanation::Apply::PlaceDigit;
  explanation.Cell = solution.Cell;
  explanation.Num = solution.Num;
  return explanation;
}

Explanation ExplainLastFreeCell(const SmartHintSolution& solution) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(solution,
                               {MakeStep(prefix + "_step1", solution.Zone, {},
                                         {HighlightArea(solution.Zone, solution.Cell, Animated),
                                          HighlightBorder(solution.Zone, solution.Cell, Animated)}),
                                MakeStep(prefix + "_step2", ZoneType::NONE, {solution.Num},
                                         {HighlightArea(ZoneType::CELL, solution.Cell, Animated),
                                          HighlightBorder(solution.Zone, solution.Cell, NotAnimated),
                                          ShowDigit(solution.Cell, solution.Num)})});
}

// Highlights why the digit can't be anywhere else in the zone: first the rows, columns and boxes that rule
// out cells, then the digits in them.
Highlights HighlightReasons(const SmartHintSolution& solution) {
  Highlights reasons;
  const auto addZones = [&](ZoneType zone, const std::vector<CellPosition>& cells) {
    for (const CellPosition cell : cells) {
      reasons.push_back(HighlightArea(zone, cell, NotAnimated));
      reasons.push_back(ColourCells(zone, cell, HintColour::Alternative, AtOnce));
    }
  };
  addZones(ZoneType::ROW, solution.InterestingRows);
  addZones(ZoneType::COL, solution.InterestingCols);
  addZones(ZoneType::BOX, solution.InterestingBoxes);
  for (const CellPosition cell : solution.InterestingCells) {
    reasons.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, AtOnce));
    reasons.push_back(ColourDigit(cell, HintColour::White, AtOnce));
  }
  return reasons;
}

Explanation ExplainLastRemainingCell(const SmartHintSolution& solution) {
  const Highlights reasons = HighlightReasons(solution);
  // The digits are coloured first, then their rows, columns and boxes.
  constexpr int DigitsAnimationStep = 2, ZonesAnimationStep = 3;
  Highlights animatedReasons = reasons;
  for (ZoneHighlight& reason : animatedReasons)
    reason.Param = reason.Zone == ZoneType::CELL ? DigitsAnimationStep : ZonesAnimationStep;

  Highlights withCell = reasons;
  AddHighlights(withCell, {HighlightBorder(solution.Zone, solution.Cell, Animated),
                           HighlightArea(ZoneType::CELL, solution.Cell, Animated)});
  Highlights withDigit = reasons;
  AddHighlights(withDigit, {HighlightBorder(solution.Zone, solution.Cell, NotAnimated),
                            HighlightArea(ZoneType::CELL, solution.Cell, NotAnimated),
                            ShowDigit(solution.Cell, solution.Num)});
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(
      solution, {MakeStep(prefix + "_step1", ZoneType::NONE, {}, std::move(animatedReasons)),
                 MakeStep(prefix + "_step2", solution.Zone, {solution.Num}, std::move(withCell)),
                 MakeStep(prefix + "_step3", ZoneType::NONE, {solution.Num}, std::move(withDigit))});
}

Explanation ExplainLastPossibleNumber(const SmartHintSolution& solution) {
  const auto highlightZonesOfCell = [&](Appearance appearance) -> Highlights {
    return {HighlightArea(ZoneType::BOX, solution.Cell, appearance),
            HighlightArea(ZoneType::COL, solution.Cell, appearance),
            HighlightArea(ZoneType::ROW, solution.Cell, appearance),
            HighlightBorder(ZoneType::CELL, solution.Cell, appearance)};
  };
  const auto addOtherDigits = [&](Highlights& highlights, int animationStep) {
    for (const CellPosition cell : solution.InterestingCells) {
      highlights.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, animationStep));
      highlights.push_back(ColourDigit(cell, HintColour::White, animationStep));
    }
  };
  Highlights withOtherDigits = highlightZonesOfCell(NotAnimated);
  constexpr int FirstAnimationStep = 1;
  addOtherDigits(withOtherDigits, FirstAnimationStep);
  Highlights withDigit = highlightZonesOfCell(NotAnimated);
  withDigit.push_back(ShowDigit(solution.Cell, solution.Num));
  addOtherDigits(withDigit, AtOnce);

  std::vector<int> otherDigits;
  for (int digit = 1; digit <= GridSize; ++digit)
    if (digit != solution.Num) otherDigits.push_back(digit);
  const std::string prefix = TextKeyPrefix(solution.Type);
  ExplanationStep otherDigitsStep =
      MakeStep(prefix + "_step2", ZoneType::NONE, std::move(otherDigits), std::move(withOtherDigits));
  otherDigitsStep.TextMessage.FillsEachPlace = true;
  return ExplainDigitPlacement(
      solution, {MakeStep(prefix + "_step1", ZoneType::NONE, {}, highlightZonesOfCell(Animated)),
                 std::move(otherDigitsStep),
                 MakeStep(prefix + "_step3", ZoneType::NONE, {solution.Num}, std::move(withDigit))});
}

Explanation ExplainIncorrectNumbers(const SmartHintSolution& solution) {
  Highlights areas;
  for (const auto& [cell, notes] : solution.WrongDigits)
    areas.push_back(HighlightArea(ZoneType::CELL, SmartHintHelper::IndexToCoord(cell), NotAnimated));
  Highlights withMistakes = areas;
  Highlights withNewNotes = areas;
  for (const auto& [cellIndex, notes] : solution.WrongDigits) {
    const CellPosition cell = SmartHintHelper::IndexToCoord(cellIndex);
    withMistakes.push_back(ColourDigit(cell, HintColour::Mistake, AtOnce));
    withNewNotes.push_back(HideDigit(cell));
    withNewNotes.push_back(HighlightNotes(cell, HintColour::NoteAdd, notes, AnimationBackOnly));
  }
  const std::string prefix = TextKeyPrefix(solution.Type);
  Explanation explanation =
      ExplainNoteCorrection(solution, prefix,
                            {MakePlainTextStep(prefix + "_step1", std::move(withMistakes)),
                             MakePlainTextStep(prefix + "_step2", std::move(withNewNotes))});
  explanation.Applies = Explanation::Apply::RemoveMistakes;
  explanation.Edits = solution.WrongDigits;
  return explanation;
}

Explanation ExplainMissingNotes(const SmartHintSolution& solution) {
  const std::size_t cellCount = solution.InterestingCells.size();
  if (!AllHaveSize(cellCount, solution.MissingEdits, solution.WrongEdits)) return {};
  Highlights areas;
  for (const CellPosition cell : solution.InterestingCells)
    areas.push_back(HighlightArea(ZoneType::CELL, cell, NotAnimated));
  Highlights withChangedNotes = areas;
  for (std::size_t i = 0; i < cellCount; ++i) {
    const CellPosition cell = solution.InterestingCells[i];
    const int missingNotes = solution.MissingEdits[i];
    const int wrongNotes = solution.WrongEdits[i];
    if (missingNotes == 0 && wrongNotes == 0) continue;
    withChangedNotes.push_back(HighlightNotes(cell, HintColour::NoteAdd, missingNotes, AnimationBackOnly));
    withChangedNotes.push_back(HighlightNotes(cell, HintColour::NoteBad, wrongNotes, Animation));
  }
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(solution, prefix,
                               {MakePlainTextStep(prefix + "_step1", std::move(areas)),
                                MakePlainTextStep(prefix + "_step2", std::move(withChangedNotes))});
}

Explanation ExplainObviousSingles(const SmartHintSolution& solution) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(solution,
                               {MakeStep(prefix + "_step1", ZoneType::NONE, {},
                                         {HighlightArea(ZoneType::CELL, solution.Cell, Animated),
                                          HighlightBorder(ZoneType::CELL, solution.Cell, Animated)}),
                                MakeStep(prefix + "_step2", ZoneType::NONE, {solution.Num},
                                         {HighlightArea(ZoneType::CELL, solution.Cell, NotAnimated),
                                          HighlightBorder(ZoneType::CELL, solution.Cell, NotAnimated),
                                          ShowDigit(solution.Cell, solution.Num)})});
}

Explanation ExplainHiddenSingles(const SmartHintSolution& solution) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  const int digitMask = 1 << solution.Num;
  return ExplainDigitPlacement(
      solution,
      {MakeStep(prefix + "_step1", solution.Zone, {},
                {HighlightArea(solution.Zone, solution.Cell, Animated),
                 HighlightBorder(solution.Zone, solution.Cell, Animated)}),
       MakeStep(prefix + "_step2", ZoneType::NONE, {solution.Num},
                {HighlightArea(ZoneType::CELL, solution.Cell, Animated),
                 HighlightBorder(solution.Zone, solution.Cell, NotAnimated),
                 HighlightNotes(solution.Cell, HintColour::NoteGood, digitMask, AnimationBackOnly)}),
       MakeStep(prefix + "_step3", ZoneType::NONE, {solution.Num},
                {HighlightArea(ZoneType::CELL, solution.Cell, NotAnimated),
                 HighlightBorder(solution.Zone, solution.Cell, NotAnimated),
                 ShowDigit(solution.Cell, solution.Num)})});
}

Explanation ExplainFreeCell(const SmartHintSolution& solution) {
  Highlights areas;
  for (const CellPosition cell : solution.InterestingCells)
    areas.push_back(HighlightArea(ZoneType::CELL, cell, NotAnimated));
  const std::string prefix = TextKeyPrefix(solution.Type);
  Explanation explanation = ExplainNoteCorrection(
      solution, prefix, {MakeStep(prefix + "_step", ZoneType::NONE, {}, std::move(areas))});
  explanation.Applies = Explanation::Apply::PlayersChoice;
  return explanation;
}

}  // namespace
}  // namespace explaining

Explanation Explain(const SmartHintSolution& solution) {
  using enum HintSolution;
  switch (solution.Type) {
    case last_free_cell:
      return explaining::ExplainLastFreeCell(solution);
    case last_remaining_cell:
      return explaining::ExplainLastRemainingCell(solution);
    case last_possible_number:
      return explaining::ExplainLastPossibleNumber(solution);
    case incorrect_numbers:
      return explaining::ExplainIncorrectNumbers(solution);
    case notes:
      return explaining::ExplainMissingNotes(solution);
    case obvious_singles:
      return explaining::ExplainObviousSingles(solution);
    case hidden_singles:
      return explaining::ExplainHiddenSingles(solution);
    case obvious_pairs:
    case obvious_triples:
    case hidden_pairs:
    case hidden_triples:
      return explaining::ExplainGroup(solution);
    case pointing_pairs:
    case pointing_triples:
    case box_line_reduction_pairs:
    case box_line_reduction_triples:
      return explaining::ExplainIntersection(solution);
    case x_wing:
    case swordfish:
      return explaining::ExplainFish(solution);
    case y_wing:
      return explaining::ExplainYWing(solution);
    case bowman:
      return explaining::ExplainBowman(solution);
    case free_cell:
      return explaining::ExplainFreeCell(solution);
    case NONE:
      break;
  }
  return {};
}

}  // namespace game
