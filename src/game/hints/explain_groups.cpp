// Explains hints about pairs and triples, and about digits that are limited to the cells where a box and a
// line cross.
#include "game/hints/explanation_steps.h"

namespace game::explaining {

Explanation ExplainGroup(const SmartHintSolution& solution) {
  const bool isHidden =
      solution.Type == HintSolution::hidden_pairs || solution.Type == HintSolution::hidden_triples;
  const bool isTriple =
      solution.Type == HintSolution::obvious_triples || solution.Type == HintSolution::hidden_triples;
  const std::size_t count = isTriple ? 3 : 2;
  const bool isWhole = AllHaveSize(count, solution.InterestingCells, solution.InterestingNumbers) &&
                       (!(isTriple || isHidden) || AllHaveSize(count, solution.AllEdits)) &&
                       (isHidden ? AllHaveSize(count, solution.WrongEdits)
                                 : solution.WrongEdits.size() == solution.CorrectedEdits.size()) &&
                       (!(isHidden && isTriple) || solution.CorrectedEdits.size() >= count);
  if (!isWhole) return {};

  const auto zone = [&](Appearance appearance) -> Highlights {
    Highlights list{HighlightArea(solution.Zone, solution.Cell, appearance),
                    HighlightBorder(solution.Zone, solution.Cell, appearance)};
    for (const CellPosition cell : solution.InterestingCells)
      list.push_back(ColourTargetCell(cell, appearance));
    return list;
  };
  // Returns the notes of a cell that belong to the pair or triple.
  const auto own = [&](std::size_t i) {
    if (!isTriple) return solution.Mask;
    return isHidden ? solution.CorrectedEdits[i].Mask : solution.AllEdits[i];
  };

  Highlights seen = zone(Animated);
  Highlights grouped = zone(Still);
  Highlights cleared = zone(Still);
  for (std::size_t i = 0; i < count; ++i) {
    const CellPosition cell = solution.InterestingCells[i];
    seen.push_back(isHidden ? ColourNotes(cell, HintColour::Target, solution.AllEdits[i], Animation)
                            : ColourNotes(cell, HintColour::NoteGood, own(i), Animation));
    grouped.push_back(HighlightNotes(cell, HintColour::NoteGood, own(i), AnimationBackOnly));
    cleared.push_back(HighlightNotes(cell, HintColour::NoteGood, own(i), NoAnimation));
  }
  if (isHidden) {
    for (std::size_t i = 0; i < count; ++i) {
      if (solution.WrongEdits[i] <= 0) continue;
      const CellPosition cell = solution.InterestingCells[i];
      grouped.push_back(ColourNotes(cell, HintColour::Target, solution.WrongEdits[i], NoAnimation));
      cleared.push_back(ColourNotes(cell, HintColour::NoteBad, solution.WrongEdits[i], NoAnimation));
      cleared.push_back(HighlightNotes(cell, HintColour::NoteBad, solution.WrongEdits[i], Animation));
    }
  } else {
    for (std::size_t i = 0; i < solution.WrongEdits.size(); ++i)
      if (solution.WrongEdits[i] > 0)
        cleared.push_back(HighlightNotes(SmartHintHelper::IndexToCoord(solution.CorrectedEdits[i].Cell),
                                         HintColour::NoteBad, solution.WrongEdits[i], Animation));
  }

  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(
      solution, prefix,
      {{{"smarthints_common_cells", solution.Zone}, std::move(seen)},
       {{prefix + "_step2", ZoneType::NONE, true, solution.InterestingNumbers}, std::move(grouped)},
       {{prefix + "_step3", isHidden ? ZoneType::NONE : solution.Zone, true, solution.InterestingNumbers},
        std::move(cleared)}});
}

namespace {

Explanation ExplainPointingCells(const SmartHintSolution& solution) {
  const std::size_t count = solution.Type == HintSolution::pointing_pairs ? 2 : 3;
  if (!AllHaveSize(count, solution.InterestingCells, solution.AllEdits)) return {};
  const int digit = 1 << solution.Num;

  Highlights seen{HighlightArea(ZoneType::BOX, solution.Cell, Animated),
                  HighlightBorder(ZoneType::BOX, solution.Cell, Animated)};
  for (const CellPosition cell : solution.InterestingCells) seen.push_back(ColourTargetCell(cell, Animated));
  for (std::size_t i = 0; i < count; ++i)
    seen.push_back(
        ColourNotes(solution.InterestingCells[i], HintColour::Target, solution.AllEdits[i], Animation));

  const auto crossing = [&](Appearance line, NotesAnimationType animation) {
    Highlights list{HighlightArea(solution.Zone, solution.Cell, line),
                    HighlightArea(ZoneType::BOX, solution.Cell, Still),
                    HighlightBorder(ZoneType::BOX, solution.Cell, Still)};
    for (const CellPosition cell : solution.InterestingCells) list.push_back(ColourTargetCell(cell, Still));
    for (std::size_t i = 0; i < count; ++i)
      list.push_back(ColourNotes(solution.InterestingCells[i], HintColour::Target,
                                 solution.AllEdits[i] & ~digit, NoAnimation));
    for (const CellPosition cell : solution.InterestingCells)
      list.push_back(HighlightNotes(cell, HintColour::NoteGood, digit, animation));
    return list;
  };
  Highlights cleared = crossing(Still, NoAnimation);
  AddRemovedNotes(cleared, solution, digit);

  // Pairs and triples use the same texts, except for the title.
  const std::string prefix = TextKeyPrefix(HintSolution::pointing_pairs);
  return ExplainNoteCorrection(
      solution, TextKeyPrefix(solution.Type),
      {{{"smarthints_common_cells", ZoneType::BOX}, std::move(seen)},
       {{prefix + "_step2", solution.Zone, true, {solution.Num}}, crossing(Animated, AnimationBackOnly)},
       {{prefix + "_step3", solution.Zone, true, {solution.Num}}, std::move(cleared)}});
}

Explanation ExplainBoxLineReduction(const SmartHintSolution& solution) {
  const std::size_t count = solution.InterestingCells.size();
  if ((count != 2 && count != 3) || !AllHaveSize(count, solution.AllEdits)) return {};
  const int digit = 1 << solution.Num;

  Highlights seen{HighlightArea(solution.Zone, solution.Cell, Animated),
                  HighlightBorder(solution.Zone, solution.Cell, Animated)};
  for (std::size_t i = 0; i < count; ++i)
    AddHighlights(seen, {ColourTargetCell(solution.InterestingCells[i], Animated),
                         ColourNotes(solution.InterestingCells[i], HintColour::NoteGood, digit, Animation),
                         ColourNotes(solution.InterestingCells[i], HintColour::NoteGood, solution.AllEdits[i],
                                     Animation)});
  const auto crossing = [&](Appearance box, NotesAnimationType animation) {
    Highlights list{HighlightArea(solution.Zone, solution.Cell, Still),
                    HighlightBorder(solution.Zone, solution.Cell, Still),
                    HighlightArea(ZoneType::BOX, solution.Cell, box)};
    for (std::size_t i = 0; i < count; ++i)
      AddHighlights(list,
                    {ColourTargetCell(solution.InterestingCells[i], Still),
                     HighlightNotes(solution.InterestingCells[i], HintColour::NoteGood, digit, animation),
                     ColourNotes(solution.InterestingCells[i], HintColour::NoteGood, solution.AllEdits[i],
                                 NoAnimation)});
    return list;
  };
  Highlights cleared = crossing(Still, NoAnimation);
  AddRemovedNotes(cleared, solution, digit);

  const std::string prefix = "smarthints_box_line_reduction";
  return ExplainNoteCorrection(
      solution, prefix,
      {{{"smarthints_common_cells", solution.Zone}, std::move(seen)},
       {{prefix + "_step2", solution.Zone, true, {solution.Num}}, crossing(Animated, AnimationBackOnly)},
       {{prefix + "_step3", solution.Zone, true, {solution.Num}}, std::move(cleared)}});
}

}  // namespace

Explanation ExplainIntersection(const SmartHintSolution& solution) {
  const bool isPointing =
      solution.Type == HintSolution::pointing_pairs || solution.Type == HintSolution::pointing_triples;
  return isPointing ? ExplainPointingCells(solution) : ExplainBoxLineReduction(solution);
}

}  // namespace game::explaining
