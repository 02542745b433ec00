#include "game/window/hint/smart_hint_promo.h"

#include <algorithm>

#include "base/runtime.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/analytics/tools_analytics.h"
#include "game/window/hint/smart_hint_controller.h"
#include "game/window/hint/smart_hints_data.h"
#include "game/window/views/game_window_view.h"

namespace game {

namespace {
constexpr int MaxBubbleShows = 3;
constexpr float MaxInactiveSeconds = 120;

// Returns the saved data about earlier bubbles.
SmartHintsDataSerializationController& History() {
  return core::ProjectContext::Get<SmartHintsDataSerializationController>();
}
}  // namespace

void SmartHintPromo::Describe(engine::Fields& fields) {
  fields("bubble", _bubble);
  fields("bubbleNode", _bubbleNode);
  fields("arrow", _arrow);
  fields("offset", _bubbleOffset);
}

TooltipManager& SmartHintPromo::Tooltips() const {
  return node().GetInParents<GameWindowView>()->Tooltips();
}

void SmartHintPromo::Init(BoardModel& board, std::function<void()> onShow) {
  _boardEvents.Clear();
  _board = &board;
  _onShow = std::move(onShow);
  const bool areHintsAvailable = HasSmartHints(board.Config()) && SmartHintController::Enabled();
  if (!areHintsAvailable || History().PromoShowCount() >= MaxBubbleShows) return Disable();
  ResetTimer();
  _boardEvents.Listen(board.AfterCellChanged,
                      [this](const CellChangedMeta& change) { OnCellChanged(change); });
  _boardEvents.Listen(board.TimerTick, [this](float playTime) { OnTimerTick(playTime); });
}

void SmartHintPromo::OnCellChanged(const CellChangedMeta& change) {
  const bool isMove = !Has(change.Type, EventType::Undone) && !Has(change.Type, EventType::Update);
  if (_board->IsPaused() || !isMove) return;
  const bool isMistake = _board->Cells().GetCellState(change.CellPosition) == CellState::Error;
  if (isMistake) TryShowPromoBubble();
}

void SmartHintPromo::OnTimerTick(float playTime) {
  const float inactiveSeconds = playTime - _lastActionTime;
  if (inactiveSeconds <= MaxInactiveSeconds) return;
  TryShowPromoBubble();
  ResetTimer();
}

void SmartHintPromo::OnUpdate() {
  if (engine().GetInput().IsAnythingPressed()) ResetTimer();
}

void SmartHintPromo::ResetTimer() {
  if (_board) _lastActionTime = _board->Data().Statistics.TimePlayed;
}

void SmartHintPromo::Disable() {
  _boardEvents.Clear();
  _board = nullptr;
}

void SmartHintPromo::OnPressHint() {
  HideBubble();
  if (History().PromoShowCount() >= MaxBubbleShows && !_board) return;
  History().SetPromoShowCount(MaxBubbleShows);
  Disable();
}

void SmartHintPromo::TryShowPromoBubble() {
  if (!SmartHintController::Enabled()) return;
  const base::DateTime today = base::Runtime::Current().clock->Now().Date();
  const bool wasShownToday = History().PromoLastShow().Date() >= today;
  const bool isDue = !wasShownToday && History().PromoShowCount() < MaxBubbleShows;
  if (isDue && Tooltips().CanShowTooltip()) {
    CountBubble(today);
    if (_onShow) _onShow();
    ShowBubble();
    HintsAnalytics::SendSmartHintPromo();
  }
  if (History().PromoShowCount() >= MaxBubbleShows) Disable();
}

void SmartHintPromo::CountBubble(base::DateTime today) {
  History().SetPromoLastShow(today);
  History().SetPromoShowCount(History().PromoShowCount() + 1);
}

void SmartHintPromo::ShowBubble() {
  const engine::Node* button = node().GetInParents<GameWindowView>()->FindHintButton();
  Tooltips().TooltipShowed(TooltipManager::Type::Hint, *_bubble);
  _bubble->Fill();
  const base::Vec2 position = button ? PlaceBubble(*button) : base::Vec2{};
  const std::function<void()> onShown;
  _bubble->Show(position, onShown, [this] { Tooltips().TooltipClosed(); });
}

// Places the bubble above the hint button or, on tablets in landscape orientation, below it. Returns the
// world position for the edge with the arrow.
base::Vec2 SmartHintPromo::PlaceBubble(const engine::Node& hintButton) {
  const auto& numberPad = *hintButton.GetInParents<InputViewBase>();
  const engine::Node& messagePlace = numberPad.MessagePlace();
  AlignBubble(hintButton, FindAvailableArea(hintButton));
  const float spaceAroundBubble = numberPad.GetToolsGap() - _bubbleNode->BoundsIn(numberPad.node()).height;
  // On short phones, an advertisement may leave too little space. The bubble then covers the name of the hint
  // button, because the player needs the digits above the tools.
  constexpr float NameHeight = 18;
  const bool coversName = spaceAroundBubble < 0;
  const bool isBelow = coversName || messagePlace.WorldPosition().y < hintButton.WorldPosition().y;
  const base::Vec2 edge{0.5f, isBelow ? 1.0f : 0.0f};
  _bubbleNode->SetPivot(edge);
  _arrow->SetAnchors({edge, edge});
  _arrow->SetRotation(isBelow ? 0 : 180);
  const float offset = coversName ? -NameHeight : std::min(spaceAroundBubble / 2, _bubbleOffset.Value());
  const base::Rect button = hintButton.LocalRect();
  const float distance = button.height / 2 + offset;
  return hintButton.WorldTransform().Apply(button.Center() + base::Vec2{0, isBelow ? -distance : distance});
}

// Returns the area that limits the bubble horizontally, in the coordinates of the bubble's parent.
base::Rect SmartHintPromo::FindAvailableArea(const engine::Node& hintButton) const {
  const engine::Node& parent = *_bubbleNode->Parent();
  const auto& numberPad = *hintButton.GetInParents<InputViewBase>();
  if (numberPad.HasSpaceForMessages()) return numberPad.MessagePlace().BoundsIn(parent);
  // The bubble is close to the names of the tools. It may extend to the edge of the screen, so that it covers
  // no name except that of the hint button.
  constexpr float ScreenMargin = 4;
  const base::Rect screen = parent.LocalRect();
  return {screen.x + ScreenMargin, screen.y, screen.width - 2 * ScreenMargin, screen.height};
}

// Makes the bubble as wide as its text, and moves it horizontally as close to the hint button as possible.
void SmartHintPromo::AlignBubble(const engine::Node& hintButton, const base::Rect& area) {
  constexpr float Padding = 26;  // total space to the left and right of the text
  engine::Node& bubble = *_bubbleNode;
  bubble.SetActive(true);  // must be active to measure its text
  const float textWidth = bubble.GetInChildren<engine::Text>()->PreferredWidth() + Padding;
  const float width = std::min(textWidth, area.width);
  bubble.SetSize(engine::Axis::Horizontal, width);
  engine::LayoutNow(bubble);
  const float buttonCentre = hintButton.BoundsIn(*bubble.Parent()).Center().x;
  // Don't use std::clamp. If the bubble is as wide as the area, a rounding error may swap the limits.
  bubble.SetX(std::max(area.x + width / 2, std::min(buttonCentre, area.Max().x - width / 2)));
}

void SmartHintPromo::HideBubble() {
  if (_bubble) _bubble->Close();
}

}  // namespace game
