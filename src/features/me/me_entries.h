// The thirteen entries of the Me tab: their titles, groups and actions, and the conditions under which they
// are shown.
#pragma once

#include <vector>

#include "features/me/rules/me_elements_provider.h"

namespace core {
class GlobalSettingsSerializationController;
}
namespace menu {
class OptionsButtonActions;
}
namespace platform {
class AppSpecificAbTestController;
}

namespace me {

struct MeEntries {
  const MePanes& Panes;
  menu::OptionsButtonActions& Actions;
  const core::GlobalSettingsSerializationController& Settings;
  const platform::AppSpecificAbTestController& Tests;

  // Leaves out the avatars if they aren't available at the moment.
  std::vector<MeElement> Make(bool isTablet) const;
};

}  // namespace me
