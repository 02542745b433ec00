#include "features/daily/screens/calendar/play_button_loading.h"

#include "engine/motion/animate.h"
#include "engine/scene/fields.h"

namespace daily {

namespace {

constexpr float ButtonStateChangeDuration = 0.3f;
constexpr float PopoverShowDelay = 1;
constexpr float PopoverPositionOffset = 16;

}  // namespace

void PlayButtonLoading::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("spinner", _spinner);
  fields("popover", _popover);
}

void PlayButtonLoading::Show(bool withPopover) {
  if (_isShown) return;
  _isShown = true;
  _stateAnimation.Complete();
  _button->SetInteractable(false);
  _spinner->node().SetActive(true);
  _stateAnimation = engine::MakeSequence(*this);
  _stateAnimation.Append(engine::FadeTo(*_spinner, 1, ButtonStateChangeDuration).From(0.0f)).SetUnscaled();
  if (!withPopover) return;
  _popover->node().SetActive(true);
  _stateAnimation.Insert(PopoverShowDelay, engine::FadeTo(*_popover, 1, ButtonStateChangeDuration).From(0.0f))
      .Insert(PopoverShowDelay,
              engine::MoveYTo(_popover->node(), 0, ButtonStateChangeDuration).From(-PopoverPositionOffset));
}

void PlayButtonLoading::Hide() {
  if (!_isShown) return;
  _isShown = false;
  _stateAnimation.Kill();
  _button->SetInteractable(true);
  _stateAnimation = engine::MakeSequence(*this);
  _stateAnimation.Append(engine::FadeTo(*_spinner, 0, ButtonStateChangeDuration))
      .Join(engine::FadeTo(*_popover, 0, ButtonStateChangeDuration))
      .Join(engine::MoveYTo(_popover->node(), -PopoverPositionOffset, ButtonStateChangeDuration))
      .OnComplete([this] {
        _spinner->node().SetActive(false);
        _popover->node().SetActive(false);
      });
}

}  // namespace daily
