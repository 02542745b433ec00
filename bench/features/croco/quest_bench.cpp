// The screen of a quest whose packs are there.
#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/croco/quest_event.h"
#include "features/events/public_api.h"
#include "tests/support/story.h"

namespace croco {
namespace {

std::shared_ptr<CrocoQuestEvent> StartAQuest(test::Story& story) {
  story.Start({.overlay = R"({"server": {"events": {"croco": {"wins": 0}}}})",
               .features = {{"awards", "events", "croco"}}});
  story.Wait(2);
  story.ToMenu();
  const events::EventsPublicApi& api = core::ProjectContext::Get<events::EventsController>().PublicApi();
  const events::EventPlayInfo running = api.GetAvailableLevelsCount().at(0);
  const auto quest = api.Find(running.EventTypeId, running.EventId)->Shared<CrocoQuestEvent>();
  quest->CommonData().SetFlag(events::CommonFlags::TutorialShown);
  return quest;
}

// Until the frame in which the lagoon stands, for it is built when the menu has gone.
void OpensTheQuest(benchmark::State& state) {
  test::Story story;
  const auto quest = StartAQuest(story);
  for (auto _ : state) {
    quest->MetaData().Flags &= ~events::EventFlags::ScreenShown;
    quest->OpenEventScreen({});
    do story.Engine().Frame();
    while (!quest->HasFlag(events::EventFlags::ScreenShown));
    state.PauseTiming();
    story.Wait(0.5);
    story.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheQuest)->Unit(benchmark::kMillisecond)->Iterations(10);

void AFrameOfTheJumpAndFall(benchmark::State& state) {
  test::Story story;
  const auto quest = StartAQuest(story);
  quest->Progress().FinishLevel();
  quest->Progress().FinishLevel();
  quest->OpenEventScreen({});
  story.Wait(0.6);
  for (auto _ : state) story.Engine().Frame();
}
BENCHMARK(AFrameOfTheJumpAndFall)->Unit(benchmark::kMillisecond)->Iterations(90);

}  // namespace
}  // namespace croco
