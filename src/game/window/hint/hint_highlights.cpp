/*
 * Draws an explained hint over the board. SetCells must come before Show, which first colours the
 * areas and then handles each highlight by its type. A highlight can colour cells of the board
 * view, open the scrim, extend the contour, or add frames, tiles, notes and lines as children of
 * `_field`. Animations start at once and are collected in `_animations`, so that
 * CompleteAnimations can finish them early. Clear removes the scrim's openings, the contour and
 * the added nodes, but not the colours of the cells.
 */
#include "game/window/hint/hint_highlights.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/theme_colours.h"
#include "engine/text/text.h"
#include "game/hints/smart_hint_helper.h"

namespace game {

using engine::Ease;

namespace {
constexpr int BlockSize = 3;
// The distance between notes and the size of the disc behind a marked note, as fractions of a cell's width.
// The distance is the same as on classic boards.
constexpr float NoteDistance = 0.316f;
constexpr float NoteDiscSize = 0.28f;
// In the units of the field, not a fraction of a cell, so lines don't become thicker on a larger
// board.
constexpr float LineWidth = 3;

// Counts cells from the top left corner of the board. The default is an empty range.
struct CellRange {
  int left = 0;
  int top = 0;
  int width = 0;
  int height = 0;
};

// Finds the cells that a zone covers, starting from one of its cells. For example, BOX with the
// cell (7, 4) gives left 7 - 1 = 6 and top 4 - 1 = 3. ROW ignores x, COL ignores y, and ALL
// ignores both. NONE gives an empty range.
CellRange FindCellsOfZone(ZoneType zone, CellPosition cell) {
  const auto [x, y] = cell;
  switch (zone) {
    case ZoneType::CELL:
      return {.left = x, .top = y, .width = 1, .height = 1};
    case ZoneType::BOX:
      return {.left = x - x % BlockSize, .top = y - y % BlockSize, .width = BlockSize, .height = BlockSize};
    case ZoneType::ROW:
      return {.left = 0, .top = y, .width = GridSize, .height = 1};
    case ZoneType::COL:
      return {.left = x, .top = 0, .width = 1, .height = GridSize};
    case ZoneType::ALL:
      return {.left = 0, .top = 0, .width = GridSize, .height = GridSize};
    case ZoneType::NONE:
      break;
  }
  return {};
}

// Visits the cells row by row. An empty range leads to no visits.
template <class Visit>
void ForEachCell(const ZoneHighlight& highlight, Visit visit) {
  const CellRange cells = FindCellsOfZone(highlight.Zone, highlight.Coord);
  for (int y = cells.top; y < cells.top + cells.height; ++y)
    for (int x = cells.left; x < cells.left + cells.width; ++x) visit(CellPosition{x, y});
}

HgType CellHighlightOf(HighlightType type) {
  switch (type) {
    case HighlightType::Number:
      return HgType::DigitNum;
    case HighlightType::NumberColor:
      return HgType::DigitCol;
    case HighlightType::CellColor:
      return HgType::Back;
    // The remaining types don't colour whole cells. ColourCells is called only for the three types
    // above.
    default:
      return HgType::None;
  }
}

// Returns an empty string for white, which is the same in all themes.
std::string_view FindThemeColourKey(HintColour colour) {
  switch (colour) {
    case HintColour::None:
    case HintColour::White:
      break;
    case HintColour::Target:
      return "Hint.Target";
    case HintColour::Alternative:
      return "Hint.Alternative";
    case HintColour::Solution:
      return "Board_NumberColors_Ok";
    case HintColour::Mistake:
      return "Board_NumberColors_Error";
    case HintColour::NoteAdd:
      return "Hint.NoteAdd";
    case HintColour::NoteBad:
      return "Hint.NoteBad";
    case HintColour::NoteGood:
      return "Hint.NoteGood";
  }
  return {};
}

// For areas, borders and coloured cells, `Param` is the number of the animation step, and 0 means
// that the highlight appears at once. Notes and lines use `Param` for digits, so don't ask this
// about them.
bool AppearsAnimated(const ZoneHighlight& highlight) {
  return highlight.Param >= 1;
}

// Returns how long the colour of an animated highlight waits before it fades in.
float FindFadeDelay(const ZoneHighlight& highlight) {
  // Steps count from 1: `Param` 1 gives no delay, and 3 gives two steps. Check AppearsAnimated
  // first, because 0 would give a negative delay.
  const int precedingFades = highlight.Param - 1;
  return static_cast<float>(precedingFades) * HintHighlights::StepDuration;
}

// Returns true if the hint fills large parts of the board with new notes.
bool AddsManyNotes(const std::vector<ZoneHighlight>& highlights) {
  constexpr int MaxNotesOnDiscs = 30;
  int count = 0;
  for (const ZoneHighlight& highlight : highlights)
    if (highlight.Color == HintColour::NoteAdd)
      count += std::popcount(static_cast<unsigned>(highlight.Param));
  // Exactly 30 new notes still get discs, 31 don't.
  return count > MaxNotesOnDiscs;
}
}  // namespace

void HintHighlights::Describe(engine::Fields& fields) {
  fields("overlay", _overlay);
  fields("board", _board);
  fields("scrim", _scrim);
  fields("contour", _contour);
  fields("field", _field);
  fields("frame", _frameTemplate);
  fields("tile", _tileTemplate);
  fields("note", _noteTemplate);
  fields("line", _lineTemplate);
}

void HintHighlights::SetCells(IBoardViewHighlightable& cells) {
  // Only the address is kept, so the cells must outlive their use here.
  _cells = &cells;
  _contour->SetHasSigns(cells.HasSigns());
}

void HintHighlights::Clear() {
  // The openings were made from nodes in the field, so remove them before those nodes are
  // destroyed.
  _scrim->ClearOpenings();
  _contour->Clear();
  _field->DestroyChildren();
}

void HintHighlights::CompleteAnimations() {
  for (engine::Tween& tween : _animations) tween.Complete();
  _animations.clear();
}

// Returns the centre of a note relative to the centre of the field. Rows count downwards but y
// points upwards, so both the row of the cell and the row of the note are flipped. For example, in
// a field of 360 by 360 with 9 cells in a row, a cell is 40 wide. Digit 1 in the cell (0, 0)
// starts from the cell's centre (20, 340), which becomes (-160, 160), and then moves by 12.64 left
// and up to (-172.64, 172.64).
base::Vec2 HintHighlights::NotePosition(CellPosition cell, int digit) const {
  const float cellSize = _field->Size().x / GridSize;
  const base::Vec2 cellCentre{(static_cast<float>(cell.x) + 0.5f) * cellSize,
                              (static_cast<float>(GridSize - cell.y) - 0.5f) * cellSize};
  // The notes are in three columns and three rows, with 5 in the centre.
  const int noteColumn = (digit - 1) % 3;
  const int noteRow = (digit - 1) / 3;
  const base::Vec2 noteOffset{static_cast<float>(noteColumn - 1), static_cast<float>(1 - noteRow)};
  return cellCentre - _field->Size() / 2 + noteOffset * (NoteDistance * cellSize);
}

base::Colour HintHighlights::FindThemeColour(std::string_view key, std::string_view theme) const {
  const engine::IColourSource* colours = _scrim->engine().Colours();
  // White is also the fallback if there is no source of colours or if the theme lacks the key.
  if (key.empty() || !colours) return base::Colour::White();
  return colours->FindColour(theme, key).value_or(base::Colour::White());
}

base::Colour HintHighlights::ColourOf(HintColour colour) const {
  return FindThemeColour(FindThemeColourKey(colour));
}

void HintHighlights::Show(const std::vector<ZoneHighlight>& highlights,
                          std::optional<CellPosition> solvedCell) {
  // Do this first, because some highlights give single cells in these areas another colour.
  ColourAreas(highlights, solvedCell);
  // Must be known before the loop, because SelectEdit reads it for each note. It depends on all
  // highlights together, not on a single one.
  _showsNewNotesWithoutDiscs = AddsManyNotes(highlights);
  for (const ZoneHighlight& highlight : highlights) ActivateHighlight(highlight);
  AnimateContour(highlights);
}

// The cells that the hint explains are brighter than the others, which the scrim tints.
void HintHighlights::ColourAreas(const std::vector<ZoneHighlight>& highlights,
                                 std::optional<CellPosition> solvedCell) {
  const HighlightParams bright{HgType::Back, FindThemeColour("area", "SmartHints")};
  const HighlightParams selected{HgType::Back, FindThemeColour("Board_CellsColors_Selected")};
  bool isSolvedCellInArea = false;
  for (const ZoneHighlight& highlight : highlights) {
    if (highlight.Type != HighlightType::Area) continue;
    ForEachCell(highlight, [&](CellPosition cell) {
      // An empty `solvedCell` equals no cell, so nothing is marked as selected then.
      const bool isSolvedCell = cell == solvedCell;
      _cells->HighlightCell(cell, isSolvedCell ? selected : bright);
      isSolvedCellInArea |= isSolvedCell;
    });
  }
  // The flag proves that `solvedCell` has a value. Adding the tile after the loop gives one tile,
  // even if several areas contain the cell.
  if (isSolvedCellInArea && CanShowTiles()) AddTile(*solvedCell, selected.Color);
}

void HintHighlights::ActivateHighlight(const ZoneHighlight& highlight) {
  switch (highlight.Type) {
    case HighlightType::Area:
      return AddArea(highlight);
    case HighlightType::Border:
      return AddBorder(highlight);
    case HighlightType::Number:
    case HighlightType::NumberColor:
    case HighlightType::CellColor:
      return ColourCells(highlight);
    case HighlightType::Note:
    case HighlightType::NoteWt:
    case HighlightType::NoteWtOnlyDigit:
      return MarkNotes(highlight);
    case HighlightType::LineConnection:
      return DrawLine(highlight);
  }
}

// Places the node over the highlighted cells.
void HintHighlights::SelectZone(engine::Node& node, const ZoneHighlight& highlight) {
  // The anchors are fractions of the field, measured from its lower left corner, while cells count
  // from the top. For example, ROW with y = 2 on a board of 9 rows has its lower edge at 1 - 3/9
  // and a height of 1/9.
  const CellRange cells = FindCellsOfZone(highlight.Zone, highlight.Coord);
  constexpr float CellFraction = 1.0f / GridSize;
  const base::Vec2 lowerLeft{static_cast<float>(cells.left) * CellFraction,
                             1 - static_cast<float>(cells.top + cells.height) * CellFraction};
  const base::Vec2 size =
      base::Vec2{static_cast<float>(cells.width), static_cast<float>(cells.height)} * CellFraction;
  node.SetAnchors({lowerLeft, lowerLeft + size});
  node.SetPosition({});
  node.SetActive(true);
  // With no difference from the anchors, the node is exactly as large as its cells.
  node.SetSizeDelta({});
}

engine::Node& HintHighlights::AddOpening(const ZoneHighlight& highlight) {
  // The node draws nothing itself. It only gives the scrim the position and size of the opening.
  engine::Node& opening = _field->AddChild("area");
  SelectZone(opening, highlight);
  _scrim->AddOpening(opening);
  return opening;
}

void HintHighlights::AddArea(const ZoneHighlight& highlight) {
  engine::Node& opening = AddOpening(highlight);
  if (!AppearsAnimated(highlight)) return;
  // Measure the size before the node is made smaller, because the animation must return to it.
  const base::Vec2 finalSize = opening.Size();
  constexpr float InitialReduction = 10;
  // The size is relative to the anchors, so the opening starts 10 units smaller than its cells in
  // both directions and then grows.
  opening.SetSizeDelta({-InitialReduction, -InitialReduction});
  _animations.push_back(engine::SizeTo(opening, finalSize, StepDuration).SetEase(Ease::OutExpo));
}

void HintHighlights::AddBorder(const ZoneHighlight& highlight) {
  engine::Node& frame = _frameTemplate.Make(*_field);
  frame.SetAsFirstSibling();  // below the tiles, because it would cover a part of their rims
  SelectZone(frame, highlight);
  _scrim->AddOpening(frame);
  if (!AppearsAnimated(highlight)) return;
  const base::Vec2 finalSize = frame.Size();
  constexpr float InitialEnlargement = 20;
  // Unlike an area, a frame starts larger than its cells and shrinks onto them. It is fully
  // visible after half of that time.
  frame.SetSizeDelta({InitialEnlargement, InitialEnlargement});
  auto& group = frame.Add<engine::OpacityGroup>();
  group.SetAlpha(0);
  _animations.push_back(engine::FadeTo(group, 1, StepDuration / 2));
  _animations.push_back(engine::SizeTo(frame, finalSize, StepDuration).SetEase(Ease::OutExpo));
}

void HintHighlights::ColourCells(const ZoneHighlight& highlight) {
  const HighlightParams params{CellHighlightOf(highlight.Type), ColourOf(highlight.Color), highlight.Param};
  const bool hasContour = highlight.Color == HintColour::Alternative;
  // Without an opening, the scrim would tint the new colour of the cells.
  if (highlight.Type == HighlightType::CellColor) AddOpening(highlight);
  ForEachCell(highlight, [&](CellPosition cell) {
    _cells->HighlightCell(cell, params);
    if (hasContour) _contour->AddCell(cell);
  });
  // Only a cell in the target colour is raised. The tile is placed at `Coord`, so a larger zone
  // would still get just one.
  const bool isDecisive = highlight.Type == HighlightType::CellColor && highlight.Color == HintColour::Target;
  if (isDecisive && CanShowTiles()) RaiseCell(highlight);
}

// Lets a tile appear together with the colour of its cell.
void HintHighlights::RaiseCell(const ZoneHighlight& highlight) {
  engine::Node& tile = AddTile(highlight.Coord, ColourOf(highlight.Color));
  if (!AppearsAnimated(highlight)) return;
  auto& group = tile.Add<engine::OpacityGroup>();
  group.SetAlpha(0);
  // The tile waits for the fades of the earlier steps: with `Param` 3, it starts after two steps.
  _animations.push_back(engine::FadeTo(group, 1, StepDuration).SetDelay(FindFadeDelay(highlight)));
}

// Adds a rim and a glow, which make the cell look like a tile that lies on the board.
engine::Node& HintHighlights::AddTile(CellPosition cell, base::Colour glow) {
  constexpr int NoteInCentre = 5;
  engine::Node& tile = _tileTemplate.Make(*_field);
  tile.SetActive(true);
  // Digit 5 has no offset from the centre of its cell, so its position is where the tile belongs.
  tile.SetPosition(NotePosition(cell, NoteInCentre));
  // Fits the template to the cell, whatever size it was drawn in: a tile of 100 units gets the
  // scale 0.4 for a cell of 40.
  tile.SetScale(_field->Size().x / GridSize / tile.Size().x);
  tile.FindDeep("glow")->Get<engine::Image>()->SetColour(glow);
  return tile;
}

// Lets the outline appear together with the colour of its cells.
void HintHighlights::AnimateContour(const std::vector<ZoneHighlight>& highlights) {
  // The contour is a single graphic for all outlined cells, so it can fade only as a whole. The
  // first highlight in this colour decides when.
  const auto outlined = std::ranges::find(highlights, HintColour::Alternative, &ZoneHighlight::Color);
  if (outlined == highlights.end() || !AppearsAnimated(*outlined)) return;
  _contour->SetAlpha(0);
  _animations.push_back(engine::FadeTo(*_contour, 1, StepDuration).SetDelay(FindFadeDelay(*outlined)));
}

void HintHighlights::MarkNotes(const ZoneHighlight& highlight) {
  // The digits of several notes in the same cell are packed into this number. Each one gets its
  // own marker.
  const int markedNotes = highlight.Param;
  for (int digit = 1; digit <= GridSize; ++digit)
    if (SmartHintHelper::HasEdit(markedNotes, digit)) SelectEdit(highlight, digit);
}

void HintHighlights::SelectEdit(const ZoneHighlight& highlight, int digit) {
  const float cellSize = _field->Size().x / GridSize;
  engine::Node& marker = _noteTemplate.Make(*_field);
  marker.SetActive(true);
  marker.SetPosition(NotePosition(highlight.Coord, digit));
  // Makes the marker 0.28 of a cell wide. In a cell of 40 units, that is 11.2 units.
  marker.SetScale(cellSize * NoteDiscSize / marker.Size().x);
  auto& text = *marker.GetInChildren<engine::Text>();
  text.SetText(std::to_string(digit));

  // If many notes are new, they appear as coloured digits without discs. Other notes of the same
  // hint keep their discs.
  const bool isCalmNewNote = _showsNewNotesWithoutDiscs && highlight.Color == HintColour::NoteAdd;
  if (isCalmNewNote) text.SetColour(ColourOf(HintColour::Solution));
  const bool hasDisc = highlight.Type != HighlightType::NoteWtOnlyDigit && !isCalmNewNote;
  engine::Node& disc = *marker.FindDeep("disc");
  disc.FindDeep("face")->Get<engine::Image>()->SetColour(ColourOf(highlight.Color));
  disc.SetActive(hasDisc);
  AnimateNoteMarker(marker, disc, highlight);
}

// Chooses the animation from the type and from `Param2`. A NoteWt pulses as a whole, or with
// AnimationBackOnly just its disc fades in once. A Note fades in once after a random delay, and a
// NoteWtOnlyDigit fades in once without delay.
void HintHighlights::AnimateNoteMarker(engine::Node& marker, engine::Node& disc,
                                       const ZoneHighlight& highlight) {
  const auto animation = static_cast<NotesAnimationType>(highlight.Param2);
  if (animation == NotesAnimationType::NoAnimation) return;
  const bool isWhiteNoteOnDisc = highlight.Type == HighlightType::NoteWt;
  const bool onlyDiscFadesIn = isWhiteNoteOnDisc && animation == NotesAnimationType::AnimationBackOnly;
  const bool pulses = isWhiteNoteOnDisc && !onlyDiscFadesIn;
  const bool startsAtRandomTime = highlight.Type == HighlightType::Note;

  // A hidden disc can't show a fade, so the whole marker fades in instead.
  engine::Node& fadingNode = onlyDiscFadesIn && disc.IsActive() ? disc : marker;
  auto& group = fadingNode.Add<engine::OpacityGroup>();
  group.SetAlpha(0);
  engine::Tween fade = engine::FadeTo(group, 1, StepDuration);
  if (pulses) {
    constexpr int Endless = -1;
    fade.SetLoops(Endless, engine::LoopKind::BackAndForth);
  }
  if (startsAtRandomTime) {
    const auto randomFraction = static_cast<float>(_scrim->engine().GetRuntime().random.Value());
    // Spreads the starts over up to half a step, so that the notes don't all appear at the same
    // moment.
    fade.SetDelay(StepDuration * 0.5f * randomFraction);
  }
  _animations.push_back(fade);
}

void HintHighlights::DrawLine(const ZoneHighlight& highlight) {
  // For lines, both parameters are digits: they name the note at each end, the first in `Coord`
  // and the second in `Coord2`.
  const int firstDigit = highlight.Param;
  const int secondDigit = highlight.Param2;
  const base::Vec2 firstNote = NotePosition(highlight.Coord, firstDigit);
  const base::Vec2 secondNote = NotePosition(highlight.Coord2, secondDigit);
  const base::Vec2 difference = secondNote - firstNote;
  const float cellSize = _field->Size().x / GridSize;
  // End the line at the edges of the notes, not at their centres.
  const float length = difference.Length() - NoteDistance * cellSize;
  // The line is upright before it is rotated, so the angle is measured from the vertical, with x
  // as the first argument. A difference of (0, 10) gives 0 degrees, (10, 10) gives -45 and (10, 0)
  // gives -90.
  const float rotationInDegrees = -std::atan2(difference.x, difference.y) * 180 / std::numbers::pi_v<float>;
  engine::Node& line = _lineTemplate.Make(*_field);
  line.SetActive(true);
  line.SetSize({LineWidth, length});
  // The midpoint is the right place for the shortened line too, because both ends lose the same
  // length.
  line.SetPosition((firstNote + secondNote) / 2);
  line.SetRotation(rotationInDegrees);
  line.Get<engine::Image>()->SetColour(ColourOf(highlight.Color));
}

}  // namespace game
