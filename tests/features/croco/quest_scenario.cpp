#include "tests/features/croco/quest_scenario.h"

#include "base/text.h"
#include "game/core/level/level_config.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "servers/awards/award_ids.h"
#include "tests/support/live_events.h"

namespace croco {

using core::ProjectContext;

QuestScenario::QuestScenario() {
  setup.features = {{"me", "awards", "events", "croco"}};
  SetListedQuest(R"("levels": "own")");
}

void QuestScenario::SetListedQuest(const std::string& listed) {
  setup.overlay =
      R"({"server": {"events": {"race": null, "book": null, "croco": {"wins": 0, )" + listed + "}}}}";
}

void QuestScenario::StartToBanner() {
  Start();
  Wait(2);
  ToMenu();
  WaitFor("banner_croco");
}

void QuestScenario::OpenWithTutorial() {
  Tap("banner_croco");
  WaitForScreen(ScreenIds::Tutorial);
  GetTo(ScreenIds::Event);
}

void QuestScenario::StartToScreen() {
  StartToBanner();
  OpenWithTutorial();
}

void QuestScenario::StartInTheLastMinutes() {
  SetNow(base::DateTime(2026, 3, 16).AddSeconds(4 * test::Hour - 5 * test::Minute));
  StartToScreen();
}

void QuestScenario::PlayLevel() {
  Wait(1);  // the button is disabled until a jump is over
  Tap("play");
  GetTo("st_game");
}

void QuestScenario::MakeThreeMistakes() {
  Wait(3);
  const game::LevelConfig level = ProjectContext::Get<game::CrossSceneData>().Config;
  for (int cell = 0, mistakes = 0; mistakes < 3; ++cell) {
    if (level.CellsVisibilityData.at(static_cast<std::size_t>(cell))) continue;
    Tap(base::Format("cell_{0}_{1}", cell % 9, cell / 9), 0.1);
    Tap(base::Format("digit_{0}", level.CellsData.at(static_cast<std::size_t>(cell)) % 9 + 1), 0.3);
    ++mistakes;
  }
  Wait(1.5);
}

void QuestScenario::CountWins(int levels) {
  while (levels-- > 0) Quest()->Progress().FinishLevel();
}

std::string QuestScenario::FormatProgress(int levels) {
  return base::Format("{0}/{1}", levels, AllLevels());
}

void QuestScenario::WaitForJump() {
  WaitForScreen(ScreenIds::Event);
  WaitUntil("the jump", [] { return !Data().ProgressDiff.HasProgressToShowOnScreen; });
  Wait(0.6);
}

std::shared_ptr<CrocoQuestEvent> QuestScenario::Quest(int round) {
  return test::EventOfRound<CrocoQuestEvent>(events::EventCoreType::CrocoQuest, round);
}

bool QuestScenario::HasAward() {
  return test::HasMedalOfRound(servers::MedalKind::Croco, FirstQuest);
}

}  // namespace croco
