// The explanation of a hint: up to five steps, each with text and highlights on the board, and the change
// that the hint makes to the board.
//
//   const Explanation explanation = Explain(hint);
//   if (explanation.Steps.empty()) …  // the hint's data is incomplete
#pragma once

#include <string>
#include <vector>

#include "game/hints/smart_hint_solution.h"

namespace game {

// Highlight colours, named after their purpose. The theme defines the actual colours.
enum class HintColour { None, Target, White, Alternative, Solution, Mistake, NoteAdd, NoteBad, NoteGood };

enum class HighlightType {
  Area = 0,             // the zone stands out, and the rest of the board is pale
  Border = 1,           // a frame around the zone
  Number = 2,           // shows the digit `Param` in each cell of the zone; 0 shows the notes
  NumberColor = 3,      // colours digits: at once if `Param` is 0, or in step `Param` of the animation
  CellColor = 4,        // like `NumberColor`, but colours the cells
  Note = 5,             // the notes in the mask `Param`, each on a disc
  NoteWt = 6,           // like `Note`, with white digits
  NoteWtOnlyDigit = 7,  // like `NoteWt`, but without discs
  LineConnection = 8    // a line from the note `Param` in `Coord` to the note `Param2` in `Coord2`
};

enum class NotesAnimationType { Animation = 0, NoAnimation = 1, AnimationBackOnly = 2 };

struct ZoneHighlight {
  HighlightType Type = HighlightType::Area;
  ZoneType Zone = ZoneType::NONE;  // the kind of zone that contains `Coord`
  CellPosition Coord;
  HintColour Color = HintColour::None;
  int Param = 0;   // for areas and borders, 1 to animate their appearance
  int Param2 = 0;  // for notes, a `NotesAnimationType`
  CellPosition Coord2;
};

struct HintText {
  std::string Key;
  ZoneType Modifier = ZoneType::NONE;  // appends "_block", "_column", "_row" and so on to the key
  bool HasTags = true;
  std::vector<int> Numbers;  // replace {0}, {1} and {2} in the text
  // If true, each {0} in the text is replaced with the next number in `Numbers`.
  bool RepeatsPlaceholder = false;
};

struct ExplanationStep {
  HintText TextMessage;
  std::vector<ZoneHighlight> Highlights;  // drawn in this order
};

struct Explanation {
  HintText TextCaption;  // the title above all steps
  std::vector<ExplanationStep> Steps;
  HintEffect Effect = HintEffect::CorrectNotes;
  CellPosition Cell;             // for `PlaceDigit`
  int Num = 0;                   // for `PlaceDigit`
  std::vector<CellNotes> Edits;  // for `CorrectNotes` and `RemoveMistakes`
};

Explanation Explain(const SmartHintSolution& hint);

// Returns the suffix for localization keys, such as "_block" or "_row", or an empty string.
std::string ZoneTextKeySuffix(ZoneType zone);

}  // namespace game
