// Runs binders, which are functions that create the services of a module. If the binder of a feature fails,
// the whole feature is removed, and the game starts without it.
#pragma once

#include <map>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

#include "app/start_order.h"

namespace app {

class StepRunner {
 public:
  // Everything that the core game subscribes to lasts as long as `project`. Each feature has a scope of its
  // own, so that its subscriptions can end if one of its binders fails.
  explicit StepRunner(core::Binding project) : _project(project) {}

  // If a feature's binder throws an exception, both functions report the error and switch the whole feature
  // off. If any other binder throws an exception, RunOrThrow() passes it on to the caller, while Run()
  // reports the error and continues with the next binder.
  void RunOrThrow(std::span<const StartStep> steps);
  void Run(std::span<const StartStep> steps);
  // Returns true if a binder that doesn't belong to a feature has failed since the last call, so that the
  // caller can inform the player.
  bool TakeUnreportedFailure() { return std::exchange(_hasUnreportedFailure, false); }

 private:
  struct StartedFeature {
    std::vector<core::TypeKey> services;
    base::Scope gameScope;
    bool hasFailed = false;
  };
  void RunStep(const StartStep& step);
  void RunFeatureStep(const StartStep& step);

  core::Binding _project;
  std::map<std::string_view, StartedFeature> _features;
  bool _hasUnreportedFailure = false;
};

}  // namespace app
