// Explains the patterns that extend over the whole board: X-wing, swordfish, Y-wing and Bowman's bingo.
#include "game/hints/explanation_steps.h"

namespace game::explaining {

namespace {

Explanation ExplainInThreeSteps(const SmartHintSolution& solution, Highlights first, Highlights second,
                                Highlights third) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(
      solution, prefix,
      {{{prefix + "_step1", solution.Zone, true, {solution.Num}}, std::move(first)},
       {{prefix + "_step2", solution.Zone, true, {solution.Num}}, std::move(second)},
       {{prefix + "_step3", solution.Zone, true, {solution.Num}}, std::move(third)}});
}

Explanation ExplainXWing(const SmartHintSolution& solution, ZoneType cover) {
  const auto& cells = solution.InterestingCells;
  const int digit = 1 << solution.Num;
  const CellPosition secondBase = solution.Zone == ZoneType::ROW ? cells[2] : cells[1];
  const CellPosition secondCover = solution.Zone == ZoneType::ROW ? cells[1] : cells[2];
  const auto lines = [&](Appearance appearance) -> Highlights {
    return {HighlightArea(solution.Zone, cells[0], appearance),
            HighlightBorder(solution.Zone, cells[0], appearance),
            HighlightArea(solution.Zone, secondBase, appearance),
            HighlightBorder(solution.Zone, secondBase, appearance)};
  };

  Highlights corners = lines(Animated);
  Highlights diagonals = lines(Still);
  for (std::size_t i = 0; i < cells.size(); ++i) {
    AddHighlights(corners, {ColourTargetCell(cells[i], Animated),
                            ColourNotes(cells[i], HintColour::Target, solution.AllEdits[i], Animation),
                            HighlightNotes(cells[i], HintColour::NoteGood, digit, NoAnimation)});
    AddHighlights(diagonals, {ColourTargetCell(cells[i], Still),
                              ColourNotes(cells[i], HintColour::Target, solution.AllEdits[i], NoAnimation)});
  }
  // In an X-wing, the digit must be at both ends of one of the two diagonals. Show both possibilities.
  AddHighlights(diagonals, {HighlightNotes(cells[0], HintColour::NoteGood, digit, NoAnimation),
                            HighlightNotes(cells[3], HintColour::NoteGood, digit, NoAnimation),
                            ConnectNotes(cells[0], cells[3], HintColour::NoteAdd, solution.Num),
                            HighlightNotes(cells[1], HintColour::NoteAdd, digit, NoAnimation),
                            HighlightNotes(cells[2], HintColour::NoteAdd, digit, NoAnimation),
                            ConnectNotes(cells[2], cells[1], HintColour::NoteGood, solution.Num)});
  Highlights cleared = diagonals;
  AddHighlights(cleared,
                {HighlightArea(cover, cells[0], Animated), HighlightArea(cover, secondCover, Animated)});
  AddRemovedNotes(cleared, solution, digit);
  return ExplainInThreeSteps(solution, std::move(corners), std::move(diagonals), std::move(cleared));
}

Explanation ExplainSwordfish(const SmartHintSolution& solution, ZoneType cover) {
  const auto& cells = solution.InterestingCells;
  const int digit = 1 << solution.Num;
  const auto pattern = [&](Appearance appearance, NotesAnimationType animation) {
    Highlights list;
    for (const int i : {0, 2, 4}) list.push_back(HighlightArea(solution.Zone, cells[i], appearance));
    for (const int i : {0, 2, 4}) list.push_back(HighlightBorder(solution.Zone, cells[i], appearance));
    for (std::size_t i = 0; i < cells.size(); ++i)
      AddHighlights(list, {ColourTargetCell(cells[i], appearance),
                           HighlightNotes(cells[i], HintColour::NoteGood, digit, animation),
                           ColourNotes(cells[i], HintColour::NoteGood, solution.AllEdits[i], animation)});
    return list;
  };
  Highlights linked = pattern(Still, NoAnimation);
  for (const CellPosition from : cells)
    for (const CellPosition to : cells)
      if (!(from == to) && (from.x == to.x || from.y == to.y))
        linked.push_back(ConnectNotes(from, to, HintColour::NoteGood, solution.Num));
  Highlights cleared = linked;
  // The first four of the pattern's six cells already include a cell of each crossing line.
  for (const int i : {0, 1, 2, 3}) cleared.push_back(HighlightArea(cover, cells[i], Animated));
  AddRemovedNotes(cleared, solution, digit);
  return ExplainInThreeSteps(solution, pattern(Animated, AnimationBackOnly), std::move(linked),
                             std::move(cleared));
}

}  // namespace

