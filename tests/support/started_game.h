// A test that plays the plain game, from its start. `script` says what servers and the system decide, as in
// assets/config/native.json.
//
//   using MenuTest = test::StartedGame;
//   TEST_F(MenuTest, …) { Start(); RunSeconds(2); EXPECT_EQ(Scene(), "Menu"); }
#pragma once

#include "app/start_game.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "platform/native/native_stand_in.h"
#include "tests/support/game_test.h"
#include "tests/support/plain_game.h"

namespace test {

class StartedGame : public GameTest {
 protected:
  explicit StartedGame(engine::EngineSettings settings = {}) : GameTest(std::move(settings)) {}

  bool Start(std::string_view script = {}, app::StartOptions options = {});
  void RunToMenu();

  // Of the main scene; empty between two.
  std::string Scene() const;
  static std::string Top();  // the screen on top; empty when there is none
  template <class T>
  static T& Get() {
    return core::ProjectContext::Get<T>();
  }
  // In the place of a feature that this build lacks, under each of these interfaces.
  template <class Interface, class Fake, class... More>
  static Fake& BindFake() {
    core::ContextBase& services = core::ProjectContext::Current()->Services();
    Fake& fake = services.BindWithImplementation<Interface>(std::make_unique<Fake>());
    (services.BindExisting<More>(fake), ...);
    return fake;
  }
  // Calls to the system since they were last counted.
  int CountCalls(std::string_view method);
  // The same for those that have all these words in them, such as an event and its parameters.
  int CountCallsWith(std::initializer_list<std::string_view> words);
};

}  // namespace test
