#include "game/screen/pad/autocomplete_skip_button.h"

#include "engine/controls/button.h"
#include "engine/scene/node.h"
#include "ui/sound/playback_controller.h"

namespace game {

void AutocompleteSkipButton::OnCreate() {
  auto* button = node().Get<engine::Button>();
  Listen(button->Clicked, [button] {
    ui::PlaySound(base::SoundType::Button);
    button->SetInteractable(false);
  });
}

}  // namespace game
