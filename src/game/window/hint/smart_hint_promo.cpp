#include "game/window/hint/smart_hint_promo.h"

#include <algorithm>

#include "base/runtime.h"
#include "core/services/project_context.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/analytics/tools_analytics.h"
#include "game/screen/pad/input_view_base.h"
#include "game/window/hint/smart_hint_controller.h"
#include "game/window/views/game_window_view.h"

namespace game {

namespace {
constexpr int MaxBubbleShows = 3;
constexpr float MaxInactiveSeconds = 120;
constexpr float BubbleMargin = 4;

struct HorizontalRange {
  float left;
  float right;
};

// Extends the range to fully cover each label that it overlaps.
HorizontalRange ExtendOverLabels(HorizontalRange range, const engine::Node& tools,
                                 const engine::Node& parent) {
  constexpr float Margin = 3;
  for (const engine::Node* tool : tools.Children()) {
    const engine::Node* label = tool->IsActive() ? tool->FindDeep("label") : nullptr;
    if (!label) continue;
    const float centre = label->BoundsIn(parent).Center().x;
    const float halfWidth = label->Get<engine::Text>()->PreferredWidth() / 2;
    const HorizontalRange text{.left = centre - halfWidth, .right = centre + halfWidth};
    const bool overlapsLabel = text.right >= range.left && text.left <= range.right;
    if (!overlapsLabel) continue;
    range.left = std::min(range.left, text.left - Margin);
    range.right = std::max(range.right, text.right + Margin);
  }
  return range;
}

// Makes the bubble as wide as its text, but no wider than the row of tool buttons. Returns its width.
float FitWidthToText(engine::Node& bubble, float toolsWidth) {
  constexpr float Padding = 26;  // total space to the left and right of the text
  bubble.SetActive(true);        // must be active to measure its text
  const float wantedWidth = bubble.GetInChildren<engine::Text>()->PreferredWidth() + Padding;
  const float width = std::min(wantedWidth, toolsWidth - 2 * BubbleMargin);
  bubble.SetSize(engine::Axis::Horizontal, width);
  engine::LayoutNow(bubble);
  return width;
}

// Returns the lowest possible position for the bubble's lower edge. It must not cover a digit button or leave
// the number pad.
float FindLowestFreeY(const InputViewBase& pad, const engine::Node& parent, float toolsCentre) {
  float lowestFreeY = pad.node().BoundsIn(parent).y;
  for (const auto& digitButton : pad.NumberButtons()) {
    const float buttonTop = digitButton->node().BoundsIn(parent).Max().y;
    const bool isBelowTools = digitButton->node().IsActive() && buttonTop < toolsCentre;
    if (isBelowTools) lowestFreeY = std::max(lowestFreeY, buttonTop);
  }
  return lowestFreeY;
}

// Returns the left and right end of a bubble of this width. Its centre is as close to `tip` as possible.
HorizontalRange FindBubbleRange(const base::Rect& tools, float width, float tip) {
  const float maxShift = (tools.width - width) / 2 - BubbleMargin;
  const float shift = std::max(-maxShift, std::min(tip - tools.Center().x, maxShift));
  const float centre = tools.Center().x + shift;
  return {centre - width / 2, centre + width / 2};
}

// Finds a place for the bubble below the tool buttons or, if there isn't enough space, over their labels.
// Sets its width and horizontal position. Returns the world position at which its arrow's tip must be shown.
base::Vec2 MoveBubbleBelowTools(engine::Node& bubble, const engine::Node& button, base::Vec2 wantedTip) {
  // `wantedTip` and the result are world positions. All others are relative to the bubble's parent.
  const engine::Node& parent = *bubble.Parent();
  const base::Rect tools = button.Parent()->BoundsIn(parent);
  const base::Rect label = button.FindDeep("label")->BoundsIn(parent);
  base::Vec2 arrowTip = parent.WorldTransform().Inverse().Apply(wantedTip);
  const float width = FitWidthToText(bubble, tools.width);
  HorizontalRange range = FindBubbleRange(tools, width, arrowTip.x);

  const float lowestBottom = FindLowestFreeY(*button.GetInParents<InputViewBase>(), parent, tools.Center().y);
  const float lowestTip = lowestBottom + bubble.Size().y;
  arrowTip.y = std::max(arrowTip.y, lowestTip);
  const bool mustCoverLabels = arrowTip.y > label.y;
  if (mustCoverLabels) {
    arrowTip.y = std::max(arrowTip.y, label.Max().y);
    range = ExtendOverLabels(range, *button.Parent(), parent);
  }
  bubble.SetSize(engine::Axis::Horizontal, range.right - range.left);
  bubble.SetX((range.left + range.right) / 2);
  return parent.WorldTransform().Apply(arrowTip);
}
}  // namespace

void SmartHintPromo::Describe(engine::Fields& fields) {
  fields("bubble", _bubble);
  fields("bubbleNode", _bubbleNode);
  fields("direction", _direction);
  fields("offset", _offset);
}

SmartHintsDataSerializationController& SmartHintPromo::Data() {
  return core::ProjectContext::Get<SmartHintsDataSerializationController>();
}

TooltipManager& SmartHintPromo::Tooltips() const {
  return node().GetInParents<GameWindowView>()->Tooltips();
}

void SmartHintPromo::Init(BoardModel& board, std::function<void()> onShow) {
  _boardEvents.Clear();
  _board = &board;
  _onShow = std::move(onShow);
  const bool areHintsAvailable = HasSmartHints(board.Config()) && SmartHintController::Enabled();
  if (!areHintsAvailable || Data().PromoShowCount() >= MaxBubbleShows) return Disable();
  ResetTimer();
  _boardEvents.Listen(board.AfterCellChanged,
                      [this](const CellChangedMeta& change) { OnCellChanged(change); });
  _boardEvents.Listen(board.TimerTick, [this](float playTime) { OnTimerTick(playTime); });
  SetEnabled(true);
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
  SetEnabled(false);
}

void SmartHintPromo::OnPressHint() {
  HideBubble();
  if (Data().PromoShowCount() >= MaxBubbleShows && !IsEnabled()) return;
  Data().SetPromoShowCount(MaxBubbleShows);
  Disable();
}

void SmartHintPromo::TryShowPromoBubble() {
  if (!SmartHintController::Enabled()) return;
  const base::DateTime today = base::Runtime::Current().clock->Now().Date();
  const bool wasShownToday = Data().PromoLastShow().Date() >= today;
  const bool isDue = !wasShownToday && Data().PromoShowCount() < MaxBubbleShows;
  if (isDue && Tooltips().CanShowTooltip()) {
    CountBubble(today);
    if (_onShow) _onShow();
    ShowBubble();
    HintsAnalytics::SendSmartHintPromo();
  }
  if (Data().PromoShowCount() >= MaxBubbleShows) Disable();
}

void SmartHintPromo::CountBubble(base::DateTime today) {
  SmartHintsDataSerializationController& data = Data();
  data.SetPromoLastShow(today);
  data.SetPromoShowCount(data.PromoShowCount() + 1);
}

void SmartHintPromo::ShowBubble() {
  if (!_bubble) return;
  const engine::Node* button = node().GetInParents<GameWindowView>()->FindHintButton();
  Tooltips().TooltipShowed(TooltipManager::Type::Hint, *_bubble);
  _bubble->Fill();
  base::Vec2 arrowTip;
  if (button) {
    const base::Rect buttonRect = button->LocalRect();
    const base::Vec2 tipInButton = buttonRect.Center() + _direction * (buttonRect.height / 2 + _offset);
    arrowTip = MoveBubbleBelowTools(*_bubbleNode, *button, button->WorldTransform().Apply(tipInButton));
  }
  const std::function<void()> onShown;
  _bubble->Show(arrowTip, onShown, [this] { Tooltips().TooltipClosed(); });
}

void SmartHintPromo::HideBubble() {
  if (_bubble) _bubble->Close();
}

}  // namespace game
