// Explains hints about pairs and triples, and about digits that are limited to the cells where a box and a
// line cross.
#include "game/hints/explanation_steps.h"

namespace game::explaining {

Explanation ExplainGroup(const SmartHintSolution& s) {
  const bool isHidden = s.Type == HintSolution::hidden_pairs || s.Type == HintSolution::hidden_triples;
  const bool isTriple = s.Type == HintSolution::obvious_triples || s.Type == HintSolution::hidden_triples;
  const std::size_t count = isTriple ? 3 : 2;
  const bool isWhole =
      Have(count, s.InterestingCells, s.InterestingNumbers) &&
      (!(isTriple || isHidden) || Have(count, s.AllEdits)) &&
      (isHidden ? Have(count, s.WrongEdits) : s.WrongEdits.size() == s.CorrectedEdits.size()) &&
      (!(isHidden && isTriple) || s.CorrectedEdits.size() >= count);
  if (!isWhole) return {};

  const auto zone = [&](Entry entry) -> Highlights {
    Highlights list{Area(s.Zone, s.Cell, entry), Border(s.Zone, s.Cell, entry)};
    for (const CellPosition cell : s.InterestingCells) list.push_back(Target(cell, entry));
    return list;
  };
  // Returns the notes of a cell that belong to the pair or triple.
  const auto own = [&](std::size_t i) {
    if (!isTriple) return s.Mask;
    return isHidden ? s.CorrectedEdits[i].Mask : s.AllEdits[i];
  };

  Highlights seen = zone(Animated);
  Highlights grouped = zone(Still);
  Highlights cleared = zone(Still);
  for (std::size_t i = 0; i < count; ++i) {
    const CellPosition cell = s.InterestingCells[i];
    seen.push_back(isHidden ? Digits(cell, HintColour::Target, s.AllEdits[i], Animation)
                            : Digits(cell, HintColour::NoteGood, own(i), Animation));
    grouped.push_back(Notes(cell, HintColour::NoteGood, own(i), AnimationBackOnly));
    cleared.push_back(Notes(cell, HintColour::NoteGood, own(i), NoAnimation));
  }
  if (isHidden) {
    for (std::size_t i = 0; i < count; ++i) {
      if (s.WrongEdits[i] <= 0) continue;
      const CellPosition cell = s.InterestingCells[i];
      grouped.push_back(Digits(cell, HintColour::Target, s.WrongEdits[i], NoAnimation));
      cleared.push_back(Digits(cell, HintColour::NoteBad, s.WrongEdits[i], NoAnimation));
      cleared.push_back(Notes(cell, HintColour::NoteBad, s.WrongEdits[i], Animation));
    }
  } else {
    for (std::size_t i = 0; i < s.WrongEdits.size(); ++i)
      if (s.WrongEdits[i] > 0)
        cleared.push_back(Notes(SmartHintHelper::IndexToCoord(s.CorrectedEdits[i].Cell), HintColour::NoteBad,
                                s.WrongEdits[i], Animation));
  }

  const std::string prefix = Prefix(s.Type);
  return Corrects(s, prefix,
                  {{{"smarthints_common_cells", s.Zone}, std::move(seen)},
                   {{prefix + "_step2", ZoneType::NONE, true, s.InterestingNumbers}, std::move(grouped)},
                   {{prefix + "_step3", isHidden ? ZoneType::NONE : s.Zone, true, s.InterestingNumbers},
                    std::move(cleared)}});
}

namespace {

Explanation Pointing(const SmartHintSolution& s) {
  const std::size_t count = s.Type == HintSolution::pointing_pairs ? 2 : 3;
  if (!Have(count, s.InterestingCells, s.AllEdits)) return {};
  const int digit = 1 << s.Num;

  Highlights seen{Area(ZoneType::BOX, s.Cell, Animated), Border(ZoneType::BOX, s.Cell, Animated)};
  for (const CellPosition cell : s.InterestingCells) seen.push_back(Target(cell, Animated));
  for (std::size_t i = 0; i < count; ++i)
    seen.push_back(Digits(s.InterestingCells[i], HintColour::Target, s.AllEdits[i], Animation));

  const auto crossing = [&](Entry line, NotesAnimationType animation) {
    Highlights list{Area(s.Zone, s.Cell, line), Area(ZoneType::BOX, s.Cell, Still),
                    Border(ZoneType::BOX, s.Cell, Still)};
    for (const CellPosition cell : s.InterestingCells) list.push_back(Target(cell, Still));
    for (std::size_t i = 0; i < count; ++i)
      list.push_back(Digits(s.InterestingCells[i], HintColour::Target, s.AllEdits[i] & ~digit, NoAnimation));
    for (const CellPosition cell : s.InterestingCells)
      list.push_back(Notes(cell, HintColour::NoteGood, digit, animation));
    return list;
  };
  Highlights cleared = crossing(Still, NoAnimation);
  AddLost(cleared, s, digit);

  // Pairs and triples use the same texts, except for the title.
  const std::string prefix = Prefix(HintSolution::pointing_pairs);
  return Corrects(s, Prefix(s.Type),
                  {{{"smarthints_common_cells", ZoneType::BOX}, std::move(seen)},
                   {{prefix + "_step2", s.Zone, true, {s.Num}}, crossing(Animated, AnimationBackOnly)},
                   {{prefix + "_step3", s.Zone, true, {s.Num}}, std::move(cleared)}});
}

Explanation BoxLineReduction(const SmartHintSolution& s) {
  const std::size_t count = s.InterestingCells.size();
  if ((count != 2 && count != 3) || !Have(count, s.AllEdits)) return {};
  const int digit = 1 << s.Num;

  Highlights seen{Area(s.Zone, s.Cell, Animated), Border(s.Zone, s.Cell, Animated)};
  for (std::size_t i = 0; i < count; ++i)
    Add(seen, {Target(s.InterestingCells[i], Animated),
               Digits(s.InterestingCells[i], HintColour::NoteGood, digit, Animation),
               Digits(s.InterestingCells[i], HintColour::NoteGood, s.AllEdits[i], Animation)});
  const auto crossing = [&](Entry box, NotesAnimationType animation) {
    Highlights list{Area(s.Zone, s.Cell, Still), Border(s.Zone, s.Cell, Still),
                    Area(ZoneType::BOX, s.Cell, box)};
    for (std::size_t i = 0; i < count; ++i)
      Add(list, {Target(s.InterestingCells[i], Still),
                 Notes(s.InterestingCells[i], HintColour::NoteGood, digit, animation),
                 Digits(s.InterestingCells[i], HintColour::NoteGood, s.AllEdits[i], NoAnimation)});
    return list;
  };
  Highlights cleared = crossing(Still, NoAnimation);
  AddLost(cleared, s, digit);

  const std::string prefix = "smarthints_box_line_reduction";
  return Corrects(s, prefix,
                  {{{"smarthints_common_cells", s.Zone}, std::move(seen)},
                   {{prefix + "_step2", s.Zone, true, {s.Num}}, crossing(Animated, AnimationBackOnly)},
                   {{prefix + "_step3", s.Zone, true, {s.Num}}, std::move(cleared)}});
}

}  // namespace

Explanation ExplainIntersection(const SmartHintSolution& solution) {
  const bool isPointing =
      solution.Type == HintSolution::pointing_pairs || solution.Type == HintSolution::pointing_triples;
  return isPointing ? Pointing(solution) : BoxLineReduction(solution);
}

}  // namespace game::explaining
