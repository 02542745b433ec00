// Explains the patterns that extend over the whole board: X-wing, swordfish, Y-wing and Bowman's bingo.
#include "game/hints/explanation_steps.h"

namespace game::explaining {

namespace {

Explanation ThreeSteps(const SmartHintSolution& s, Highlights first, Highlights second, Highlights third) {
  const std::string prefix = Prefix(s.Type);
  return Corrects(s, prefix,
                  {{{prefix + "_step1", s.Zone, true, {s.Num}}, std::move(first)},
                   {{prefix + "_step2", s.Zone, true, {s.Num}}, std::move(second)},
                   {{prefix + "_step3", s.Zone, true, {s.Num}}, std::move(third)}});
}

Explanation XWing(const SmartHintSolution& s, ZoneType cover) {
  const auto& cells = s.InterestingCells;
  const int digit = 1 << s.Num;
  const CellPosition secondBase = s.Zone == ZoneType::ROW ? cells[2] : cells[1];
  const CellPosition secondCover = s.Zone == ZoneType::ROW ? cells[1] : cells[2];
  const auto lines = [&](Entry entry) -> Highlights {
    return {Area(s.Zone, cells[0], entry), Border(s.Zone, cells[0], entry), Area(s.Zone, secondBase, entry),
            Border(s.Zone, secondBase, entry)};
  };

  Highlights corners = lines(Animated);
  Highlights diagonals = lines(Still);
  for (std::size_t i = 0; i < cells.size(); ++i) {
    Add(corners, {Target(cells[i], Animated), Digits(cells[i], HintColour::Target, s.AllEdits[i], Animation),
                  Notes(cells[i], HintColour::NoteGood, digit, NoAnimation)});
    Add(diagonals,
        {Target(cells[i], Still), Digits(cells[i], HintColour::Target, s.AllEdits[i], NoAnimation)});
  }
  // In an X-wing, the digit must be at both ends of one of the two diagonals. Show both possibilities.
  Add(diagonals, {Notes(cells[0], HintColour::NoteGood, digit, NoAnimation),
                  Notes(cells[3], HintColour::NoteGood, digit, NoAnimation),
                  Line(cells[0], cells[3], HintColour::NoteAdd, s.Num),
                  Notes(cells[1], HintColour::NoteAdd, digit, NoAnimation),
                  Notes(cells[2], HintColour::NoteAdd, digit, NoAnimation),
                  Line(cells[2], cells[1], HintColour::NoteGood, s.Num)});
  Highlights cleared = diagonals;
  Add(cleared, {Area(cover, cells[0], Animated), Area(cover, secondCover, Animated)});
  AddLost(cleared, s, digit);
  return ThreeSteps(s, std::move(corners), std::move(diagonals), std::move(cleared));
}

Explanation Swordfish(const SmartHintSolution& s, ZoneType cover) {
  const auto& cells = s.InterestingCells;
  const int digit = 1 << s.Num;
  const auto pattern = [&](Entry entry, NotesAnimationType animation) {
    Highlights list;
    for (const int i : {0, 2, 4}) list.push_back(Area(s.Zone, cells[i], entry));
    for (const int i : {0, 2, 4}) list.push_back(Border(s.Zone, cells[i], entry));
    for (std::size_t i = 0; i < cells.size(); ++i)
      Add(list, {Target(cells[i], entry), Notes(cells[i], HintColour::NoteGood, digit, animation),
                 Digits(cells[i], HintColour::NoteGood, s.AllEdits[i], animation)});
    return list;
  };
  Highlights linked = pattern(Still, NoAnimation);
  for (const CellPosition from : cells)
    for (const CellPosition to : cells)
      if (!(from == to) && (from.x == to.x || from.y == to.y))
        linked.push_back(Line(from, to, HintColour::NoteGood, s.Num));
  Highlights cleared = linked;
  // The first four of the pattern's six cells already include a cell of each crossing line.
  for (const int i : {0, 1, 2, 3}) cleared.push_back(Area(cover, cells[i], Animated));
  AddLost(cleared, s, digit);
  return ThreeSteps(s, pattern(Animated, AnimationBackOnly), std::move(linked), std::move(cleared));
}

}  // namespace

Explanation ExplainFish(const SmartHintSolution& s) {
  const bool isXWing = s.Type == HintSolution::x_wing;
  if (!Have(isXWing ? 4 : 6, s.InterestingCells, s.AllEdits)) return {};
  const ZoneType cover = s.Zone == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
  return isXWing ? XWing(s, cover) : Swordfish(s, cover);
}

Explanation ExplainYWing(const SmartHintSolution& s) {
  if (!Have(3, s.InterestingCells, s.AllEdits, s.InterestingNumbers)) return {};
  const auto& cells = s.InterestingCells;
  const CellPosition pivot = cells[0];
  const int digit = 1 << s.Num;
  const auto inPivotsBox = [&](CellPosition cell) {
    return SmartHintHelper::IsCellsInSamePiece(pivot, cell, ZoneType::BOX);
  };
  const bool isFirstNear = inPivotsBox(cells[1]);
  const bool isSecondNear = inPivotsBox(cells[2]);
  const auto addPivotAreas = [&](Highlights& list, Entry entry) {
    if (isFirstNear || isSecondNear) list.push_back(Area(ZoneType::BOX, pivot, entry));
    if (!isFirstNear) list.push_back(Area(ZoneType::ROW, pivot, entry));
    if (!isSecondNear) list.push_back(Area(ZoneType::COL, pivot, entry));
  };

  Highlights seen;
  Highlights joined{Target(pivot, Animated), Area(ZoneType::CELL, cells[1], Still),
                    Area(ZoneType::CELL, cells[2], Still)};
  for (std::size_t i = 0; i < 3; ++i) {
    Add(seen, {Area(ZoneType::CELL, cells[i], Animated), Border(ZoneType::CELL, cells[i], Animated),
               Notes(cells[i], HintColour::NoteGood, s.AllEdits[i], NoAnimation)});
    Add(joined, {Border(ZoneType::CELL, cells[i], Still),
                 Notes(cells[i], HintColour::NoteGood, s.AllEdits[i], NoAnimation)});
  }
  addPivotAreas(joined, Animated);

  Highlights cleared{Target(pivot, Still), Area(ZoneType::CELL, cells[1], Still),
                     Area(ZoneType::CELL, cells[2], Still)};
  for (const CellPosition cell : cells) cleared.push_back(Border(ZoneType::CELL, cell, Still));
  Add(cleared, {Notes(pivot, HintColour::NoteGood, s.AllEdits[0] & s.AllEdits[1], NoAnimation),
                Notes(pivot, HintColour::NoteAdd, s.AllEdits[0] & s.AllEdits[2], NoAnimation),
                Notes(cells[1], HintColour::NoteGood, digit, NoAnimation),
                Notes(cells[2], HintColour::NoteAdd, digit, NoAnimation)});
  addPivotAreas(cleared, Still);
  if (!isFirstNear || !isSecondNear) {
    Add(cleared, {Area(ZoneType::COL, cells[1], Animated), Area(ZoneType::ROW, cells[2], Animated)});
  } else if (cells[1].x == cells[2].x) {
    cleared.push_back(Area(ZoneType::COL, cells[1], Animated));
  } else if (cells[1].y == cells[2].y) {
    cleared.push_back(Area(ZoneType::ROW, cells[1], Animated));
  }
  AddLost(cleared, s, digit);

  const std::string prefix = Prefix(s.Type);
  return Corrects(s, prefix,
                  {{{prefix + "_step1", ZoneType::NONE, true, s.InterestingNumbers}, std::move(seen)},
                   {{prefix + "_step2", ZoneType::NONE, true, {s.Num}}, std::move(joined)},
                   {{prefix + "_step3", ZoneType::NONE, true, {s.Num}}, std::move(cleared)}});
}

Explanation ExplainBowman(const SmartHintSolution& solution) {
  const auto* trial = dynamic_cast<const SmartHintBowmanSolution*>(&solution);
  const bool isWhole = trial && !trial->BowmanIsolated1.empty() && !trial->BowmanBad1.empty() &&
                       !trial->CorrectedEdits.empty() && Have(2, trial->BowmanInvalidCells);
  if (!isWhole) return {};
  const SmartHintBowmanSolution& s = *trial;
  const int digit = 1 << s.Num;
  const auto coordOf = [](CellNotes notes) { return SmartHintHelper::IndexToCoord(notes.Cell); };
  const auto animationOf = [](Entry entry) { return entry == Animated ? AnimationBackOnly : NoAnimation; };

  // Shows what the assumed digit changes in its row, column and box.
  const auto firstConsequences = [&](Entry entry) {
    Highlights list{Border(ZoneType::CELL, s.Cell, Still), Area(ZoneType::ROW, s.Cell, entry),
                    Area(ZoneType::COL, s.Cell, entry), Area(ZoneType::BOX, s.Cell, entry),
                    Digit(s.Cell, s.Num)};
    for (const CellNotes each : s.BowmanBad1)
      list.push_back(Notes(coordOf(each), HintColour::NoteBad, each.Mask, animationOf(entry)));
    for (const CellNotes each : s.BowmanIsolated1)
      list.push_back(Notes(coordOf(each), HintColour::NoteAdd, each.Mask, animationOf(entry)));
    return list;
  };
  // Shows the further consequences of the assumed digit. If `hasClash` is true, the two contradicting cells
  // are left out, because they are highlighted separately.
  const auto addLaterConsequences = [&](Highlights& list, Entry entry, bool hasClash) {
    const auto isClash = [&](CellNotes each) {
      return hasClash &&
             (each.Cell == s.BowmanInvalidCells[0].Cell || each.Cell == s.BowmanInvalidCells[1].Cell);
    };
    for (const CellNotes each : s.BowmanBad2)
      Add(list, {Area(ZoneType::CELL, coordOf(each), entry),
                 Notes(coordOf(each), HintColour::NoteBad, each.Mask, animationOf(entry))});
    for (const CellNotes each : s.BowmanIsolated2)
      if (!isClash(each))
        Add(list, {Area(ZoneType::CELL, coordOf(each), entry),
                   Notes(coordOf(each), HintColour::NoteAdd, each.Mask, animationOf(entry))});
  };

  Highlights isolated = firstConsequences(Animated);
  Highlights followed = firstConsequences(Still);
  addLaterConsequences(followed, Animated, false);
  Highlights clash = firstConsequences(Still);
  addLaterConsequences(clash, Still, true);
  const auto& [first, second] = std::pair(s.BowmanInvalidCells[0], s.BowmanInvalidCells[1]);
  Add(clash, {Target(coordOf(first), Animated),
              Notes(coordOf(first), HintColour::NoteGood, first.Mask, AnimationBackOnly),
              Target(coordOf(second), Animated), Area(ZoneType::CELL, coordOf(second), Animated)});
  if (!s.BowmanInvalidCellIsNum)
    clash.push_back(Notes(coordOf(second), HintColour::NoteGood, second.Mask, AnimationBackOnly));

  const Highlights start{Border(ZoneType::CELL, s.Cell, Animated), Area(ZoneType::CELL, s.Cell, Animated)};
  Highlights assumed = start;
  Add(assumed, {Notes(s.Cell, HintColour::NoteGood, digit, NoAnimation),
                Notes(s.Cell, HintColour::NoteBad, s.CorrectedEdits[0].Mask, NoAnimation)});
  Highlights refuted = start;
  refuted.push_back(Notes(s.Cell, HintColour::NoteBad, digit, NoAnimation));

  const std::string prefix = Prefix(s.Type);
  std::vector<ExplanationStep> steps;
  for (Highlights* each : {&assumed, &isolated, &followed, &clash, &refuted}) {
    const std::string key = prefix + "_step" + std::to_string(steps.size() + 1);
    steps.push_back({{key, ZoneType::NONE, true, {s.Num}}, std::move(*each)});
  }
  return Corrects(s, prefix, std::move(steps));
}

}  // namespace game::explaining
