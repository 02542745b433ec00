/*
 * Wraps a click callback so that the sound comes first, even with an empty callback, and hands the
 * subscription to the scope.
 */
#include "ui/controls/clicks.h"

#include "ui/controls/vard_button.h"
#include "ui/sound/playback_controller.h"

namespace ui {

void Clicks::Add(const base::Ref<VardButton>& button, std::function<void()> onClick) {
  if (!button) return;
  const auto onClickWithSound = [onClick = std::move(onClick)] {
    PlaySound(base::SoundType::Button);
    if (onClick) onClick();
  };
  Own(button->Subscribe(base::CatchExceptions(onClickWithSound)));
}

}  // namespace ui
