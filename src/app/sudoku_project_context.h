// The running game as a whole. Its container is filled in three waves: at once; when the player's consent is
// settled and the loading screen stands; and when the remote configuration and the test groups are there.
// Which services a wave brings stands in start_order.cpp.
#pragma once

#include <map>
#include <utility>

#include "app/start_options.h"
#include "app/start_order.h"
#include "base/scope.h"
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
  // The third wave stops before this feature's first binder. `goOn` lets it run up to another feature's, or
  // with an empty name to its end. False once the second wave has begun.
  using Halt = std::function<void(core::Binding& project, std::function<void(std::string_view until)> goOn)>;
  bool HaltBefore(std::string_view feature, Halt halt);
  bool IsInit() const { return _isInit; }  // all waves are over
  // A feature whose binder throws is reported and switched off: its services are not found, what it listens
  // to through its Binding doesn't reach it, and its later binders do not run. A binder of the frame that
  // throws is reported, and the game goes as far as it can without it.
  void Run(std::span<const StartStep> wave);
  // True once after a binder of the frame has thrown: the player is to be told.
  bool TakeFailure() { return std::exchange(_hasUntoldFailure, false); }

 private:
  std::vector<StartStep> Chosen(std::span<const StartStep> wave) const;  // by the options
  void RunWaveThree();
  engine::Routine RunWaveThreeInParts();
  void RunWaveThreeUntil(std::string_view feature);
  engine::Routine EndStart();
  void RunFeature(const StartStep& step);

  StartOptions _options;
  std::optional<core::ProjectContext> _project;  // from Begin on
  base::Scope _lasting;
  struct StartedFeature {
    std::vector<core::TypeKey> services;
    base::Scope lasting;
    bool hasFailed = false;
  };
  std::map<std::string_view, StartedFeature> _features;
  std::string _haltsBefore;
  Halt _halt;
  std::size_t _stepsOfWaveThree = 0;  // that have run
  bool _isAccepted = false;
  bool _isInit = false;
  bool _hasUntoldFailure = false;
};

}  // namespace app
