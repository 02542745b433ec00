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

void QuestScenario::StartAndWaitForBanner() {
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

void QuestScenario::StartAndOpenQuest() {
  StartAndWaitForBanner();
  OpenWithTutorial();
}

void QuestScenario::StartFiveMinutesBeforeEnd() {
  SetNow(base::DateTime(2026, 3, 16).AddSeconds(4 * test::Hour - 5 * test::Minute));
  StartAndOpenQuest();
}

void QuestScenario::StartWithHolidayConfiguration() {
  Start({.config = "holiday"});
  PlayAndWin();
  ToMenu();
  OpenWithTutorial();
}

void QuestScenario::StartLevel() {
  Wait(1);  // the button is disabled until a jump is over
  Tap("play");
  GetTo("st_game");
}

void QuestScenario::MakeThreeMistakes() {
  Wait(3);
  const game::LevelConfig level = ProjectContext::Get<game::CrossSceneData>().Config;
  int mistakes = 0;
  for (std::size_t cell = 0; mistakes < 3; ++cell) {
    const bool isGiven = level.CellsVisibilityData.at(cell);
    if (isGiven) continue;
    const int wrongDigit = level.CellsData.at(cell) % 9 + 1;
    Tap(base::Format("cell_{0}_{1}", cell % 9, cell / 9), 0.1);
    Tap(base::Format("digit_{0}", wrongDigit), 0.3);
    ++mistakes;
  }
  Wait(1.5);
}

void QuestScenario::AddWins(int count) {
  for (int win = 0; win < count; ++win) Quest()->Progress().FinishLevel();
}

void QuestScenario::AddWinsUntilLastLevel() {
  AddWins(GetLevelCount() - 1 - CountWins());
}

std::string QuestScenario::FormatProgress(int levels) {
  return base::Format("{0}/{1}", levels, GetLevelCount());
}

void QuestScenario::WaitForFlockToJump() {
  WaitForScreen(ScreenIds::Event);
  WaitUntil("the jump", HasFlockJumped);
  Wait(0.6);
}

void QuestScenario::WinLevelAndWatchJump(int previousWins) {
  StartLevel();
  Win();
  Wait(8);  // for the popups of other features
  GetTo(WinScreen);
  Tap("buttons/new_game", 0);
  WaitForScreen(ScreenIds::Event);
  EXPECT_EQ(ReadProgress(), FormatProgress(previousWins));
  WaitForFlockToJump();
  EXPECT_EQ(ReadProgress(), FormatProgress(previousWins + 1));
}

void QuestScenario::LoseLevelAndReturnToMenu(int previousWins) {
  StartLevel();
  MakeThreeMistakes();
  Tap("Main menu", 0);
  WaitForFlockToJump();
  EXPECT_EQ(ReadProgress(), FormatProgress(previousWins));
  WaitForScreen("start");
}

void QuestScenario::WaitUntilQuestIsGone() {
  WaitUntil("the quest is retired", [this] { return !Quest() && !Sees("banner_croco"); });
}

std::shared_ptr<CrocoQuestEvent> QuestScenario::Quest(int round) {
  return test::EventOfRound<CrocoQuestEvent>(events::EventCoreType::CrocoQuest, round);
}

bool QuestScenario::HasAward() {
  return test::HasMedalOfRound(servers::MedalKind::Croco, FirstQuest);
}

}  // namespace croco
