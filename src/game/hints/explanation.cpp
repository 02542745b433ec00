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
  return ExplainDigitPlacement(solution, {{{prefix + "_step1", solution.Zone},
                                           {HighlightArea(solution.Zone, solution.Cell, Animated),
                                            HighlightBorder(solution.Zone, solution.Cell, Animated)}},
                                          {{prefix + "_step2", ZoneType::NONE, true, {solution.Num}},
                                           {HighlightArea(ZoneType::CELL, solution.Cell, Animated),
                                            HighlightBorder(solution.Zone, solution.Cell, Still),
                                            ShowDigit(solution.Cell, solution.Num)}}});
}

Explanation ExplainLastRemainingCell(const SmartHintSolution& solution) {
  // The reasons why the digit can't be anywhere else in the zone: first the rows, columns and boxes that rule
  // out cells, then the digits in them.
  Highlights reasons;
  const auto addZones = [&](ZoneType zone, const std::vector<CellPosition>& cells) {
    for (const CellPosition cell : cells) {
      reasons.push_back(HighlightArea(zone, cell, Still));
      reasons.push_back(ColourCells(zone, cell, HintColour::Alternative, 0));
    }
  };
  addZones(ZoneType::ROW, solution.InterestingRows);
  addZones(ZoneType::COL, solution.InterestingCols);
  addZones(ZoneType::BOX, solution.InterestingBoxes);
  for (const CellPosition cell : solution.InterestingCells) {
    reasons.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, 0));
    reasons.push_back(ColourDigit(cell, HintColour::White, 0));
  }

  // The digits are coloured first, then their rows, columns and boxes.
  Highlights appearing = reasons;
  for (ZoneHighlight& each : appearing) each.Param = each.Zone == ZoneType::CELL ? 2 : 3;
  Highlights leaving = reasons;
  AddHighlights(leaving, {HighlightBorder(solution.Zone, solution.Cell, Animated),
                          HighlightArea(ZoneType::CELL, solution.Cell, Animated)});
  Highlights placed = reasons;
  AddHighlights(
      placed, {HighlightBorder(solution.Zone, solution.Cell, Still),
               HighlightArea(ZoneType::CELL, solution.Cell, Still), ShowDigit(solution.Cell, solution.Num)});
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(
      solution, {{{prefix + "_step1"}, std::move(appearing)},
                 {{prefix + "_step2", solution.Zone, true, {solution.Num}}, std::move(leaving)},
                 {{prefix + "_step3", ZoneType::NONE, true, {solution.Num}}, std::move(placed)}});
}

Explanation ExplainLastPossibleNumber(const SmartHintSolution& solution) {
  const auto cross = [&](Appearance appearance) -> Highlights {
    return {HighlightArea(ZoneType::BOX, solution.Cell, appearance),
            HighlightArea(ZoneType::COL, solution.Cell, appearance),
            HighlightArea(ZoneType::ROW, solution.Cell, appearance),
            HighlightBorder(ZoneType::CELL, solution.Cell, appearance)};
  };
  const auto addOthers = [&](Highlights& list, int animationStep) {
    for (const CellPosition cell : solution.InterestingCells) {
      list.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, animationStep));
      list.push_back(ColourDigit(cell, HintColour::White, animationStep));
    }
  };
  Highlights others = cross(Still);
  addOthers(others, 1);
  Highlights placed = cross(Still);
  placed.push_back(ShowDigit(solution.Cell, solution.Num));
  addOthers(placed, 0);

  std::vector<int> otherDigits;
  for (int digit = 1; digit <= 9; ++digit)
    if (digit != solution.Num) otherDigits.push_back(digit);
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(
      solution, {{{prefix + "_step1"}, cross(Animated)},
                 {{prefix + "_step2", ZoneType::NONE, true, std::move(otherDigits), true}, std::move(others)},
                 {{prefix + "_step3", ZoneType::NONE, true, {solution.Num}}, std::move(placed)}});
}

