#include "game/window/popups/info_message.h"

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/motion/animate.h"

namespace game {

namespace {
// When the bubble appears, it moves slightly too far and then back. Each movement takes ShowSeconds.
constexpr float ShowSeconds = 0.15f;
constexpr float WaitSeconds = 1.5f;
constexpr float HideSeconds = 0.3f;
// Distances from the centre of the cell, in multiples of its size.
constexpr float BubbleDistance = 0.75f;
constexpr float OvershootDistance = 0.83f;

// Where a bubble and its arrow are placed: the position of the arrow as a fraction of the bubble's size, the
// direction from the cell to the bubble, and the rotation of the arrow in degrees.
struct BubblePlacement {
  base::Vec2 ArrowPosition;
  base::Vec2 Direction;
  float ArrowRotation;
};
constexpr BubblePlacement BubblePlacements[] = {{{0, 0.5f}, {1, 0}, 90},     // Left
                                                {{1, 0.5f}, {-1, 0}, -90},   // Right
                                                {{0.5f, 1}, {0, -1}, 0},     // Top
                                                {{0.15f, 1}, {0, -1}, 0},    // TopLeft
                                                {{0.85f, 1}, {0, -1}, 0},    // TopRight
                                                {{0.5f, 0}, {0, 1}, 180},    // Bottom
                                                {{0.15f, 0}, {0, 1}, 180},   // BottomLeft
                                                {{0.85f, 0}, {0, 1}, 180}};  // BottomRight

std::string FindTextKey(bool isUnchangeable, ReasonType reason) {
  if (reason == ReasonType::Erase)
    return isUnchangeable ? "game_screen_prefilled_cell_clear" : "game_screen_solved_cell_clear";
  return isUnchangeable ? "game_screen_prefilled_cell_fill" : "game_screen_solved_cell_fill";
}
}  // namespace

void InfoMessageController::Describe(engine::Fields& fields) {
  fields("bubble", _bubble);
  fields("arrow", _arrow);
  fields("text", _text);
}

void InfoMessageController::OnCreate() {
  _bubble->node().SetActive(false);
  Listen(engine().GetInput().Pressed, [this] { Close(); });
}

InfoMessageController::AnimationDirection InfoMessageController::FindArrowPlace(CellPosition cell) {
  using enum AnimationDirection;
  constexpr int RowsWithBubbleBelow = 3;
  constexpr AnimationDirection ArrowOnTopByColumn[] = {Left, TopLeft,  TopLeft,  Top,  Top,
                                                       Top,  TopRight, TopRight, Right};
  constexpr AnimationDirection ArrowBelowByColumn[] = {Left,   BottomLeft,  BottomLeft,  Bottom, Bottom,
                                                       Bottom, BottomRight, BottomRight, Right};
  const bool isBubbleBelowCell = cell.y < RowsWithBubbleBelow;
  return isBubbleBelowCell ? ArrowOnTopByColumn[cell.x] : ArrowBelowByColumn[cell.x];
}

void InfoMessageController::Show(CellPosition cell, bool isUnchangeable, ReasonType reason,
                                 const engine::Node& cellNode, bool isPermanent) {
  _text->SetKey(FindTextKey(isUnchangeable, reason));
  _bubble->node().SetActive(true);
  const AnimationDirection arrowPlace = FindArrowPlace(cell);
  PlaceArrow(arrowPlace);
  const base::Vec2 cellCentre = cellNode.WorldPosition();
  const base::Vec2 cellSize = cellNode.Size() * std::abs(cellNode.WorldScale().x);
  const base::Vec2 offsetByOneCell =
      BubblePlacements[static_cast<std::size_t>(arrowPlace)].Direction * cellSize;
  _sequence.Kill();
  if (isPermanent) {
    _bubble->node().SetWorldPosition(cellCentre + offsetByOneCell * BubbleDistance);
    _bubble->SetAlpha(1);
  } else {
    PlayAnimation(cellCentre, offsetByOneCell);
  }
}

void InfoMessageController::PlaceArrow(AnimationDirection arrowPlace) {
  const BubblePlacement& placement = BubblePlacements[static_cast<std::size_t>(arrowPlace)];
  _bubble->node().SetPivot(placement.ArrowPosition);
  _arrow->SetAnchors({placement.ArrowPosition, placement.ArrowPosition});
  _arrow->SetRotation(placement.ArrowRotation);
}

// Moves the bubble out of the cell. After a while, moves it back and hides it.
void InfoMessageController::PlayAnimation(base::Vec2 cellCentre, base::Vec2 offsetByOneCell) {
  constexpr engine::Ease LinearEase = engine::Ease::Linear;
  engine::Node& bubble = _bubble->node();
  const base::Vec2 start = cellCentre + offsetByOneCell * (BubbleDistance / 2);
  const auto addMovement = [&](float alpha, base::Vec2 target, float seconds) {
    _sequence.Append(engine::FadeTo(*_bubble, alpha, seconds).SetEase(LinearEase))
        .Join(engine::MoveWorldTo(bubble, target, seconds).SetEase(LinearEase));
  };
  bubble.SetWorldPosition(start);
  _bubble->SetAlpha(0);
  _sequence = engine::MakeSequence(*this);
  _sequence.SetUnscaled();
  addMovement(0.7f, cellCentre + offsetByOneCell * OvershootDistance, ShowSeconds);
  addMovement(1, cellCentre + offsetByOneCell * BubbleDistance, ShowSeconds);
  _sequence.AppendInterval(WaitSeconds);
  addMovement(0, start, HideSeconds);
  _sequence.AppendCallback([this] { Close(); });
}

void InfoMessageController::Close() {
  _sequence.Kill();
  _bubble->node().SetActive(false);
}

}  // namespace game
