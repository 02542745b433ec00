#include "app/sudoku_project_context.h"

#include "core/settings/config_controller.h"
#include "engine/scene/node.h"
#include "platform/services/vard_ab_controller.h"

namespace app {

void SudokuProjectContext::OnCreate() {
  const auto* first = core::ProjectContext::GetInstance<SudokuProjectContext>();
  if (first && &first->engine() == &engine()) node().Destroy();
}

void SudokuProjectContext::Begin(StartOptions options) {
  _options = std::move(options);
  _project.emplace().Services().BindExisting(*this);
  Run(WaveOne());
  _project->Services().Initialize();
}

void SudokuProjectContext::OnGdprAccepted() {
  Run(WaveTwo());
  _lasting.push_back(
      core::ProjectContext::AddCallback([this](platform::IVardAbController&, core::IConfigController&) {
        Run(WaveThree());
        _isInit = true;
      }));
}

void SudokuProjectContext::Run(std::span<const Binder> wave) {
  Binding project{engine(), _options, _project->Services(), _lasting};
  for (const Binder bind : wave) bind(project);
}

}  // namespace app