Explanation ExplainFish(const SmartHintSolution& solution) {
  const bool isXWing = solution.Type == HintSolution::x_wing;
  if (!AllHaveSize(isXWing ? 4 : 6, solution.InterestingCells, solution.AllEdits)) return {};
  const ZoneType cover = solution.Zone == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
  return isXWing ? ExplainXWing(solution, cover) : ExplainSwordfish(solution, cover);
}

Explanation ExplainYWing(const SmartHintSolution& solution) {
  if (!AllHaveSize(3, solution.InterestingCells, solution.AllEdits, solution.InterestingNumbers)) return {};
  const auto& cells = solution.InterestingCells;
  const CellPosition pivot = cells[0];
  const int digit = 1 << solution.Num;
  const auto inPivotsBox = [&](CellPosition cell) {
    return SmartHintHelper::IsCellsInSamePiece(pivot, cell, ZoneType::BOX);
  };
  const bool isFirstNear = inPivotsBox(cells[1]);
  const bool isSecondNear = inPivotsBox(cells[2]);
  const auto addPivotAreas = [&](Highlights& list, Appearance appearance) {
    if (isFirstNear || isSecondNear) list.push_back(HighlightArea(ZoneType::BOX, pivot, appearance));
    if (!isFirstNear) list.push_back(HighlightArea(ZoneType::ROW, pivot, appearance));
    if (!isSecondNear) list.push_back(HighlightArea(ZoneType::COL, pivot, appearance));
  };

  Highlights seen;
  Highlights joined{ColourTargetCell(pivot, Animated), HighlightArea(ZoneType::CELL, cells[1], Still),
                    HighlightArea(ZoneType::CELL, cells[2], Still)};
  for (std::size_t i = 0; i < 3; ++i) {
    AddHighlights(seen, {HighlightArea(ZoneType::CELL, cells[i], Animated),
                         HighlightBorder(ZoneType::CELL, cells[i], Animated),
                         HighlightNotes(cells[i], HintColour::NoteGood, solution.AllEdits[i], NoAnimation)});
    AddHighlights(joined,
                  {HighlightBorder(ZoneType::CELL, cells[i], Still),
                   HighlightNotes(cells[i], HintColour::NoteGood, solution.AllEdits[i], NoAnimation)});
  }
  addPivotAreas(joined, Animated);

  Highlights cleared{ColourTargetCell(pivot, Still), HighlightArea(ZoneType::CELL, cells[1], Still),
                     HighlightArea(ZoneType::CELL, cells[2], Still)};
  for (const CellPosition cell : cells) cleared.push_back(HighlightBorder(ZoneType::CELL, cell, Still));
  AddHighlights(
      cleared,
      {HighlightNotes(pivot, HintColour::NoteGood, solution.AllEdits[0] & solution.AllEdits[1], NoAnimation),
       HighlightNotes(pivot, HintColour::NoteAdd, solution.AllEdits[0] & solution.AllEdits[2], NoAnimation),
       HighlightNotes(cells[1], HintColour::NoteGood, digit, NoAnimation),
       HighlightNotes(cells[2], HintColour::NoteAdd, digit, NoAnimation)});
  addPivotAreas(cleared, Still);
  if (!isFirstNear || !isSecondNear) {
    AddHighlights(cleared, {HighlightArea(ZoneType::COL, cells[1], Animated),
                            HighlightArea(ZoneType::ROW, cells[2], Animated)});
  } else if (cells[1].x == cells[2].x) {
    cleared.push_back(HighlightArea(ZoneType::COL, cells[1], Animated));
  } else if (cells[1].y == cells[2].y) {
    cleared.push_back(HighlightArea(ZoneType::ROW, cells[1], Animated));
  }
  AddRemovedNotes(cleared, solution, digit);

  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(
      solution, prefix,
      {{{prefix + "_step1", ZoneType::NONE, true, solution.InterestingNumbers}, std::move(seen)},
       {{prefix + "_step2", ZoneType::NONE, true, {solution.Num}}, std::move(joined)},
       {{prefix + "_step3", ZoneType::NONE, true, {solution.Num}}, std::move(cleared)}});
}

