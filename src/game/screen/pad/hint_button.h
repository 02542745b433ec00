// The hint tool. Its badge counts the hints that are left; when there is none, it offers a video for another.
#pragma once

#include "engine/text/text.h"
#include "game/screen/pad/interactable_button.h"
#include "ui/controls/vard_button.h"

namespace game {

class HintButton final : public InteractableButton<ui::VardButton> {
 public:
  void Describe(engine::Fields& fields) override;  // those of a VardButton; badge, count, ad

  // Without a level there is nothing to count.
  void SetPopupActive(bool isActive) { _badge->SetActive(isActive); }
  void ShowCount(int hints);

 private:
  base::Ref<engine::Node> _badge;
  base::Ref<engine::Text> _count;
  base::Ref<engine::Node> _adIcon;
};

}  // namespace game
