/*
 * Describes a list of features and their states to engine::Fields, and looks up states in it.
 */
#include "platform/feature_config.h"

#include <algorithm>

#include "engine/scene/fields.h"

namespace platform {

void FeatureConfig::FeatureInfo::Describe(engine::Fields& fields) {
  fields("name", feature);
  fields("state", state);
}

void FeatureConfig::Describe(engine::Fields& fields) {
  fields("feature", _features);
}

FeatureState FeatureConfig::GetState(Feature feature) const {
  // If a feature is listed twice, the first entry counts.
  const auto found = std::ranges::find(_features, feature, &FeatureInfo::feature);
  return found == _features.end() ? FeatureState::AlwaysDisabled : found->state;
}

}  // namespace platform
