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

Explanation ExplainNoteCorrection(const SmartHintSolution& hint, const std::string& textKeyPrefix,
                                  std::vector<ExplanationStep> steps) {
  Explanation explanation;
  explanation.TextCaption = {.Key = textKeyPrefix + "_title", .HasTags = false};
  explanation.Steps = std::move(steps);
  explanation.Edits = hint.CorrectedEdits;
  return explanation;
}

namespace {

// Creates an explanation for a hint that places a digit.
Explanation ExplainDigitPlacement(const SmartHintSolution& hint, std::vector<ExplanationStep> steps) {
  Explanation explanation = ExplainNoteCorrection(hint, TextKeyPrefix(hint.Type), std::move(steps));
  explanation.Applies = Explanation::Apply::PlaceDigit;
  explanation.Cell = hint.Cell;
  explanation.Num = hint.Num;
  return explanation;
}

Explanation ExplainLastFreeCell(const SmartHintSolution& hint) {
  const std::string prefix = TextKeyPrefix(hint.Type);
  return ExplainDigitPlacement(
      hint, {MakeStep(prefix + "_step1", hint.Zone, {},
                      {HighlightArea(hint.Zone, hint.Cell, Animated),
                       HighlightBorder(hint.Zone, hint.Cell, Animated)}),
             MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num},
                      {HighlightArea(ZoneType::CELL, hint.Cell, Animated),
                       HighlightBorder(hint.Zone, hint.Cell, NotAnimated), ShowDigit(hint.Cell, hint.Num)})});
}

// Shows why the digit can't be anywhere else in the row, column or box: first the areas that rule out cells,
// then the digits in them.
Highlights HighlightReasons(const SmartHintSolution& hint) {
  Highlights reasons;
  const auto addZones = [&](ZoneType zone, const std::vector<CellPosition>& cells) {
    for (const CellPosition cell : cells) {
      reasons.push_back(HighlightArea(zone, cell, NotAnimated));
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

Explanation ExplainLastRemainingCell(const SmartHintSolution& hint) {
  const Highlights reasons = HighlightReasons(hint);
  // The digits are coloured first, then their rows, columns and boxes.
  constexpr int DigitsAnimationStep = 2, ZonesAnimationStep = 3;
  Highlights animatedReasons = reasons;
  for (ZoneHighlight& reason : animatedReasons) {
    int& animationStep = reason.Param;
    animationStep = reason.Zone == ZoneType::CELL ? DigitsAnimationStep : ZonesAnimationStep;
  }
  Highlights withCell = reasons;
  AddHighlights(withCell, {HighlightBorder(hint.Zone, hint.Cell, Animated),
                           HighlightArea(ZoneType::CELL, hint.Cell, Animated)});
  Highlights withDigit = reasons;
  AddHighlights(withDigit,
                {HighlightBorder(hint.Zone, hint.Cell, NotAnimated),
                 HighlightArea(ZoneType::CELL, hint.Cell, NotAnimated), ShowDigit(hint.Cell, hint.Num)});
  const std::string prefix = TextKeyPrefix(hint.Type);
  return ExplainDigitPlacement(
      hint, {MakeStep(prefix + "_step1", ZoneType::NONE, {}, std::move(animatedReasons)),
             MakeStep(prefix + "_step2", hint.Zone, {hint.Num}, std::move(withCell)),
             MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, std::move(withDigit))});
}

Explanation ExplainLastPossibleNumber(const SmartHintSolution& hint) {
  const auto highlightZonesOfCell = [&](Appearance appearance) -> Highlights {
    return {HighlightArea(ZoneType::BOX, hint.Cell, appearance),
            HighlightArea(ZoneType::COL, hint.Cell, appearance),
            HighlightArea(ZoneType::ROW, hint.Cell, appearance),
            HighlightBorder(ZoneType::CELL, hint.Cell, appearance)};
  };
  const auto addOtherDigits = [&](Highlights& highlights, int animationStep) {
    for (const CellPosition cell : hint.InterestingCells) {
      highlights.push_back(ColourCells(ZoneType::CELL, cell, HintColour::Target, animationStep));
      highlights.push_back(ColourDigit(cell, HintColour::White, animationStep));
    }
  };
  Highlights withOtherDigits = highlightZonesOfCell(NotAnimated);
  constexpr int FirstAnimationStep = 1;
  addOtherDigits(withOtherDigits, FirstAnimationStep);
  Highlights withDigit = highlightZonesOfCell(NotAnimated);
  withDigit.push_back(ShowDigit(hint.Cell, hint.Num));
  addOtherDigits(withDigit, AtOnce);

  std::vector<int> otherDigits;
  for (int digit = 1; digit <= GridSize; ++digit)
    if (digit != hint.Num) otherDigits.push_back(digit);
  const std::string prefix = TextKeyPrefix(hint.Type);
  ExplanationStep otherDigitsStep =
      MakeStep(prefix + "_step2", ZoneType::NONE, std::move(otherDigits), std::move(withOtherDigits));
  otherDigitsStep.TextMessage.FillsEachPlace = true;
  return ExplainDigitPlacement(
      hint, {MakeStep(prefix + "_step1", ZoneType::NONE, {}, highlightZonesOfCell(Animated)),
             std::move(otherDigitsStep),
             MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, std::move(withDigit))});
}

Explanation ExplainIncorrectNumbers(const SmartHintSolution& hint) {
  Highlights wrongCells;
  for (const auto& [cellIndex, newNotes] : hint.WrongDigits)
    wrongCells.push_back(
        HighlightArea(ZoneType::CELL, SmartHintHelper::IndexToCoord(cellIndex), NotAnimated));
  Highlights withMistakes = wrongCells;
  Highlights withNewNotes = wrongCells;
  for (const auto& [cellIndex, newNotes] : hint.WrongDigits) {
    const CellPosition cell = SmartHintHelper::IndexToCoord(cellIndex);
    withMistakes.push_back(ColourDigit(cell, HintColour::Mistake, AtOnce));
    withNewNotes.push_back(HideDigit(cell));
    withNewNotes.push_back(HighlightNotes(cell, HintColour::NoteAdd, newNotes, AnimationBackOnly));
  }
  const std::string prefix = TextKeyPrefix(hint.Type);
  Explanation explanation =
      ExplainNoteCorrection(hint, prefix,
                            {MakePlainTextStep(prefix + "_step1", std::move(withMistakes)),
                             MakePlainTextStep(prefix + "_step2", std::move(withNewNotes))});
  explanation.Applies = Explanation::Apply::RemoveMistakes;
  explanation.Edits = hint.WrongDigits;
  return explanation;
}

Explanation ExplainWrongAndMissingNotes(const SmartHintSolution& hint) {
  const std::size_t cellCount = hint.InterestingCells.size();
  if (!AllHaveSize(cellCount, hint.MissingEdits, hint.WrongEdits)) return {};
  Highlights correctedCells;
  for (const CellPosition cell : hint.InterestingCells)
    correctedCells.push_back(HighlightArea(ZoneType::CELL, cell, NotAnimated));
  Highlights withChangedNotes = correctedCells;
  for (std::size_t i = 0; i < cellCount; ++i) {
    const CellPosition cell = hint.InterestingCells[i];
    const int missingNotes = hint.MissingEdits[i];
    const int wrongNotes = hint.WrongEdits[i];
    if (missingNotes == 0 && wrongNotes == 0) continue;
    withChangedNotes.push_back(HighlightNotes(cell, HintColour::NoteAdd, missingNotes, AnimationBackOnly));
    withChangedNotes.push_back(HighlightNotes(cell, HintColour::NoteBad, wrongNotes, Animation));
  }
  const std::string prefix = TextKeyPrefix(hint.Type);
  return ExplainNoteCorrection(hint, prefix,
                               {MakePlainTextStep(prefix + "_step1", std::move(correctedCells)),
                                MakePlainTextStep(prefix + "_step2", std::move(withChangedNotes))});
}

Explanation ExplainObviousSingles(const SmartHintSolution& hint) {
  const std::string prefix = TextKeyPrefix(hint.Type);
  return ExplainDigitPlacement(hint, {MakeStep(prefix + "_step1", ZoneType::NONE, {},
                                               {HighlightArea(ZoneType::CELL, hint.Cell, Animated),
                                                HighlightBorder(ZoneType::CELL, hint.Cell, Animated)}),
                                      MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num},
                                               {HighlightArea(ZoneType::CELL, hint.Cell, NotAnimated),
                                                HighlightBorder(ZoneType::CELL, hint.Cell, NotAnimated),
                                                ShowDigit(hint.Cell, hint.Num)})});
}

