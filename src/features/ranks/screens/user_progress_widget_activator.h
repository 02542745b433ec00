// Adds the rank widget to the main menu as soon as ranks have been introduced to the player.
#pragma once

#include "engine/scene/component.h"
#include "menu/main_menu_slots.h"

namespace ranks {

class UserProgressWidgetActivator final : public engine::Component, public menu::IMenuWidget {
 public:
  bool TryActivate() override;

 private:
  bool _isActivated = false;
  base::Subscription _onboardingSubscription;
};

}  // namespace ranks
