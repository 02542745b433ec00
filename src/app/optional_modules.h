// Most features are made whenever the build has them (platform/services/feature_config.h). These two depend on others
// as well; their binders ask here, and bind the dummy on a no.
#pragma once

#include "core/settings/config_controller.h"
#include "platform/services/feature_config.h"

namespace app {

// Never together with the puzzle of the day, whose model says whether this player has it.
bool HasBestScores(const platform::FeatureConfig& features, const core::IConfigController& config,
                   bool isPuzzleOfTheDayEnabled);

// They are chosen on the screen "Me". Reports a failure when they are switched on without it.
bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled);

}  // namespace app
