// A fixture that starts the core game, without any features. `script` changes values of
// assets/config/native.json, which configures the simulated device and servers.
//
//   using MenuTest = test::StartedGame;
//   TEST_F(MenuTest, …) { Start(); RunSeconds(2); EXPECT_EQ(Scene(), "Menu"); }
#pragma once

#include "app/start_game.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "platform/simulated_device/simulated_device.h"
#include "tests/support/game_test.h"
#include "tests/support/plain_game.h"

namespace test {

class StartedGame : public GameTest {
 protected:
  explicit StartedGame(engine::EngineSettings settings = {}) : GameTest(std::move(settings)) {}

  bool Start(std::string_view script = {}, app::StartOptions options = {});
  void RunToMenu();

  // Returns the name of the current main scene, or an empty string while no scene is loaded.
  std::string Scene() const;
  static std::string TopScreen();  // the screen id of the topmost window; empty if no window is open
  template <class T>
  static T& Get() {
    return core::ProjectContext::Get<T>();
  }
  // Adds a fake service in place of a feature that isn't started. Other classes can find it by `Interface` or
  // by any of the types in `More`.
  template <class Interface, class Fake, class... More>
  static Fake& BindFake() {
    core::ContextBase& services = core::ProjectContext::Current()->Services();
    Fake& fake = services.BindWithImplementation<Interface>(std::make_unique<Fake>());
    (services.BindExisting<More>(fake), ...);
    return fake;
  }
  // Returns how often `method` of the simulated device was called, and forgets all recorded calls.
  int CountCalls(std::string_view method);
  // Returns how many calls to the simulated device contain all of `words`, for example an event and its
  // parameters. Then forgets all recorded calls.
  int CountCallsWith(std::initializer_list<std::string_view> words);
  void ForgetCalls() { CountCalls({}); }
};

}  // namespace test