Explanation ExplainIncorrectNumbers(const SmartHintSolution& solution) {
  Highlights wrong;
  for (const auto& [cell, mask] : solution.WrongDigits)
    wrong.push_back(HighlightArea(ZoneType::CELL, SmartHintHelper::IndexToCoord(cell), Still));
  Highlights replaced = wrong;
  for (const auto& [cell, mask] : solution.WrongDigits) {
    const CellPosition coord = SmartHintHelper::IndexToCoord(cell);
    wrong.push_back(ColourDigit(coord, HintColour::Mistake, 0));
    replaced.push_back(ShowDigit(coord, 0));
    replaced.push_back(HighlightNotes(coord, HintColour::NoteAdd, mask, AnimationBackOnly));
  }
  const std::string prefix = TextKeyPrefix(solution.Type);
  Explanation explanation =
      ExplainNoteCorrection(solution, prefix,
                            {{{prefix + "_step1", ZoneType::NONE, false}, std::move(wrong)},
                             {{prefix + "_step2", ZoneType::NONE, false}, std::move(replaced)}});
  explanation.Applies = Explanation::Apply::RemoveMistakes;
  explanation.Edits = solution.WrongDigits;
  return explanation;
}

Explanation ExplainMissingNotes(const SmartHintSolution& solution) {
  const std::size_t count = solution.InterestingCells.size();
  if (!AllHaveSize(count, solution.MissingEdits, solution.WrongEdits)) return {};
  Highlights cells;
  for (const CellPosition cell : solution.InterestingCells)
    cells.push_back(HighlightArea(ZoneType::CELL, cell, Still));
  Highlights changed = cells;
  for (std::size_t i = 0; i < count; ++i) {
    if (solution.MissingEdits[i] == 0 && solution.WrongEdits[i] == 0) continue;
    changed.push_back(HighlightNotes(solution.InterestingCells[i], HintColour::NoteAdd,
                                     solution.MissingEdits[i], AnimationBackOnly));
    changed.push_back(
        HighlightNotes(solution.InterestingCells[i], HintColour::NoteBad, solution.WrongEdits[i], Animation));
  }
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(solution, prefix,
                               {{{prefix + "_step1", ZoneType::NONE, false}, std::move(cells)},
                                {{prefix + "_step2", ZoneType::NONE, false}, std::move(changed)}});
}

Explanation ExplainObviousSingles(const SmartHintSolution& solution) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(solution, {{{prefix + "_step1"},
                                           {HighlightArea(ZoneType::CELL, solution.Cell, Animated),
                                            HighlightBorder(ZoneType::CELL, solution.Cell, Animated)}},
                                          {{prefix + "_step2", ZoneType::NONE, true, {solution.Num}},
                                           {HighlightArea(ZoneType::CELL, solution.Cell, Still),
                                            HighlightBorder(ZoneType::CELL, solution.Cell, Still),
                                            ShowDigit(solution.Cell, solution.Num)}}});
}

Explanation ExplainHiddenSingles(const SmartHintSolution& solution) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainDigitPlacement(
      solution,
      {{{prefix + "_step1", solution.Zone},
        {HighlightArea(solution.Zone, solution.Cell, Animated),
         HighlightBorder(solution.Zone, solution.Cell, Animated)}},
       {{prefix + "_step2", ZoneType::NONE, true, {solution.Num}},
        {HighlightArea(ZoneType::CELL, solution.Cell, Animated),
         HighlightBorder(solution.Zone, solution.Cell, Still),
         HighlightNotes(solution.Cell, HintColour::NoteGood, 1 << solution.Num, AnimationBackOnly)}},
       {{prefix + "_step3", ZoneType::NONE, true, {solution.Num}},
        {HighlightArea(ZoneType::CELL, solution.Cell, Still),
         HighlightBorder(solution.Zone, solution.Cell, Still), ShowDigit(solution.Cell, solution.Num)}}});
}

Explanation ExplainFreeCell(const SmartHintSolution& solution) {
  Highlights cells;
  for (const CellPosition cell : solution.InterestingCells)
    cells.push_back(HighlightArea(ZoneType::CELL, cell, Still));
  const std::string prefix = TextKeyPrefix(solution.Type);
  Explanation explanation = ExplainNoteCorrection(solution, prefix, {{{prefix + "_step"}, std::move(cells)}});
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
