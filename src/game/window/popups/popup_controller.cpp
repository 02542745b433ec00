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
    // The player may quickly tap what the message has covered. That tap would otherwise be ignored as a
    // double tap.
    engine().GetInput().AcceptImmediateTap();
    Close();
  });
}

void PopupController::Show(base::Vec2 position, std::function<void()> onShown, std::function<void()> onClosed,
                           bool isPermanent) {
  _sequence.Kill();
  _onClosed = std::move(onClosed);
  _popup->node().SetActive(true);
  SetPosition(position);
  if (isPermanent) return _popup->SetAlpha(1);
  _popup->node().SetY(_popup->node().Position().y - SlideDistance);
  _popup->SetAlpha(0);
  _sequence = engine::MakeSequence(*this);
  AddSlide(Slide::In);
  if (!_autoHide) return;
  _sequence.AppendCallback([onShown = std::move(onShown)] { ui::Run(onShown); });
  _sequence.AppendInterval(_duration);
  AddSlide(Slide::Out);
  _sequence.AppendCallback([this] { Close(); });
}

void PopupController::SetPosition(base::Vec2 position) {
  engine::Node& popup = _popup->node();
  const bool movesHorizontally = !_arrow || _posByArrow;
  popup.SetWorldPosition({movesHorizontally ? position.x : popup.WorldPosition().x, position.y});
  if (_arrow) _arrow->SetWorldPosition({position.x, _arrow->WorldPosition().y});
}

void PopupController::AddSlide(Slide slide) {
  constexpr engine::Ease SlideEase = engine::Ease::InOutSine;
  const float finalAlpha = slide == Slide::In ? 1 : 0;
  const base::Vec2 movement{0, slide == Slide::In ? SlideDistance : -SlideDistance};
  _sequence.Append(engine::FadeTo(*_popup, finalAlpha, SlideDuration).SetEase(SlideEase))
      .Join(engine::MoveTo(_popup->node(), movement, SlideDuration).SetRelative().SetEase(SlideEase));
}

void PopupController::Close() {
  if (!IsShown()) return;
  _sequence.Kill();
  _popup->node().SetActive(false);
  // Remove the callback before calling it, because it may show the popup again.
  const std::function<void()> onClosed = std::move(_onClosed);
  _onClosed = nullptr;
  if (onClosed) onClosed();
}

}  // namespace game
