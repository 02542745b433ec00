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
  const auto* first = core::ProjectContext::GetInstance<SudokuProjectContext>();
  if (first && &first->engine() == &engine()) node().Destroy();
}

void SudokuProjectContext::Begin(StartOptions options) {
  _options = std::move(options);
  _project.emplace().Services().BindExisting(*this);
  _project->Services().BindExisting(_options);
  Run(SelectSteps(WaveOne()));
  _project->Services().Initialize();
}

void SudokuProjectContext::OnGdprAccepted() {
  _isAccepted = true;
  Run(SelectSteps(WaveTwo()));
  _subscriptions.Own(core::ProjectContext::AddCallback(
      [this](platform::IVardAbController&, core::IConfigController&) { RunWaveThree(); }));
}

bool SudokuProjectContext::HaltBefore(std::string_view feature, Halt halt) {
  if (_isAccepted) return false;
  _haltsBefore = feature;
  _halt = std::move(halt);
  return true;
}

void SudokuProjectContext::RunWaveThree() {
  if (!_halt) {
    Start(RunWaveThreeInParts());
    return;
  }
  RunWaveThreeUntil(_haltsBefore);
  core::Binding project{engine(), _project->Services(), _subscriptions};
  _halt(project, [this](std::string_view until) { RunWaveThreeUntil(until); });
}

// Runs the third wave in two parts, in separate frames, because a single frame would take too long. The
// second part begins with the feature "awards". Pausing there is safe, because the import of data from
// earlier versions interrupts the wave at the same point.
engine::Routine SudokuProjectContext::RunWaveThreeInParts() {
  for (const std::string_view until : {"awards", ""}) {
    co_await engine::NextFrame();
    RunWaveThreeUntil(until);
  }
}

void SudokuProjectContext::RunWaveThreeUntil(std::string_view feature) {
  const std::span<const StartStep> rest = WaveThree().subspan(_stepsOfWaveThree);
  const auto end = feature.empty() ? rest.end() : std::ranges::find(rest, feature, &StartStep::feature);
  _stepsOfWaveThree += static_cast<std::size_t>(end - rest.begin());
  Run(SelectSteps({rest.begin(), end}));
  if (end == rest.end()) Start(EndStart());
}

// Completes the start one frame later, because the menu scene is created next. This takes a long time, too,
// so it needs a frame of its own.
engine::Routine SudokuProjectContext::EndStart() {
  co_await engine::NextFrame();
  _isInit = true;
}

std::vector<StartStep> SudokuProjectContext::SelectSteps(std::span<const StartStep> wave) const {
  const auto& names = _options.features;
  std::vector<StartStep> steps;
  for (const StartStep& step : wave)
    if (step.feature.empty() || !names || std::ranges::count(*names, step.feature) > 0) steps.push_back(step);
  return steps;
}

void SudokuProjectContext::Run(std::span<const StartStep> wave) {
  core::Binding project{engine(), _project->Services(), _subscriptions};
  for (const StartStep& step : wave) {
    if (!step.feature.empty()) {
      RunFeature(step);
    } else if (!_project->Services().IsInitialized()) {
      step.bind(project);  // exceptions in the first wave are passed on to the caller
    } else if (!engine::Guard("Start of the game", [&] { step.bind(project); })) {
      ReportFailedStart("a part of the game");
      _hasUnreportedFailure = true;
    }
  }
}

void SudokuProjectContext::RunFeature(const StartStep& step) {
  StartedFeature& feature = _features[step.feature];
  if (feature.hasFailed) return;
  core::ContextBase& services = _project->Services();
  core::Binding project{engine(), services, feature.gameScope};
  const base::Subscription recording =
      services.TypeBound.Subscribe([&feature](core::TypeKey key) { feature.services.push_back(key); });
  const std::string name(step.feature);
  if (engine::Guard("Start of " + name, [&] { step.bind(project); })) return;

  feature.hasFailed = true;
  feature.gameScope.Clear();
  for (const core::TypeKey key : feature.services) services.Unbind(key);
  ReportFailedStart(name);
}

}  // namespace app
