// Measures the avatars page for a player who has unlocked all avatars, and the win that unlocks the first
// one.
#include <benchmark/benchmark.h>

#include "bench/engine/slowest_frame_timer.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/screens/avatars_window_content.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace avatars {
namespace {

AvatarsWindowContent& UnlockAllAvatarsAndOpenTheirList(test::Scenario& scenario) {
  scenario.Start({.features = {{"me", "avatars"}}});
  AvatarsController::Instance().AddBasicAvatarProgress({{1, 10'000}});
  scenario.Tap("tab_me");
  scenario.Tap("me_avatars", 3);
  const auto& windows = core::ProjectContext::Get<ui::WindowsManager>();
  return *windows.GetTop()->GetView()->GetInChildren<AvatarsWindowContent>();
}

void OpenListOfAllAvatars(benchmark::State& state) {
  test::Scenario scenario;
  AvatarsWindowContent& list = UnlockAllAvatarsAndOpenTheirList(scenario);
  const auto closeList = [&] {
    list.HideLogic();
    scenario.Wait(0.5);
  };
  constexpr int PictureLoadingFrames = 6;
  test::SlowestFrameTimer framesAfterOpening;
  closeList();
  for (auto _ : state) {
    list.ShowLogic();
    scenario.Engine().Frame();
    state.PauseTiming();
    if (!scenario.Sees("avatar_2/below/description"))
      return state.SkipWithError("the first frame does not show the avatar");
    framesAfterOpening.RunFrames(scenario.Engine(), PictureLoadingFrames);
    if (!scenario.Sees("avatar_5/below/description"))
      return state.SkipWithError("the other avatars did not appear");
    closeList();
    state.ResumeTiming();
  }
  state.counters["slowest_frame_after_opening_ms"] = framesAfterOpening.Milliseconds();
}
BENCHMARK(OpenListOfAllAvatars)->Iterations(10)->Unit(benchmark::kMillisecond);

// Scrolls quickly to the end of the list and back. Each iteration is one frame.
void ScrollListOfAllAvatars(benchmark::State& state) {
  test::Scenario scenario;
  auto& list = *UnlockAllAvatarsAndOpenTheirList(scenario).node().GetInChildren<ui::RecyclingList>(
      engine::NodeFilter::OnlyActive);
  constexpr int FramesPerDirection = 15;
  constexpr float UnitsPerFrame = 60;
  test::SlowestFrameTimer timer;
  int frame = 0;
  for (auto _ : state) {
    const bool scrollsDown = frame / FramesPerDirection % 2 == 0;
    const float newOffset = list.ScrollOffset() + (scrollsDown ? UnitsPerFrame : -UnitsPerFrame);
    timer.RunFrame(scenario.Engine(), [&] { list.SetScrollOffset(newOffset); });
    ++frame;
  }
  if (!scenario.Sees("avatar_18")) state.SkipWithError("the list has not scrolled");
  state.counters["worst_ms"] = timer.Milliseconds();
}
BENCHMARK(ScrollListOfAllAvatars)->Iterations(75)->Unit(benchmark::kMillisecond);

// Wins a level that unlocks the first avatar. Measures the slowest frame before the reward screen opens,
// while it opens, and while the reward is animated.
void UnlockFirstAvatar(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start({.features = {{"me", "avatars"}}});
  scenario.NewGame();
  scenario.Win();
  double slowestBeforeReward = 0, rewardOpening = 0, slowestDuringReward = 0;  // milliseconds
  bool wasRewardOpen = false;
  for (auto _ : state) {
    test::SlowestFrameTimer frame;
    frame.RunFrame(scenario.Engine());
    const bool isRewardOpen = scenario.Screen() == "avatars_reward_screen";
    if (wasRewardOpen)
      slowestDuringReward = std::max(slowestDuringReward, frame.Milliseconds());
    else if (isRewardOpen)
      rewardOpening = frame.Milliseconds();
    else
      slowestBeforeReward = std::max(slowestBeforeReward, frame.Milliseconds());
    wasRewardOpen = isRewardOpen;
  }
  if (!scenario.CanTap("later")) state.SkipWithError("the reward did not appear");
  state.counters["slowest_before_reward_ms"] = slowestBeforeReward;
  state.counters["reward_opening_ms"] = rewardOpening;
  state.counters["slowest_during_reward_ms"] = slowestDuringReward;
}
BENCHMARK(UnlockFirstAvatar)->Iterations(420)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace avatars
