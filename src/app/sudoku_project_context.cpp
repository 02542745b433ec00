/*
 * Controls startup from the launch to the menu or first level. Begin() creates the services and
 * runs the launch wave, OnGdprAccepted() runs the consent wave, and the configuration wave follows
 * once its two controllers are available. That wave can run in pieces: a counter remembers how far
 * it has got, and reaching its end schedules the end of startup.
 */
#include "app/sudoku_project_context.h"

#include "core/settings/config_controller.h"
#include "engine/scene/node.h"
#include "platform/services/vard_ab_controller.h"

namespace app {

static constexpr std::string_view EndOfWave;

void SudokuProjectContext::OnCreate() {
  // An instance that belongs to a different engine doesn't count, so each engine can have its own
  // context.
  const auto* existing = core::ProjectContext::GetInstance<SudokuProjectContext>();
  if (existing && &existing->engine() == &engine()) node().Destroy();
}

void SudokuProjectContext::Begin(StartOptions options) {
  _options = std::move(options);
  // The context, the options and the step runner are bound before the launch wave, so that its
  // binders can use them. If a core binder throws, Initialize() isn't reached.
  _project.emplace().Services().BindExisting(*this);
  _project->Services().BindExisting(_options);
  _project->Services().BindExisting(_stepRunner.emplace(MakeBinding()));
  _stepRunner->RunOrThrow(SelectSteps(LaunchWave()));
  _project->Services().Initialize();
}

void SudokuProjectContext::OnGdprAccepted() {
  // From here on, InterruptStartBefore() refuses new requests.
  _progress = Progress::Starting;
  _stepRunner->Run(SelectSteps(ConsentWave()));
  _subscriptions.Own(core::ProjectContext::AddCallback(
      [this](platform::IVardAbController&, core::IConfigController&) { RunConfigurationWave(); }));
}

bool SudokuProjectContext::InterruptStartBefore(std::string_view feature, InterruptionHandler handler) {
  if (_progress != Progress::AwaitingConsent) return false;
  // A second request replaces the first. The name is copied, so the caller's text needn't outlive
  // the call.
  _interruption = {std::string(feature), std::move(handler)};
  return true;
}

void SudokuProjectContext::RunConfigurationWave() {
  if (!_interruption) {
    Start(RunConfigurationWaveInParts());
    return;
  }
  RunConfigurationWaveUntil(_interruption->nextFeature);
  core::Binding project = MakeBinding();
  const auto continueStart = [this](std::string_view untilFeature) {
    RunConfigurationWaveUntil(untilFeature);
  };
  // The rest of the wave is now up to the handler, which can continue in several stages by naming
  // a later feature each time.
  _interruption->handler(project, continueStart);
}

// Runs the binders that need the remote configuration. They are divided between two frames, because a single
// frame would take too long.
engine::Routine SudokuProjectContext::RunConfigurationWaveInParts() {
  constexpr std::string_view FirstFeatureOfSecondFrame = "awards";
  co_await engine::NextFrame();
  RunConfigurationWaveUntil(FirstFeatureOfSecondFrame);
  co_await engine::NextFrame();
  RunConfigurationWaveUntil(EndOfWave);
}

void SudokuProjectContext::RunConfigurationWaveUntil(std::string_view feature) {
  // The counter refers to the complete wave, including steps that SelectSteps() leaves out.
  // Stopping before "awards" sets it to 32, and the next call begins with "awards" itself. A name
  // that isn't among the remaining steps runs the wave to its end.
  const std::span<const StartStep> remainingSteps = ConfigurationWave().subspan(_finishedConfigurationSteps);
  const auto end = feature == EndOfWave ? remainingSteps.end()
                                        : std::ranges::find(remainingSteps, feature, &StartStep::feature);
  _finishedConfigurationSteps += static_cast<std::size_t>(end - remainingSteps.begin());
  _stepRunner->Run(SelectSteps({remainingSteps.begin(), end}));
  if (end == remainingSteps.end()) Start(CompleteStart());
}

// Ends startup in the next frame. The game then opens the menu or a level, which would make the current frame
// too long.
engine::Routine SudokuProjectContext::CompleteStart() {
  co_await engine::NextFrame();
  _progress = Progress::Finished;
}

std::vector<StartStep> SudokuProjectContext::SelectSteps(std::span<const StartStep> wave) const {
  const auto& startedFeatures = _options.features;
  std::vector<StartStep> steps;
  // No list selects everything, while an empty list leaves only the core steps.
  for (const StartStep& step : wave)
    if (step.feature.empty() || !startedFeatures || std::ranges::count(*startedFeatures, step.feature) > 0)
      steps.push_back(step);
  return steps;
}

}  // namespace app
