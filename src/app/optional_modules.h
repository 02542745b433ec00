// Most features are made whenever the build has them (platform/services/feature_config.h). Avatars depend on others
// as well; their binder asks here, and binds the dummy on a no.
#pragma once

#include "platform/services/feature_config.h"

namespace app {

// They are chosen on the screen "Me". Reports a failure when they are switched on without it.
bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled);

}  // namespace app
