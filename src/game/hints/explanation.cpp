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

std::string Prefix(HintSolution type) {
  return "smarthints_" + std::string(ToString(type));
}

Explanation Corrects(const SmartHintSolution& solution, std::string title,
                     std::vector<ExplanationStep> steps) {
  Explanation explanation;
  explanation.TextCaption = {title + "_title", ZoneType::NONE, false};
  explanation.Steps = std::move(steps);
  explanation.Edits = solution.CorrectedEdits;
  return explanation;
}

namespace {

// Creates an explanation for a hint that places a digit.
Explanation Places(const SmartHintSolution& solution, std::vector<ExplanationStep> steps) {
  Explanation explanation = Corrects(solution, Prefix(solution.Type), std::move(steps));
  explanation.Applies = Explanation::Apply::PlaceDigit;
  explanation.Cell = solution.Cell;
  explanation.Num = solution.Num;
  return explanation;
}

Explanation LastFreeCell(const SmartHintSolution& s) {
  const std::string prefix = Prefix(s.Type);
  return Places(
      s, {{{prefix + "_step1", s.Zone}, {Area(s.Zone, s.Cell, Animated), Border(s.Zone, s.Cell, Animated)}},
          {{prefix + "_step2", ZoneType::NONE, true, {s.Num}},
           {Area(ZoneType::CELL, s.Cell, Animated), Border(s.Zone, s.Cell, Still), Digit(s.Cell, s.Num)}}});
}

Explanation LastRemainingCell(const SmartHintSolution& s) {
  // The reasons why the digit can't be anywhere else in the zone: first the rows, columns and boxes that rule
  // out cells, then the digits in them.
  Highlights reasons;
  const auto addZones = [&](ZoneType zone, const std::vector<CellPosition>& cells) {
    for (const CellPosition cell : cells) {
      reasons.push_back(Area(zone, cell, Still));
      reasons.push_back(CellColour(zone, cell, HintColour::Alternative, 0));
    }
  };
  addZones(ZoneType::ROW, s.InterestingRows);
  addZones(ZoneType::COL, s.InterestingCols);
  addZones(ZoneType::BOX, s.InterestingBoxes);
  for (const CellPosition cell : s.InterestingCells) {
    reasons.push_back(CellColour(ZoneType::CELL, cell, HintColour::Target, 0));
    reasons.push_back(DigitColour(cell, HintColour::White, 0));
  }

  // The digits are coloured first, then their rows, columns and boxes.
  Highlights appearing = reasons;
  for (ZoneHighlight& each : appearing) each.Param = each.Zone == ZoneType::CELL ? 2 : 3;
  Highlights leaving = reasons;
  Add(leaving, {Border(s.Zone, s.Cell, Animated), Area(ZoneType::CELL, s.Cell, Animated)});
  Highlights placed = reasons;
  Add(placed, {Border(s.Zone, s.Cell, Still), Area(ZoneType::CELL, s.Cell, Still), Digit(s.Cell, s.Num)});
  const std::string prefix = Prefix(s.Type);
  return Places(s, {{{prefix + "_step1"}, std::move(appearing)},
                    {{prefix + "_step2", s.Zone, true, {s.Num}}, std::move(leaving)},
                    {{prefix + "_step3", ZoneType::NONE, true, {s.Num}}, std::move(placed)}});
}

Explanation LastPossibleNumber(const SmartHintSolution& s) {
  const auto cross = [&](Entry entry) -> Highlights {
    return {Area(ZoneType::BOX, s.Cell, entry), Area(ZoneType::COL, s.Cell, entry),
            Area(ZoneType::ROW, s.Cell, entry), Border(ZoneType::CELL, s.Cell, entry)};
  };
  const auto addOthers = [&](Highlights& list, int beat) {
    for (const CellPosition cell : s.InterestingCells) {
      list.push_back(CellColour(ZoneType::CELL, cell, HintColour::Target, beat));
      list.push_back(DigitColour(cell, HintColour::White, beat));
    }
  };
  Highlights others = cross(Still);
  addOthers(others, 1);
  Highlights placed = cross(Still);
  placed.push_back(Digit(s.Cell, s.Num));
  addOthers(placed, 0);

  std::vector<int> otherDigits;
  for (int digit = 1; digit <= 9; ++digit)
    if (digit != s.Num) otherDigits.push_back(digit);
  const std::string prefix = Prefix(s.Type);
  return Places(s,
                {{{prefix + "_step1"}, cross(Animated)},
                 {{prefix + "_step2", ZoneType::NONE, true, std::move(otherDigits), true}, std::move(others)},
                 {{prefix + "_step3", ZoneType::NONE, true, {s.Num}}, std::move(placed)}});
}

Explanation IncorrectNumbers(const SmartHintSolution& s) {
  Highlights wrong;
  for (const auto& [cell, mask] : s.WrongDigits)
    wrong.push_back(Area(ZoneType::CELL, SmartHintHelper::IndexToCoord(cell), Still));
  Highlights replaced = wrong;
  for (const auto& [cell, mask] : s.WrongDigits) {
    const CellPosition coord = SmartHintHelper::IndexToCoord(cell);
    wrong.push_back(DigitColour(coord, HintColour::Mistake, 0));
    replaced.push_back(Digit(coord, 0));
    replaced.push_back(Notes(coord, HintColour::NoteAdd, mask, AnimationBackOnly));
  }
  const std::string prefix = Prefix(s.Type);
  Explanation explanation = Corrects(s, prefix,
                                     {{{prefix + "_step1", ZoneType::NONE, false}, std::move(wrong)},
                                      {{prefix + "_step2", ZoneType::NONE, false}, std::move(replaced)}});
  explanation.Applies = Explanation::Apply::RemoveMistakes;
  explanation.Edits = s.WrongDigits;
  return explanation;
}

Explanation MissingNotes(const SmartHintSolution& s) {
  const std::size_t count = s.InterestingCells.size();
  if (!Have(count, s.MissingEdits, s.WrongEdits)) return {};
  Highlights cells;
  for (const CellPosition cell : s.InterestingCells) cells.push_back(Area(ZoneType::CELL, cell, Still));
  Highlights changed = cells;
  for (std::size_t i = 0; i < count; ++i) {
    if (s.MissingEdits[i] == 0 && s.WrongEdits[i] == 0) continue;
    changed.push_back(
        Notes(s.InterestingCells[i], HintColour::NoteAdd, s.MissingEdits[i], AnimationBackOnly));
    changed.push_back(Notes(s.InterestingCells[i], HintColour::NoteBad, s.WrongEdits[i], Animation));
  }
  const std::string prefix = Prefix(s.Type);
  return Corrects(s, prefix,
                  {{{prefix + "_step1", ZoneType::NONE, false}, std::move(cells)},
                   {{prefix + "_step2", ZoneType::NONE, false}, std::move(changed)}});
}

Explanation ObviousSingles(const SmartHintSolution& s) {
  const std::string prefix = Prefix(s.Type);
  return Places(
      s,
      {{{prefix + "_step1"},
        {Area(ZoneType::CELL, s.Cell, Animated), Border(ZoneType::CELL, s.Cell, Animated)}},
       {{prefix + "_step2", ZoneType::NONE, true, {s.Num}},
        {Area(ZoneType::CELL, s.Cell, Still), Border(ZoneType::CELL, s.Cell, Still), Digit(s.Cell, s.Num)}}});
}

Explanation HiddenSingles(const SmartHintSolution& s) {
  const std::string prefix = Prefix(s.Type);
  return Places(
      s, {{{prefix + "_step1", s.Zone}, {Area(s.Zone, s.Cell, Animated), Border(s.Zone, s.Cell, Animated)}},
          {{prefix + "_step2", ZoneType::NONE, true, {s.Num}},
           {Area(ZoneType::CELL, s.Cell, Animated), Border(s.Zone, s.Cell, Still),
            Notes(s.Cell, HintColour::NoteGood, 1 << s.Num, AnimationBackOnly)}},
          {{prefix + "_step3", ZoneType::NONE, true, {s.Num}},
           {Area(ZoneType::CELL, s.Cell, Still), Border(s.Zone, s.Cell, Still), Digit(s.Cell, s.Num)}}});
}

Explanation FreeCell(const SmartHintSolution& s) {
  Highlights cells;
  for (const CellPosition cell : s.InterestingCells) cells.push_back(Area(ZoneType::CELL, cell, Still));
  const std::string prefix = Prefix(s.Type);
  Explanation explanation = Corrects(s, prefix, {{{prefix + "_step"}, std::move(cells)}});
  explanation.Applies = Explanation::Apply::PlayersChoice;
  return explanation;
}

}  // namespace
}  // namespace explaining

Explanation Explain(const SmartHintSolution& solution) {
  using enum HintSolution;
  switch (solution.Type) {
    case last_free_cell:
      return explaining::LastFreeCell(solution);
    case last_remaining_cell:
      return explaining::LastRemainingCell(solution);
    case last_possible_number:
      return explaining::LastPossibleNumber(solution);
    case incorrect_numbers:
      return explaining::IncorrectNumbers(solution);
    case notes:
      return explaining::MissingNotes(solution);
    case obvious_singles:
      return explaining::ObviousSingles(solution);
    case hidden_singles:
      return explaining::HiddenSingles(solution);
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
      return explaining::FreeCell(solution);
    case NONE:
      break;
  }
  return {};
}

}  // namespace game
