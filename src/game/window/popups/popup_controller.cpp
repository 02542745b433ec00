#include "game/window/popups/popup_controller.h"

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/motion/animate.h"

namespace game {

namespace {
constexpr float SlideDuration = 0.3f;  // seconds
constexpr float SlideDistance = 8;
}  // namespace

void PopupController::Describe(engine::Fields& fields) {
  fields("popup", _popup);
  fields("text", _text);
  fields.Optional("close", _closeButton);
  fields("key", _messageLocKey);
  fields("duration", _duration);
  fields("autoHide", _autoHide);
  fields.Optional("arrow", _arrow);
  fields("posByArrow", _posByArrow);
  fields("closesOnPress", _closesOnPress);
}

void PopupController::OnCreate() {
  _popup->node().SetActive(false);
  if (_closesOnPress) Listen(engine().GetInput().Pressed, [this] { Close(); });
  if (!_closeButton) return;
  Listen(_closeButton->Clicked, [this] {
    engine().GetInput().AcceptNextTap();
    Close();
  });
}

void PopupController::Show(base::Vec2 position, std::function<void()> onShown, std::function<void()> onClosed,
                           bool debugShow) {
  _sequence.Kill();
  _onClosed = std::move(onClosed);
  _popup->node().SetActive(true);
  SetPosition(position);
  if (debugShow) return _popup->SetAlpha(1);
  _popup->node().SetY(_popup->node().Position().y - SlideDistance);
  _popup->SetAlpha(0);
  _sequence = engine::MakeSequence(*this);
  AddSlide(_sequence, /*isAppearing*/ true);
  if (!_autoHide) return;
  _sequence.AppendCallback([onShown = std::move(onShown)] { ui::Run(onShown); });
  _sequence.AppendInterval(_duration);
  AddSlide(_sequence, /*isAppearing*/ false);
  _sequence.AppendCallback([this] { Close(); });
}

void PopupController::SetPosition(base::Vec2 position) {
  engine::Node& popup = _popup->node();
  const bool movesHorizontally = !_arrow || _posByArrow;
  popup.SetWorldPosition({movesHorizontally ? position.x : popup.WorldPosition().x, position.y});
  if (_arrow) _arrow->SetWorldPosition({position.x, _arrow->WorldPosition().y});
}

void PopupController::AddSlide(engine::Sequence& sequence, bool isAppearing) {
  constexpr engine::Ease SlideEase = engine::Ease::InOutSine;
  engine::Node& popup = _popup->node();
  sequence.Append(engine::FadeTo(*_popup, isAppearing ? 1 : 0, SlideDuration).SetEase(SlideEase))
      .Join(engine::MoveTo(popup, {0, isAppearing ? SlideDistance : -SlideDistance}, SlideDuration)
                .SetRelative()
                .SetEase(SlideEase));
}

void PopupController::Close() {
  if (!IsShown()) return;
  _sequence.Kill();
  _popup->node().SetActive(false);
  const auto onClosed = std::exchange(_onClosed, nullptr);
  if (onClosed) onClosed();
}

}  // namespace game
