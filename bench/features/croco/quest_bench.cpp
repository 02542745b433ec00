// Measures frame times on the screen of the Croco Quest event. All files have already been downloaded.
#include <benchmark/benchmark.h>

#include "bench/engine/frame_timer.h"
#include "core/services/project_context.h"
#include "features/croco/quest_event.h"
#include "features/events/public_api.h"
#include "tests/support/scenario.h"

namespace croco {
namespace {

std::shared_ptr<CrocoQuestEvent> StartQuest(test::Scenario& scenario) {
  scenario.Start({.overlay = R"({"server": {"events": {"croco": {"wins": 0}}}})",
                  .features = {{"awards", "events", "croco"}}});
  scenario.Wait(2);
  scenario.ToMenu();
  const events::EventsPublicApi& api = core::ProjectContext::Get<events::EventsController>().PublicApi();
  const std::vector<events::EventPlayInfo> playableEvents = api.GetAvailableLevelsCount();
  const events::EventPlayInfo& questInfo = playableEvents.at(0);
  const auto quest = api.Find(questInfo.EventTypeId, questInfo.EventId)->Shared<CrocoQuestEvent>();
  quest->CommonData().SetFlag(events::CommonFlags::TutorialShown);
  return quest;
}

// Opens the Croco Quest and runs frames until its screen is visible.
void OpenQuest(benchmark::State& state) {
  test::Scenario scenario;
  const auto quest = StartQuest(scenario);
  test::FrameTimer timer;
  for (auto _ : state) {
    quest->MetaData().Flags &= ~events::EventFlags::ScreenShown;
    quest->OpenEventScreen({});
    do timer.Frame(scenario.Engine());
    while (!quest->HasFlag(events::EventFlags::ScreenShown));
    state.PauseTiming();
    scenario.Wait(0.5);
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenQuest)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(OpenQuest)->Unit(benchmark::kMillisecond)->Iterations(10);

// Measures the slowest frame of the animation that plays when the player wins the quest.
void SlowestFrameWhileWinningQuest(benchmark::State& state) {
  test::Scenario scenario;
  const auto quest = StartQuest(scenario);
  // Open the screen before the last win. Otherwise, the award would already be shown in the menu.
  quest->OpenEventScreen({});
  while (!quest->IsWon()) quest->Progress().FinishLevel();
  test::FrameTimer timer;
  for (auto _ : state) state.SetIterationTime(timer.FindSlowestFrame(scenario.Engine(), 6 * 60));
  if (!quest->HasFlag(events::EventFlags::ScreenShown) || scenario.Screen() != ScreenIds::FinishWin)
    state.SkipWithError("the chest has not opened");
}
BENCHMARK(SlowestFrameWhileWinningQuest)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
}  // namespace croco
