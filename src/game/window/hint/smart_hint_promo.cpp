#include "game/window/hint/smart_hint_promo.h"

#include "base/runtime.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/analytics/tools_analytics.h"
#include "game/window/hint/hint_bubble_place.h"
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
  fields("direction", _direction);
  fields("offset", _offset);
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
  base::Vec2 position;
  if (button) {
    const base::Rect buttonRect = button->LocalRect();
    const base::Vec2 positionInButton = buttonRect.Center() + _direction * (buttonRect.height / 2 + _offset);
    position = button->WorldTransform().Apply(positionInButton);
    AlignBubbleWithHintButton(*_bubbleNode, *button);
  }
  const std::function<void()> onShown;
  _bubble->Show(position, onShown, [this] { Tooltips().TooltipClosed(); });
}

void SmartHintPromo::HideBubble() {
  if (_bubble) _bubble->Close();
}

}  // namespace game
