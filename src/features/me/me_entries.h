// The rows of the "Me" tab, with their titles and actions.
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

  // Creates the entries. Leaves out the avatars if they aren't available.
  std::vector<MeElement> CreateElements(bool isTablet) const;
};

}  // namespace me
