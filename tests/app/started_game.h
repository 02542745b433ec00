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

  bool Start(std::string_view script = {}, app::StartOptions options = {}) {
    if (!script.empty()) {
      options.config = _folder / "script.json";
      EXPECT_TRUE(base::WriteFileSafely(options.config, script));
    }
    _engine.GetRenderer().DrawOnlyWhenRead(true);
    return StartPlainGame(_engine, std::move(options));
  }
  void RunSeconds(double seconds) { RunFrames(static_cast<int>(seconds * 60 + 0.5)); }
  // Away from the game, as the driver's command does it.
  void GoAway(double seconds) {
    _engine.SetFocus(false);
    _engine.SetPaused(true);
    RunFrames(1);
    static_cast<base::SteppedClock&>(*_engine.GetRuntime().clock).Advance(seconds);
    _engine.SetPaused(false);
    _engine.SetFocus(true);
    RunFrames(1);
  }

  // Of the main scene; empty between two.
  std::string Scene() const {
    const auto& scenes = _engine.GetScenes().All();
    return scenes.empty() ? "" : scenes[0]->Name();
  }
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
  int CountCalls(std::string_view method) {
    int count = 0;
    for (const platform::NativeCall& call : Get<platform::NativeStandIn>().TakeCalls())
      count += call.method == method;
    return count;
  }
  // The same for those that have all these words in them, such as an event and its parameters.
  int CountCallsWith(std::initializer_list<std::string_view> words) {
    int count = 0;
    for (const platform::NativeCall& call : Get<platform::NativeStandIn>().TakeCalls())
      count += std::ranges::all_of(
          words, [text = call.ToString()](auto word) { return text.find(word) != text.npos; });
    return count;
  }
};

}  // namespace test
