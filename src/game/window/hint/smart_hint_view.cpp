#include "game/window/hint/smart_hint_view.h"

#include <cmath>

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/motion/animate.h"
#include "game/hints/smart_hint_helper.h"

namespace game {

using engine::Ease;

namespace {
constexpr float StepDuration = 0.6f;
constexpr int BoardSize = 9;
// In multiples of a cell's width: the distance between notes, which is the same as on the board, and the size
// of the disc behind a marked note.
constexpr float NoteDistance = 0.316f;
constexpr float NoteDiscSize = 0.28f;
constexpr float PanelGap = 10;

struct CellRange {
  CellPosition first;  // upper left cell
  CellPosition size;
};

CellRange FindCells(const ZoneHighlight& highlight) {
  const auto [x, y] = highlight.Coord;
  switch (highlight.Zone) {
    case ZoneType::CELL:
      return {{x, y}, {1, 1}};
    case ZoneType::BOX:
      return {{x / 3 * 3, y / 3 * 3}, {3, 3}};
    case ZoneType::ROW:
      return {{0, y}, {BoardSize, 1}};
    case ZoneType::COL:
      return {{x, 0}, {1, BoardSize}};
    case ZoneType::ALL:
      return {{0, 0}, {BoardSize, BoardSize}};
    case ZoneType::NONE:
      break;
  }
  return {};
}
}  // namespace

void SmartHintView::Describe(engine::Fields& fields) {
  fields("veil", _veil);
  fields("field", _field);
  fields("frame", _frame);
  fields("note", _note);
  fields("line", _line);
  fields("panel", _panel);
  fields("fillsRest", _fillsRest);
  fields("caption", _caption);
  fields("message", _message);
  fields("next", _next);
  fields("nextLabel", _nextLabel);
  fields("previous", _previous);
  fields("dots", _dots);
}

void SmartHintView::OnCreate() {
  Listen(_next->Clicked, [this] { Next.Invoke(); });
  Listen(_previous->Clicked, [this] { Previous.Invoke(); });
}

void SmartHintView::Configure(IBoardViewHighlightable& cells, int stepCount, bool isAnimated) {
  _cells = &cells;
  _dots->node().SetActive(stepCount > 1);
  if (stepCount > 1) _dots->Initialize(stepCount, 0);
  FitGameView();
  _panelPosition = _panel->node().Position();
  _panel->SetInteractable(!isAnimated);
  _panel->SetAlpha(1);
  _veil->SetAlpha(ColourOf(HintColour::None).a);
  if (!isAnimated) return;

  const float veilAlpha = _veil->Alpha();
  _veil->SetAlpha(0);
  _panel->SetAlpha(0);
  _panel->node().SetY(_panelPosition.y - 100);
  _panelAnimation = engine::MakeSequence(*this);
  _panelAnimation.Append(engine::FadeTo(*_veil, veilAlpha, 0.3f));
  _panelAnimation.Append(engine::FadeTo(*_panel, 1, StepDuration));
  _panelAnimation.Join(engine::MoveTo(_panel->node(), _panelPosition, StepDuration).SetEase(Ease::OutExpo));
  _panelAnimation.OnComplete([this] {
    _panel->SetInteractable(true);
    // The "Next" button appears where the player has tapped "Hint". Accept a quick tap on it, which would
    // otherwise be ignored as part of a double tap.
    engine().GetInput().AcceptNextTap();
  });
}

void SmartHintView::ConfigureStep(const std::string& caption, const std::string& message,
                                  const std::vector<ZoneHighlight>& highlights, int direction) {
  Clear();
  _caption->SetText(caption);
  _message->SetText(message);
  for (const ZoneHighlight& highlight : highlights) ActivateHighlight(highlight);
  if (direction == 0) return;
  engine::Node& text = _message->node();
  engine().GetTweens().CompleteAll(text);
  const float finalX = text.Position().x;
  text.SetX(finalX + static_cast<float>(direction) * 150);
  _message->SetAlpha(0);
  AddStepTween(engine::FadeTo(*_message, 1, StepDuration));
  AddStepTween(engine::MoveXTo(text, finalX, StepDuration).SetEase(Ease::OutExpo));
}

void SmartHintView::ConfigureNav(int index, int count) {
  _nextLabel->SetKey(index == count - 1 ? "common_apply" : "common_next");
  _previous->node().SetActive(index > 0);
  if (count > 1) _dots->SetIndex(index);
}

void SmartHintView::Clear() {
  _veil->ClearWindows();
  _field->DestroyChildren();
}

void SmartHintView::KillCurrentStepTweens() {
  for (engine::Tween& tween : std::exchange(_activeTweens, {})) tween.Complete();
}

void SmartHintView::FinishPanelAnimation() {
  std::exchange(_panelAnimation, {}).Complete();
}

void SmartHintView::AnimateHide(std::function<void()> onFinish) {
  _panelAnimation.Kill();
  _panel->SetInteractable(false);
  _panelAnimation = engine::MakeSequence(*this);
  _panelAnimation.Append(engine::FadeTo(*_veil, 0, 0.2f));
  _panelAnimation.Append(engine::FadeTo(*_panel, 0, 0.15f));
  _panelAnimation.Join(engine::MoveYTo(_panel->node(), _panelPosition.y - 100, 0.15f).SetEase(Ease::InSine));
  _panelAnimation.OnComplete([this, onFinish = std::move(onFinish)] {
    _panel->node().SetPosition(_panelPosition);
    if (onFinish) onFinish();
  });
}

// --- positions

void SmartHintView::FitGameView() {
  const auto first = _cells->GetCellTransform({0, 0}).WorldCorners();
  const auto last = _cells->GetCellTransform({BoardSize - 1, BoardSize - 1}).WorldCorners();
  const engine::Affine toParent = _field->Parent()->WorldTransform().Inverse();
  const base::Rect board = base::Rect::FromCorners(toParent.Apply(first[1]), toParent.Apply(last[3]));
  _field->SetLocalPosition(board.Center());
  _field->SetSize(board.Size());
  if (!_fillsRest) return;
  // The panel reaches from just below the board to the lower edge of its parent.
  const base::Rect parentRect = _field->Parent()->LocalRect();
  _panel->node().SetInsetFromEdge(engine::Edge::Bottom, 0, board.y - PanelGap - parentRect.y);
}

base::Vec2 SmartHintView::NotePosition(CellPosition cell, int digit) const {
  const float width = _field->Size().x / BoardSize;
  const base::Vec2 cellCentre{(static_cast<float>(cell.x) + 0.5f) * width,
                              (static_cast<float>(BoardSize - cell.y) - 0.5f) * width};
  const base::Vec2 note{static_cast<float>((digit - 1) % 3 - 1), static_cast<float>(1 - (digit - 1) / 3)};
  return cellCentre - _field->Size() / 2 + note * (NoteDistance * width);
}

void SmartHintView::OnPointerClick(engine::Pointer& pointer) {
  const base::Rect fieldRect = _field->LocalRect();
  const base::Vec2 point = engine::ScreenToLocal(*_field, pointer.pressPosition) - fieldRect.Min();
  const float cellSize = fieldRect.width / BoardSize;
  const int column = static_cast<int>(std::floor(point.x / cellSize));
  const int row = BoardSize - 1 - static_cast<int>(std::floor(point.y / cellSize));
  if (column < 0 || column >= BoardSize || row < 0 || row >= BoardSize) return;
  OnClickCell.Invoke({column, row});
}

// --- highlights

base::Colour SmartHintView::ColourOf(HintColour colour) const {
  static constexpr const char* ColourKeys[] = {
      "Hint.Scrim",       "Hint.Target",           nullptr,
      "Hint.Alternative", "Board_NumberColors_Ok", "Board_NumberColors_Error",
      "Hint.NoteAdd",     "Hint.NoteBad",          "Hint.NoteGood"};
  const char* key = ColourKeys[static_cast<int>(colour)];
  const engine::IColourSource* colours = engine().Colours();
  return key && colours ? colours->FindColour({}, key).value_or(base::Colour::White())
                        : base::Colour::White();
}

void SmartHintView::ActivateHighlight(const ZoneHighlight& highlight) {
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
      for (int digit = 1; digit <= BoardSize; ++digit)
        if (SmartHintHelper::HasEdit(highlight.Param, digit)) SelectEdit(highlight, digit);
      return;
    case HighlightType::LineConnection:
      return DrawLine(highlight);
  }
}

