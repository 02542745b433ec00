// Sends analytics events for a running level.
#pragma once

#include "game/analytics/feature_analytics.h"
#include "game/core/play/level_services.h"

namespace game {

// Implements ILevelReports on top of the analytics events. It keeps only references to the rules
// and the features, so both must outlive this object, and callbacks that are set on the features
// after construction still count at the next finish report.
class LevelReports final : public ILevelReports {
 public:
  LevelReports(const IGameplayRules& rules, const FeatureAnalytics& features)
      : _rules(rules), _features(features) {}

  void SendFinishAnyGame(BoardModel& model, const Finish& finish) override;
  void SendAutocomplete(const LevelConfig& config, AutocompleteType type, int sequenceCount,
                        int playSeconds) override;
  void SendScreen(std::string_view screen, std::string_view from) override;
  void SendScreenAction(std::string_view screen, std::string_view action) override;

 private:
  const IGameplayRules& _rules;
  const FeatureAnalytics& _features;
};

}  // namespace game
