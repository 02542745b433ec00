// The content of the popup that offers a second chance after the player has lost a level of the croco quest.
// See layouts/croco/second_chance.
#pragma once

#include "core/settings/remote_rules.h"
#include "ui/popups/rewarded/rewarded_content.h"

namespace croco {

class CrocoQuestRewardedPopupContent final : public ui::RewardedPopupContentText {
 protected:
  void ConfigureUi(const platform::RewardedItem&) override {
    _text->SetKey("first_try_challenge_game_over_popup_body_plural",
                  core::MechanicsHelper::GetMaxMistakesCount(base::GameMode::Classic));
  }
};

}  // namespace croco
