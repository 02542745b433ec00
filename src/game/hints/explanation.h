// The explanation of a hint: one to five steps, each with a text and what it highlights on the board, and
// what applying the hint does at the end. Plain data; a view draws it.
//
//   const Explanation explanation = Explain(solution);
//   if (explanation.Steps.empty()) …  // the solution lacks what its explanation needs
#pragma once

#include <string>
#include <vector>

#include "game/hints/smart_hint_solution.h"

namespace game {

// Theme-dependent; the view knows the colours.
enum class HintColour { None, Target, White, Alternative, Solution, Mistake, NoteAdd, NoteBad, NoteGood };

enum class HighlightType {
  Area = 0,             // a window in the veil over the whole zone
  Border = 1,           // a frame around it
  Number = 2,           // every cell of the zone shows the digit Param; 0: none
  NumberColor = 3,      // colours digits: Param below 1 at once, n after n − 1 beats
  CellColor = 4,        // colours cells, in the same way
  Note = 5,             // a marker for each digit of the mask Param
  NoteWt = 6,           // the same with white digits
  NoteWtOnlyDigit = 7,  // only the white digits
  LineConnection = 8    // from note Param of Coord to note Param2 of Coord2
};

enum class NotesAnimationType { Animation = 0, NoAnimation = 1, AnimationBackOnly = 2 };

struct ZoneHighlight {
  HighlightType Type = HighlightType::Area;
  ZoneType Zone = ZoneType::NONE;  // the one that holds Coord
  CellPosition Coord;
  HintColour Color = HintColour::None;
  int Param = 0;   // for areas and borders: whether they come in animated
  int Param2 = 0;  // of notes: a NotesAnimationType
  CellPosition Coord2;
};

struct HintText {
  std::string Key;
  ZoneType Modifier = ZoneType::NONE;  // appends "_block", "_column", "_row", …
  bool HasTags = true;
  std::vector<int> Numbers;  // for {0}, {1}, {2}
  // The sentence lists all these digits, one for each of its places.
  bool FillsEachPlace = false;
};

struct ExplanationStep {
  HintText TextMessage;
  std::vector<ZoneHighlight> Highlights;  // drawn in this order
};

struct Explanation {
  enum class Apply {
    PlaceDigit,      // Num into Cell
    CorrectNotes,    // Edits, by SmartHintProvider::SetCorrectedEdits
    RemoveMistakes,  // Edits, by SmartHintProvider::ApplyIncorrectNumbers
    PlayersChoice    // the answer of the empty cell that the player taps
  };
  HintText TextCaption;  // over every step
  std::vector<ExplanationStep> Steps;
  Apply Applies = Apply::CorrectNotes;
  CellPosition Cell;
  int Num = 0;
  std::vector<CellNotes> Edits;
};

Explanation Explain(const SmartHintSolution& solution);

// "_block", "_column", "_row", "_cell", "_all", or nothing.
std::string ZoneSuffix(ZoneType zone);

}  // namespace game
