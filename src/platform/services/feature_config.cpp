/*
 * Loads the feature list of an edition and answers queries from it. The order of entries carries
 * meaning: Switch puts its override in front of the loaded entries, and the queries let the first
 * entry for a feature win.
 */
#include "platform/services/feature_config.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

namespace platform {

void FeatureConfig::FeatureInfo::Describe(engine::Fields& fields) {
  fields("name", feature);
  fields("state", state);
}

void FeatureConfig::Describe(engine::Fields& fields) {
  fields("feature", _features);
}

std::map<Feature, FeatureState> FeatureConfig::FeaturesDict() const {
  std::map<Feature, FeatureState> states;
  // emplace keeps an existing key, so later entries for the same feature are ignored, as in
  // GetState.
  for (const FeatureInfo& info : _features) states.emplace(info.feature, info.state);
  return states;
}

FeatureState FeatureConfig::GetState(Feature feature) const {
  const auto found = std::ranges::find(_features, feature, &FeatureInfo::feature);
  return found == _features.end() ? FeatureState::AlwaysDisabled : found->state;
}

void FeatureConfig::Switch(Feature feature, bool isOn) {
  // Switching on a feature that is AlwaysEnabled changes nothing, so it doesn't become
  // Configurable.
  if (isOn == RuntimeEnabled(feature)) return;
  _features.insert(_features.begin(),
                   {feature, isOn ? FeatureState::Configurable : FeatureState::AlwaysDisabled});
}

FeatureConfig FeatureConfigProvider::ClassicConfig(engine::Engine& engine) {
  return engine::LoadRecord<FeatureConfig>(engine, "config/features");
}

FeatureConfig FeatureConfigProvider::KillerConfig(engine::Engine& engine) {
  return engine::LoadRecord<FeatureConfig>(engine, "config/features_killer");
}

}  // namespace platform
