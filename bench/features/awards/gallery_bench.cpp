// Measures how fast the awards gallery opens and scrolls after ten years of play, with 120 cups and 480
// medals. The benchmark's argument selects the tab.
#include <benchmark/benchmark.h>

#include "bench/engine/slowest_frame_timer.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/screens/awards_screen.h"
#include "tests/features/awards/collector.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace awards {
namespace {

AbstractAwardModel MakeCollectedAward(std::uint32_t id, AwardType type, std::uint64_t receivedTime) {
  return {.AwardId = id,
          .AwardTypeField = static_cast<int>(type),
          .AwardStateField = static_cast<int>(AwardState::Accepted),
          .ReceivedTimestamp = receivedTime,
          .IsWatched = true};
}

// Adds 600 awards, ten years' worth, and shows only one kind of award in the gallery.
void StartWith600Awards(test::Scenario& scenario, ActiveOptions shownAwards) {
  scenario.Start({.features = {{"awards"}}});
  scenario.ToMenu();
  constexpr int MonthCount = 120, MedalsPerMonth = 4, DifferentMedals = 120;
  AwardsDataModel& data = test::Awards().DataManager().Data;
  for (int month = 0; month < MonthCount; ++month) {
    const base::DateTime date(2016 + month / 12, month % 12 + 1, 1);
    const std::uint32_t cupId = servers::CupId(date.Year(), date.Month());
    constexpr int RequiredDays = 30, CompletedDays = 30;
    data.ChallengeModels.push_back(
        {MakeCollectedAward(cupId, AwardType::Challenge, 0), RequiredDays, CompletedDays});
    // Over the ten years, the player gets each medal four times.
    for (int i = 0; i < MedalsPerMonth; ++i) {
      const int medal = (MedalsPerMonth * month + i) % DifferentMedals;
      data.EventModels.push_back(
          {MakeCollectedAward(test::GetMedalId(medal), AwardType::Event, ToUnixTime(date))});
    }
    test::Awards().CacheSprite(cupId, AwardResourceType::Thumbnail);
    test::Awards().CacheSprite(test::GetMedalId(month), AwardResourceType::Thumbnail);
  }
  test::Awards().SetOptions(shownAwards);
  scenario.Wait(3);
}

AwardsScreenVc& OpenGallery() {
  const bool isPopup = false;
  return *core::ProjectContext::Get<ui::WindowsManager>().Open<AwardsScreenVc>(
      AwardsScreenData{}, isPopup, std::make_shared<ui::EmptyTransition>());
}

void OpenGalleryOf600Awards(benchmark::State& state) {
  test::Scenario scenario;
  StartWith600Awards(scenario, static_cast<ActiveOptions>(state.range(0)));
  for (auto _ : state) {
    OpenGallery();
    scenario.Engine().Frame();
    state.PauseTiming();
    if (!scenario.Sees("details")) return state.SkipWithError("the first frame shows no picture");
    scenario.Wait(1);
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenGalleryOf600Awards)->Arg(1)->Arg(2)->Iterations(10)->Unit(benchmark::kMillisecond);

// Scrolls the list as fast as a quick swipe, at 3,600 units per second. Each iteration is one frame.
void ScrollGalleryOf600Awards(benchmark::State& state) {
  test::Scenario scenario;
  StartWith600Awards(scenario, static_cast<ActiveOptions>(state.range(0)));
  auto& list = *OpenGallery().node().GetInChildren<ui::RecyclingList>(engine::NodeFilter::OnlyActive);
  scenario.Wait(1);
  constexpr float UnitsPerFrame = 60;
  test::SlowestFrameTimer timer;
  for (auto _ : state)
    timer.RunFrame(scenario.Engine(), [&] { list.SetScrollOffset(list.ScrollOffset() + UnitsPerFrame); });
  if (!scenario.Sees("details") || list.ScrollOffset() < 7000)
    state.SkipWithError("the gallery has not scrolled");
  state.counters["worst_ms"] = timer.Milliseconds();
}
BENCHMARK(ScrollGalleryOf600Awards)->Arg(1)->Arg(2)->Iterations(120)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace awards
