/*
 * Runs startup steps in order and keeps a record for each feature, which lasts across waves. While
 * a feature's binder runs, the services it binds are noted and its subscriptions go to the
 * feature's own scope, so that both can be undone.
 */
#include "app/step_runner.h"

#include "core/reports/error_handler.h"

namespace app {

namespace {
void ReportFailedStart(const std::string& name) {
  core::ErrorHandler::Send({core::HandleError::ModuleType::game, core::HandleError::SourceType::gameLogic,
                            core::HandleError::ReasonType::logic_error, name + " did not start"});
}
}  // namespace

void StepRunner::RunOrThrow(std::span<const StartStep> steps) {
  for (const StartStep& step : steps) RunStep(step);
}

void StepRunner::Run(std::span<const StartStep> steps) {
  for (const StartStep& step : steps) {
    if (engine::RunSafely("Start of the game", [&] { RunStep(step); })) continue;
    ReportFailedStart("a core part of the game");
    _hasUnreportedFailure = true;
  }
}

void StepRunner::RunStep(const StartStep& step) {
  if (step.feature.empty())
    step.bind(_project);
  else
    RunFeatureStep(step);
}

void StepRunner::RunFeatureStep(const StartStep& step) {
  StartedFeature& feature = _features[step.feature];
  // An earlier failure, even in a previous wave, also skips the feature's later steps.
  if (feature.hasFailed) return;
  core::Binding project{_project.engine, _project.services, feature.gameScope};
  // Listens only during this call, so services bound by other steps aren't attributed to this
  // feature.
  const base::Subscription serviceRecorder = _project.services.TypeBound.Subscribe(
      [&feature](core::TypeKey key) { feature.services.push_back(key); });
  const std::string featureName(step.feature);
  const bool hasSucceeded = engine::RunSafely("Start of " + featureName, [&] { step.bind(project); });
  if (hasSucceeded) return;

  feature.hasFailed = true;
  feature.gameScope.Clear();
  // The list also contains services from the feature's earlier, successful steps.
  for (const core::TypeKey key : feature.services) _project.services.Unbind(key);
  ReportFailedStart(featureName);
}

}  // namespace app
