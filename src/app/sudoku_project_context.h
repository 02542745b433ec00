// Creates and owns the services of the running game. The functions that create them ("binders") run in three
// groups:
//
//   launch wave          immediately
//   consent wave         after the player has answered the consent prompt
//   configuration wave   after the remote configuration and the A/B test groups have arrived
#pragma once

#include "app/start_options.h"
#include "app/step_runner.h"
#include "base/scope.h"
#include "engine/scene/component.h"

namespace app {

class SudokuProjectContext final : public engine::Component {
 public:
  // There can only be one object of this class per engine. A second one destroys itself.
  void OnCreate() override;
  // Throws std::runtime_error if the options can't be used, for example because a configuration file is
  // invalid.
  void Begin(StartOptions options);
  // Call this once, when the player has answered the consent prompt. Starts the consent wave now, and the
  // configuration wave when its data has arrived.
  void OnGdprAccepted();
  using InterruptionHandler = std::function<void(
      core::Binding& project, std::function<void(std::string_view untilFeature)> continueStart)>;
  // Makes the configuration wave stop before `feature` starts, and call `handler`. The handler can, for
  // example, import the saved data of an older app, which the remaining features then read. To continue, it
  // calls `continueStart` with the name of the next feature to stop at, or with "" to run the rest.
  // Returns false and does nothing if the consent wave has already started.
  bool InterruptStartBefore(std::string_view feature, InterruptionHandler handler);
  bool IsInit() const { return _progress == Progress::Finished; }  // true when all waves have finished

 private:
  enum class Progress { AwaitingConsent, Starting, Finished };
  struct Interruption {
    std::string nextFeature;
    InterruptionHandler handler;
  };

  // Returns the steps of a wave, except those of features that the options exclude.
  std::vector<StartStep> SelectSteps(std::span<const StartStep> wave) const;
  void RunConfigurationWave();
  engine::Routine RunConfigurationWaveInParts();
  void RunConfigurationWaveUntil(std::string_view feature);
  engine::Routine CompleteStart();
  core::Binding MakeBinding() { return {engine(), _project->Services(), _subscriptions}; }

  StartOptions _options;
  std::optional<core::ProjectContext> _project;  // created by Begin
  base::Scope _subscriptions;
  std::optional<StepRunner> _stepRunner;  // created by Begin
  std::optional<Interruption> _interruption;
  std::size_t _finishedConfigurationSteps = 0;  // the number of steps that have already run
  Progress _progress = Progress::AwaitingConsent;
};

}  // namespace app