engine::Node& SmartHintView::SelectZone(const ZoneHighlight& highlight, const engine::Template* blueprint) {
  const auto [first, size] = FindCells(highlight);
  engine::Node& zone = blueprint ? blueprint->Make(*_field) : _field->AddChild("area");
  constexpr float CellFraction = 1.0f / BoardSize;
  const base::Vec2 lowerLeft{static_cast<float>(first.x) * CellFraction,
                             1 - static_cast<float>(first.y + size.y) * CellFraction};
  zone.SetAnchors({lowerLeft, lowerLeft + base::Vec2{static_cast<float>(size.x), static_cast<float>(size.y)} *
                                              CellFraction});
  zone.SetPosition({});
  zone.SetActive(true);
  return zone;
}

void SmartHintView::AddArea(const ZoneHighlight& highlight) {
  engine::Node& window = SelectZone(highlight, nullptr);
  window.SetSizeDelta({});
  _veil->AddWindow(window);
  if (highlight.Param < 1) return;
  const base::Vec2 size = window.Size();
  window.SetSizeDelta({-10, -10});
  AddStepTween(engine::SizeTo(window, size, StepDuration).SetEase(Ease::OutExpo));
}

void SmartHintView::AddBorder(const ZoneHighlight& highlight) {
  engine::Node& frame = SelectZone(highlight, &_frame);
  frame.SetSizeDelta({});
  if (highlight.Param < 1) return;
  const base::Vec2 size = frame.Size();
  frame.SetSizeDelta({20, 20});
  auto& group = frame.Add<engine::OpacityGroup>();
  group.SetAlpha(0);
  AddStepTween(engine::FadeTo(group, 1, StepDuration / 2));
  AddStepTween(engine::SizeTo(frame, size, StepDuration).SetEase(Ease::OutExpo));
}

