#include "ui/controls/clicks.h"

#include "ui/controls/vard_button.h"
#include "ui/sound/playback_controller.h"

namespace ui {

void Clicks::Add(const base::Ref<VardButton>& button, std::function<void()> onClick) {
  if (!button) return;
  Add(button->Subscribe(base::CatchExceptions([onClick = std::move(onClick)] {
    PlaySound(base::SoundType::Button);
    if (onClick) onClick();
  })));
}

}  // namespace ui
