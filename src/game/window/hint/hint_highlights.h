// The highlights of an explained hint: areas, borders, notes and lines over the board, and coloured cells. A
// dark overlay covers everything except the highlighted areas.
#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "engine/scene/layout.h"
#include "game/hints/explanation.h"
#include "game/hints/grid.h"
#include "game/screen/board/i_board_highlight.h"
#include "game/window/hint/hint_veil.h"

namespace game {

class HintHighlights {
 public:
  static constexpr float StepDuration = 0.6f;  // seconds that a highlight takes to appear

  // Fields:
  //   veil               dark overlay
  //   field              covers the board, and contains the highlights
  //   frame, note, line  templates for highlights
  void Describe(engine::Fields& fields);

  void SetCells(IBoardViewHighlightable& cells) { _cells = &cells; }
  void ActivateHighlight(const ZoneHighlight& highlight);
  void Clear();  // doesn't change the colours of the cells
  void CompleteAnimations();

  HintVeil& Overlay() const { return *_overlay; }
  engine::Node& Field() const { return *_field; }
  base::Colour ColourOf(HintColour colour) const;

 private:
  static void SelectZone(engine::Node& node, const ZoneHighlight& highlight);
  void AddArea(const ZoneHighlight& highlight);
  void AddBorder(const ZoneHighlight& highlight);
  void ColourCells(const ZoneHighlight& highlight);
  void MarkNotes(const ZoneHighlight& highlight);
  void SelectEdit(const ZoneHighlight& highlight, int digit);
  void AnimateNoteMarker(engine::Node& marker, engine::Node& disc, const ZoneHighlight& highlight);
  void DrawLine(const ZoneHighlight& highlight);
  base::Vec2 NotePosition(CellPosition cell, int digit) const;

  base::Ref<HintVeil> _overlay;
  base::Ref<engine::Node> _field;
  engine::Template _frame;
  engine::Template _noteTemplate;
  engine::Template _lineTemplate;
  IBoardViewHighlightable* _cells = nullptr;  // the cells of the current level
  std::vector<engine::Tween> _animations;     // those of the current step
};

}  // namespace game
