// Measures the avatars page for a player who has unlocked all avatars and already downloaded their pictures.
// Also measures the win that unlocks the first avatar.
#include <benchmark/benchmark.h>

#include <chrono>
#include <utility>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/screens/avatars_window_content.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace avatars {
namespace {

AvatarsWindowContent& OpenFullPane(test::Scenario& scenario) {
  scenario.Start({.features = {{"me", "avatars"}}});
  AvatarsController::Instance().AddBasicAvatarProgress({{1, 10'000}});
  scenario.Tap("tab_me");
  scenario.Tap("me_avatars", 3);
  return *core::ProjectContext::Get<ui::WindowsManager>()
              .GetTop()
              ->GetView()
              ->GetInChildren<AvatarsWindowContent>();
}

void OpensThePaneOfAllAvatars(benchmark::State& state) {
  test::Scenario scenario;
  AvatarsWindowContent& pane = OpenFullPane(scenario);
  std::chrono::duration<double, std::milli> worst{};
  for (auto _ : state) {
    state.PauseTiming();
    pane.HideLogic();
    scenario.Wait(0.5);
    state.ResumeTiming();
    pane.ShowLogic();
    scenario.Engine().Frame();
    state.PauseTiming();
    if (!scenario.Sees("avatar_2/below/description"))
      state.SkipWithError("the first frame does not show the avatar");
    for (int frame = 0; frame < 6; ++frame) {
      const auto start = std::chrono::steady_clock::now();
      scenario.Engine().Frame();
      worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
    }
    state.ResumeTiming();
  }
  if (!scenario.Sees("avatar_5/below/description")) state.SkipWithError("the other avatars did not appear");
  state.counters["worst_next_ms"] = worst.count();
}
BENCHMARK(OpensThePaneOfAllAvatars)->Iterations(10)->Unit(benchmark::kMillisecond);

// Scrolls quickly to the end of the list and back. Each iteration is one frame.
void ScrollsThePaneOfAllAvatars(benchmark::State& state) {
  test::Scenario scenario;
  auto& list =
      *OpenFullPane(scenario).node().GetInChildren<ui::RecyclingList>(engine::NodeFilter::OnlyActive);
  std::chrono::duration<double, std::milli> worst{};
  int frame = 0;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    list.SetScrollOffset(list.ScrollOffset() + (frame++ / 15 % 2 == 0 ? 60.0f : -60.0f));
    scenario.Engine().Frame();
    worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
  }
  if (!scenario.Sees("avatar_18")) state.SkipWithError("the list has not scrolled");
  state.counters["worst_ms"] = worst.count();
}
BENCHMARK(ScrollsThePaneOfAllAvatars)->Iterations(75)->Unit(benchmark::kMillisecond);

// Measures three things after a win: the slowest frame while the avatar widget on the win screen is animated,
// the frame in which the reward opens, and the slowest frame of the reward's animation.
void WinsTheFirstAvatar(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start({.features = {{"me", "avatars"}}});
  scenario.NewGame();
  scenario.Win();
  std::chrono::duration<double, std::milli> widget{}, opening{}, entrance{};
  bool isOpen = false;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    scenario.Engine().Frame();
    const auto took = std::chrono::steady_clock::now() - start;
    const bool wasOpen = std::exchange(isOpen, scenario.Screen() == "avatars_reward_screen");
    auto& worst = wasOpen ? entrance : isOpen ? opening : widget;
    worst = std::max<decltype(widget)>(worst, took);
  }
  if (!scenario.CanTap("later")) state.SkipWithError("the reward did not appear");
  state.counters["worst_widget_ms"] = widget.count();
  state.counters["opening_ms"] = opening.count();
  state.counters["worst_entrance_ms"] = entrance.count();
}
BENCHMARK(WinsTheFirstAvatar)->Iterations(420)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace avatars
