/*
 * Starts the core game on the fixture's engine and answers questions about its scene, its windows
 * and the calls it made to the simulated device. The two counters take the recorded calls out of
 * the device, so each count covers only what happened since the previous one.
 */
#include "tests/support/started_game.h"

#include "ui/windows/windows_manager.h"

namespace test {

bool StartedGame::Start(std::string_view script, app::StartOptions options) {
  if (!script.empty()) {
    // A given script replaces any configuration path that the caller put in `options`.
    options.config = _folder / "script.json";
    EXPECT_TRUE(base::WriteFileSafely(options.config, script));
  }
  _engine.GetRenderer().DrawOnlyForScreenshots(true);
  return StartCoreGame(_engine, std::move(options));
}

void StartedGame::RunToMenu() {
  RunUntil("the menu", [this] { return Scene() == "Menu"; });
}

std::string StartedGame::Scene() const {
  const auto& scenes = _engine.GetScenes().All();
  return scenes.empty() ? "" : scenes[0]->Name();
}

std::string StartedGame::TopScreen() {
  return Get<ui::WindowsManager>().TopScreenId();
}

int StartedGame::CountCalls(std::string_view method) {
  int count = 0;
  for (const platform::NativeCall& call : Get<platform::SimulatedDevice>().TakeCalls())
    count += call.method == method;
  return count;
}

int StartedGame::CountCallsWith(std::initializer_list<std::string_view> words) {
  int count = 0;
  // The text is built once per call and kept in the lambda, not rebuilt for each word.
  for (const platform::NativeCall& call : Get<platform::SimulatedDevice>().TakeCalls())
    count += std::ranges::all_of(
        words, [text = call.ToString()](auto word) { return text.find(word) != text.npos; });
  return count;
}

}  // namespace test