void SmartHintView::ColourCells(const ZoneHighlight& highlight) {
  static constexpr HgType HighlightTypes[] = {HgType::None, HgType::None, HgType::DigitNum, HgType::DigitCol,
                                              HgType::Back};
  const HighlightParams params{HighlightTypes[static_cast<int>(highlight.Type)], ColourOf(highlight.Color),
                               highlight.Param};
  const auto [first, size] = FindCells(highlight);
  for (int y = first.y; y < first.y + size.y; ++y)
    for (int x = first.x; x < first.x + size.x; ++x) _cells->HighlightCell({x, y}, params);
}

void SmartHintView::SelectEdit(const ZoneHighlight& highlight, int digit) {
  const auto animation = static_cast<NotesAnimationType>(highlight.Param2);
  const float width = _field->Size().x / BoardSize;
  engine::Node& marker = _note.Make(*_field);
  marker.SetActive(true);
  marker.SetPosition(NotePosition(highlight.Coord, digit));
  marker.SetScale(width * NoteDiscSize / marker.Size().x);
  auto& text = *marker.GetInChildren<engine::Text>();
  text.SetText(std::to_string(digit));

  engine::Node& disc = *marker.FindDeep("disc");
  disc.FindDeep("face")->Get<engine::Image>()->SetColour(ColourOf(highlight.Color));
  disc.SetActive(highlight.Type != HighlightType::NoteWtOnlyDigit);
  if (animation == NotesAnimationType::NoAnimation) return;

  const bool hasDisc = highlight.Type == HighlightType::NoteWt;
  const bool isDigitThere = hasDisc && animation == NotesAnimationType::AnimationBackOnly;
  auto& group = (isDigitThere ? disc : marker).Add<engine::OpacityGroup>();
  group.SetAlpha(0);
  engine::Tween fade = engine::FadeTo(group, 1, StepDuration);
  if (highlight.Type == HighlightType::Note)
    fade.SetDelay(StepDuration * 0.5f * static_cast<float>(engine().GetRuntime().random.Value()));
  else if (hasDisc && !isDigitThere)
    fade.SetLoops(-1, engine::LoopKind::BackAndForth);
  AddStepTween(fade);
}

void SmartHintView::DrawLine(const ZoneHighlight& highlight) {
  const base::Vec2 from = NotePosition(highlight.Coord, highlight.Param);
  const base::Vec2 to = NotePosition(highlight.Coord2, highlight.Param2);
  const base::Vec2 distance = to - from;
  engine::Node& line = _line.Make(*_field);
  line.SetActive(true);
  // End the line at the edges of the notes, not at their centres.
  line.SetSize({3, distance.Length() - NoteDistance * _field->Size().x / BoardSize});
  line.SetPosition((from + to) / 2);
  line.SetRotation(-std::atan2(distance.x, distance.y) * 180 / 3.14159265f);
  line.Get<engine::Image>()->SetColour(ColourOf(highlight.Color));
}

}  // namespace game
