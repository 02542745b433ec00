#include "game/window/hint/smart_hint_promo.h"

#include "base/terms/keys.h"
#include "base/time_utils.h"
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
constexpr int MostBubbles = 3;
constexpr float InactiveSeconds = 120;
constexpr float BubbleMargin = 4;

struct Span {
  float left;
  float right;
};

// Extends the range so that it fully covers every label that it overlaps.
Span ExtendOverLabels(Span span, const engine::Node& tools, const engine::Node& space) {
  constexpr float Margin = 3;
  for (const engine::Node* tool : tools.Children()) {
    const engine::Node* label = tool->IsActive() ? tool->FindDeep("label") : nullptr;
    if (!label) continue;
    const float middle = label->BoundsIn(space).Center().x;
    const float half = label->Get<engine::Text>()->PreferredWidth() / 2;
    if (middle + half < span.left || middle - half > span.right) continue;
    span = {std::min(span.left, middle - half - Margin), std::max(span.right, middle + half + Margin)};
  }
  return span;
}

// Places the bubble below the row of tool buttons, and makes it no wider than this row. If the digit buttons
// or the edge of the number pad leave too little space there, moves the bubble up, so that it covers the
// tools' labels. Returns the world position of the tip of its arrow.
base::Vec2 PlaceBelowTools(engine::Node& bubble, const engine::Node& button, base::Vec2 wanted) {
  const engine::Node& space = *bubble.Parent();
  const auto& pad = *button.GetInParents<InputViewBase>();
  const base::Rect tools = button.Parent()->BoundsIn(space);
  bubble.SetActive(true);        // must be active to measure its text
  constexpr float Padding = 26;  // on both sides of the text together
  const float width = std::min(bubble.GetInChildren<engine::Text>()->PreferredWidth() + Padding,
                               tools.width - 2 * BubbleMargin);
  bubble.SetSize(engine::Axis::Horizontal, width);
  engine::LayoutNow(bubble);

  float floor = pad.node().BoundsIn(space).y;
  for (const auto& key : pad.NumberButtons())
    if (const float top = key->node().BoundsIn(space).Max().y;
        key->node().IsActive() && top < tools.Center().y)
      floor = std::max(floor, top);
  const base::Vec2 tip = space.WorldTransform().Inverse().Apply(wanted);
  const float maxShift = (tools.width - width) / 2 - BubbleMargin;
  const float middle = tools.Center().x + std::max(-maxShift, std::min(tip.x - tools.Center().x, maxShift));
  Span span{middle - width / 2, middle + width / 2};
  float top = std::max(tip.y, floor + bubble.Size().y);
  if (const base::Rect label = button.FindDeep("label")->BoundsIn(space); top > label.y) {
    top = std::max(top, label.Max().y);
    span = ExtendOverLabels(span, *button.Parent(), space);
  }
  bubble.SetSize(engine::Axis::Horizontal, span.right - span.left);
  bubble.SetX((span.left + span.right) / 2);
  return space.WorldTransform().Apply({tip.x, top});
}
}  // namespace

SmartHintsDataSerializationController::SmartHintsDataSerializationController(
    base::Path file, const core::IDataProvider& preferences)
    : _file(std::move(file)) {
  if (_file.WasRead()) return;
  _file.Change([&](serialization::SmartHintsData& data) {
    data.PromoLastShow = preferences.GetValue(base::SmartHintsConstants::PromoLastShow, data.PromoLastShow);
    data.PromoShowCount =
        preferences.GetValue(base::SmartHintsConstants::PromoShowCount, data.PromoShowCount);
    data.IsMigrated = true;
  });
}

void SmartHintsDataSerializationController::SetPromoShowCount(int count) {
  _file.Change([&](serialization::SmartHintsData& data) { data.PromoShowCount = count; });
}

base::DateTime SmartHintsDataSerializationController::PromoLastShow() const {
  return base::FromPackedDate(_file.Get().PromoLastShow);
}

void SmartHintsDataSerializationController::SetPromoLastShow(base::DateTime localDay) {
  _file.Change(
      [&](serialization::SmartHintsData& data) { data.PromoLastShow = base::ToPackedDate(localDay); });
}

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
  if (!HasSmartHints(board.Config())) return Disable();
  if (!SmartHintController::Enabled() || Data().PromoShowCount() >= MostBubbles) return Disable();
  ResetTimer();
  _boardEvents.Listen(board.AfterCellChanged, [this](const CellChangedMeta& meta) {
    if (_board->IsPaused() || Has(meta.Type, EventType::Undone) || Has(meta.Type, EventType::Update)) return;
    if (_board->Cells().GetCellState(meta.CellPosition) == CellState::Error) TryShowPromoBubble();
  });
  _boardEvents.Listen(board.TimerTick, [this](float time) {
    if (time - _lastActionTime <= InactiveSeconds) return;
    TryShowPromoBubble();
    ResetTimer();
  });
  SetEnabled(true);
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
  if (Data().PromoShowCount() >= MostBubbles && !IsEnabled()) return;
  Data().SetPromoShowCount(MostBubbles);
  Disable();
}

void SmartHintPromo::TryShowPromoBubble() {
  if (!SmartHintController::Enabled()) return;
  const base::DateTime today = base::Runtime::Current().clock->Now().Date();
  if (Data().PromoLastShow().Date() < today && Data().PromoShowCount() < MostBubbles &&
      Tooltips().CanShowTooltip()) {
    Data().SetPromoLastShow(today);
    Data().SetPromoShowCount(Data().PromoShowCount() + 1);
    if (_onShow) _onShow();
    ShowBubble();
    HintsAnalytics::SendSmartHintPromo();
  }
  if (Data().PromoShowCount() >= MostBubbles) Disable();
}

void SmartHintPromo::ShowBubble() {
  if (!_bubble) return;
  const engine::Node* button = node().GetInParents<GameWindowView>()->HintButtonPlace();
  Tooltips().TooltipShowed(TooltipManager::Type::Hint, *_bubble);
  _bubble->Fill();
  base::Vec2 place;
  if (button) {
    const base::Rect rect = button->LocalRect();
    place = button->WorldTransform().Apply(rect.Center() + _direction * (rect.height / 2 + _offset));
    place = PlaceBelowTools(*_bubbleNode, *button, place);
  }
  _bubble->Show(place, {}, [this] { Tooltips().TooltipClosed(); });
}

void SmartHintPromo::HideBubble() {
  if (_bubble) _bubble->Close();
}

}  // namespace game