Explanation ExplainHiddenSingles(const SmartHintSolution& hint) {
  const std::string prefix = TextKeyPrefix(hint.Type);
  const int digitMask = 1 << hint.Num;
  return ExplainDigitPlacement(
      hint, {MakeStep(prefix + "_step1", hint.Zone, {},
                      {HighlightArea(hint.Zone, hint.Cell, Animated),
                       HighlightBorder(hint.Zone, hint.Cell, Animated)}),
             MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num},
                      {HighlightArea(ZoneType::CELL, hint.Cell, Animated),
                       HighlightBorder(hint.Zone, hint.Cell, NotAnimated),
                       HighlightNotes(hint.Cell, HintColour::NoteGood, digitMask, AnimationBackOnly)}),
             MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num},
                      {HighlightArea(ZoneType::CELL, hint.Cell, NotAnimated),
                       HighlightBorder(hint.Zone, hint.Cell, NotAnimated), ShowDigit(hint.Cell, hint.Num)})});
}

Explanation ExplainFreeCell(const SmartHintSolution& hint) {
  Highlights emptyCells;
  for (const CellPosition cell : hint.InterestingCells)
    emptyCells.push_back(HighlightArea(ZoneType::CELL, cell, NotAnimated));
  const std::string prefix = TextKeyPrefix(hint.Type);
  Explanation explanation = ExplainNoteCorrection(
      hint, prefix, {MakeStep(prefix + "_step", ZoneType::NONE, {}, std::move(emptyCells))});
  explanation.Applies = Explanation::Apply::PlayersChoice;
  return explanation;
}

}  // namespace
}  // namespace explaining

Explanation Explain(const SmartHintSolution& hint) {
  using enum HintSolution;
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
    case x_wing:
    case swordfish:
      return explaining::ExplainFish(hint);
    case y_wing:
      return explaining::ExplainYWing(hint);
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