Explanation ExplainBowman(const SmartHintSolution& solution) {
  const auto* trial = dynamic_cast<const SmartHintBowmanSolution*>(&solution);
  const bool isWhole = trial && !trial->BowmanIsolated1.empty() && !trial->BowmanBad1.empty() &&
                       !trial->CorrectedEdits.empty() && AllHaveSize(2, trial->BowmanInvalidCells);
  if (!isWhole) return {};
  const SmartHintBowmanSolution& bowman = *trial;
  const int digit = 1 << bowman.Num;
  const auto coordOf = [](CellNotes notes) { return SmartHintHelper::IndexToCoord(notes.Cell); };
  const auto animationOf = [](Appearance appearance) {
    return appearance == Animated ? AnimationBackOnly : NoAnimation;
  };

  // Shows what the assumed digit changes in its row, column and box.
  const auto firstConsequences = [&](Appearance appearance) {
    Highlights list{HighlightBorder(ZoneType::CELL, bowman.Cell, Still),
                    HighlightArea(ZoneType::ROW, bowman.Cell, appearance),
                    HighlightArea(ZoneType::COL, bowman.Cell, appearance),
                    HighlightArea(ZoneType::BOX, bowman.Cell, appearance),
                    ShowDigit(bowman.Cell, bowman.Num)};
    for (const CellNotes each : bowman.BowmanBad1)
      list.push_back(HighlightNotes(coordOf(each), HintColour::NoteBad, each.Mask, animationOf(appearance)));
    for (const CellNotes each : bowman.BowmanIsolated1)
      list.push_back(HighlightNotes(coordOf(each), HintColour::NoteAdd, each.Mask, animationOf(appearance)));
    return list;
  };
  // Shows the further consequences of the assumed digit. If `hasClash` is true, the two contradicting cells
  // are left out, because they are highlighted separately.
  const auto addLaterConsequences = [&](Highlights& list, Appearance appearance, bool hasClash) {
    const auto isClash = [&](CellNotes each) {
      return hasClash && (each.Cell == bowman.BowmanInvalidCells[0].Cell ||
                          each.Cell == bowman.BowmanInvalidCells[1].Cell);
    };
    for (const CellNotes each : bowman.BowmanBad2)
      AddHighlights(list,
                    {HighlightArea(ZoneType::CELL, coordOf(each), appearance),
                     HighlightNotes(coordOf(each), HintColour::NoteBad, each.Mask, animationOf(appearance))});
    for (const CellNotes each : bowman.BowmanIsolated2)
      if (!isClash(each))
        AddHighlights(
            list, {HighlightArea(ZoneType::CELL, coordOf(each), appearance),
                   HighlightNotes(coordOf(each), HintColour::NoteAdd, each.Mask, animationOf(appearance))});
  };

  Highlights isolated = firstConsequences(Animated);
  Highlights followed = firstConsequences(Still);
  addLaterConsequences(followed, Animated, false);
  Highlights clash = firstConsequences(Still);
  addLaterConsequences(clash, Still, true);
  const auto& [first, second] = std::pair(bowman.BowmanInvalidCells[0], bowman.BowmanInvalidCells[1]);
  AddHighlights(clash, {ColourTargetCell(coordOf(first), Animated),
                        HighlightNotes(coordOf(first), HintColour::NoteGood, first.Mask, AnimationBackOnly),
                        ColourTargetCell(coordOf(second), Animated),
                        HighlightArea(ZoneType::CELL, coordOf(second), Animated)});
  if (!bowman.BowmanInvalidCellIsNum)
    clash.push_back(HighlightNotes(coordOf(second), HintColour::NoteGood, second.Mask, AnimationBackOnly));

  const Highlights start{HighlightBorder(ZoneType::CELL, bowman.Cell, Animated),
                         HighlightArea(ZoneType::CELL, bowman.Cell, Animated)};
  Highlights assumed = start;
  AddHighlights(assumed, {HighlightNotes(bowman.Cell, HintColour::NoteGood, digit, NoAnimation),
                          HighlightNotes(bowman.Cell, HintColour::NoteBad, bowman.CorrectedEdits[0].Mask,
                                         NoAnimation)});
  Highlights refuted = start;
  refuted.push_back(HighlightNotes(bowman.Cell, HintColour::NoteBad, digit, NoAnimation));

  const std::string prefix = TextKeyPrefix(bowman.Type);
  std::vector<ExplanationStep> steps;
  for (Highlights* each : {&assumed, &isolated, &followed, &clash, &refuted}) {
    const std::string key = prefix + "_step" + std::to_string(steps.size() + 1);
    steps.push_back({{key, ZoneType::NONE, true, {bowman.Num}}, std::move(*each)});
  }
  return ExplainNoteCorrection(bowman, prefix, std::move(steps));
}

}  // namespace game::explaining
