#include "app/sudoku_project_context.h"

#include "core/settings/config_controller.h"
#include "engine/scene/node.h"
#include "platform/services/vard_ab_controller.h"

namespace app {

void SudokuProjectContext::OnCreate() {
  const auto* existing = core::ProjectContext::GetInstance<SudokuProjectContext>();
  if (existing && &existing->engine() == &engine()) node().Destroy();
}

void SudokuProjectContext::Begin(StartOptions options) {
  _options = std::move(options);
  _project.emplace().Services().BindExisting(*this);
  _project->Services().BindExisting(_options);
  _project->Services().BindExisting(_stepRunner.emplace(MakeBinding()));
  _stepRunner->RunOrThrow(SelectSteps(LaunchWave()));
  _project->Services().Initialize();
}

void SudokuProjectContext::OnGdprAccepted() {
  _hasConsentWaveStarted = true;
  _stepRunner->Run(SelectSteps(ConsentWave()));
  _subscriptions.Own(core::ProjectContext::AddCallback(
      [this](platform::IVardAbController&, core::IConfigController&) { RunConfigurationWave(); }));
}

bool SudokuProjectContext::InterruptStartBefore(std::string_view feature, InterruptionHandler handler) {
  if (_hasConsentWaveStarted) return false;
  _featureAfterInterruption = feature;
  _interruptionHandler = std::move(handler);
  return true;
}

void SudokuProjectContext::RunConfigurationWave() {
  const bool mustInterruptStart = _interruptionHandler != nullptr;
  if (!mustInterruptStart) {
    Start(RunConfigurationWaveInParts());
    return;
  }
  RunConfigurationWaveUntil(_featureAfterInterruption);
  core::Binding project = MakeBinding();
  const auto continueStart = [this](std::string_view untilFeature) {
    RunConfigurationWaveUntil(untilFeature);
  };
  _interruptionHandler(project, continueStart);
}

// Runs the configuration wave in two frames, because a single frame would take too long. The second frame
// begins with the feature "awards".
engine::Routine SudokuProjectContext::RunConfigurationWaveInParts() {
  for (const std::string_view untilFeature : {"awards", ""}) {
    co_await engine::NextFrame();
    RunConfigurationWaveUntil(untilFeature);
  }
}

void SudokuProjectContext::RunConfigurationWaveUntil(std::string_view feature) {
  const std::span<const StartStep> remainingSteps = ConfigurationWave().subspan(_finishedConfigurationSteps);
  const auto end = feature.empty() ? remainingSteps.end()
                                   : std::ranges::find(remainingSteps, feature, &StartStep::feature);
  _finishedConfigurationSteps += static_cast<std::size_t>(end - remainingSteps.begin());
  _stepRunner->Run(SelectSteps({remainingSteps.begin(), end}));
  if (end == remainingSteps.end()) Start(CompleteStart());
}

// Ends startup in the next frame. The game then opens the menu or a level, which would make the current frame
// too long.
engine::Routine SudokuProjectContext::CompleteStart() {
  co_await engine::NextFrame();
  _isInit = true;
}

std::vector<StartStep> SudokuProjectContext::SelectSteps(std::span<const StartStep> wave) const {
  const auto& startedFeatures = _options.features;
  std::vector<StartStep> steps;
  for (const StartStep& step : wave)
    if (step.feature.empty() || !startedFeatures || std::ranges::count(*startedFeatures, step.feature) > 0)
      steps.push_back(step);
  return steps;
}

}  // namespace app
