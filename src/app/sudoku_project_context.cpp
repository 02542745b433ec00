#include "app/sudoku_project_context.h"

#include "core/reports/error_handler.h"
#include "core/settings/config_controller.h"
#include "engine/scene/node.h"
#include "platform/services/vard_ab_controller.h"

namespace app {

namespace {
void ReportFailedStart(const std::string& name) {
  core::ErrorHandler::Send({core::HandleError::ModuleType::game, core::HandleError::SourceType::gameLogic,
                            core::HandleError::ReasonType::logic_error, name + " did not start"});
}
}  // namespace

void SudokuProjectContext::OnCreate() {
  const auto* existing = core::ProjectContext::GetInstance<SudokuProjectContext>();
  if (existing && &existing->engine() == &engine()) node().Destroy();
}

void SudokuProjectContext::Begin(StartOptions options) {
  _options = std::move(options);
  _project.emplace().Services().BindExisting(*this);
  _project->Services().BindExisting(_options);
  Run(SelectSteps(LaunchWave()));
  _project->Services().Initialize();
}

void SudokuProjectContext::OnGdprAccepted() {
  _hasConsentWaveStarted = true;
  Run(SelectSteps(ConsentWave()));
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
  core::Binding project{engine(), _project->Services(), _subscriptions};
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
  Run(SelectSteps({remainingSteps.begin(), end}));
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

void SudokuProjectContext::Run(std::span<const StartStep> steps) {
  core::Binding project{engine(), _project->Services(), _subscriptions};
  // Only the launch wave (the first one) runs before the services are initialised. The game can't start
  // without the services that it creates.
  const bool mustSucceed = !_project->Services().IsInitialized();
  for (const StartStep& step : steps) {
    if (!step.feature.empty()) {
      RunFeatureStep(step);
    } else if (mustSucceed) {
      step.bind(project);  // exceptions are passed on to the caller
    } else {
      RunCoreStepAndReportFailure(step, project);
    }
  }
}

void SudokuProjectContext::RunCoreStepAndReportFailure(const StartStep& step, core::Binding& project) {
  const bool hasSucceeded = engine::RunSafely("Start of the game", [&] { step.bind(project); });
  if (hasSucceeded) return;
  ReportFailedStart("a core part of the game");
  _hasUnreportedFailure = true;
}

void SudokuProjectContext::RunFeatureStep(const StartStep& step) {
  StartedFeature& feature = _features[step.feature];
  if (feature.hasFailed) return;
  core::ContextBase& services = _project->Services();
  core::Binding project{engine(), services, feature.gameScope};
  const base::Subscription serviceRecorder =
      services.TypeBound.Subscribe([&feature](core::TypeKey key) { feature.services.push_back(key); });
  const std::string featureName(step.feature);
  const bool hasSucceeded = engine::RunSafely("Start of " + featureName, [&] { step.bind(project); });
  if (hasSucceeded) return;

  feature.hasFailed = true;
  feature.gameScope.Clear();
  for (const core::TypeKey key : feature.services) services.Unbind(key);
  ReportFailedStart(featureName);
}

}  // namespace app
