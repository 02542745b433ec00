// The running game as a whole. Its container is filled in three waves: at once; when the player's consent is
// settled and the loading screen stands; and when the remote configuration and the test groups are there.
// Which services a wave brings stands in wave_one.cpp, wave_two.cpp and wave_three.cpp.
#pragma once

#include "app/binding.h"
#include "engine/scene/component.h"

namespace app {

class SudokuProjectContext final : public engine::Component {
 public:
  // An engine has one: a second removes itself.
  void OnCreate() override;
  // Throws std::runtime_error for options that make no sense together, such as a broken configuration.
  void Begin(StartOptions options);
  // Once. The third wave comes by itself, now or as soon as it can.
  void OnGdprAccepted();
  bool IsInit() const { return _isInit; }  // all waves are over

 private:
  void Run(std::span<const Binder> wave);

  StartOptions _options;
  std::optional<core::ProjectContext> _project;  // from Begin on
  std::vector<base::Subscription> _lasting;
  bool _isInit = false;
};

}  // namespace app
