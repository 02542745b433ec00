// The hint button. Its badge shows the number of hints left, or a video icon if the player can watch a video
// for another hint.
#pragma once

#include "engine/text/text.h"
#include "game/screen/pad/interactable_button.h"
#include "ui/controls/vard_button.h"

namespace game {

class HintButton final : public InteractableButton<ui::VardButton> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: badge, count, ad; plus those of VardButton

  // Shows or hides the badge.
  void SetPopupActive(bool isActive) { _badge->SetActive(isActive); }
  void ShowCount(int hintCount);

 private:
  base::Ref<engine::Node> _badge;
  base::Ref<engine::Text> _count;
  base::Ref<engine::Node> _adIcon;
};

}  // namespace game
