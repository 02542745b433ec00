// The thirteen entries of the Me tab: what each is called, where it stands, what it does and when it is
// shown.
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

  // Without the avatars unless they are available now.
  std::vector<MeElement> Make(bool isTablet) const;
};

}  // namespace me
