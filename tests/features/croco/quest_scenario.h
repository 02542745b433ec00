// A fixture for tests of the Croco Quest, a live event. By default, the quest appears even if the player
// hasn't won any levels yet.
#pragma once

#include "core/services/project_context.h"
#include "features/croco/quest_controller.h"
#include "tests/support/scenario.h"

namespace croco {

// This quest lasts from Monday, 9 March 2026, 06:00 UTC, to Monday, 16 March, 04:00 UTC.
inline constexpr int FirstQuest = 2931;
inline constexpr const char* IntroductionScreen = "first_try_challenge_popup";
inline constexpr const char* WinScreen = "st_win";
inline constexpr const char* WinScreenWidget = "croco_open";
inline constexpr double NextTryDelay = 15 * test::Minute;

class QuestScenario : public test::ScenarioTest {
 protected:
  QuestScenario();
  void SetListedQuest(const std::string& listed);  // JSON members for the quest in the server's event list
  void StartAndWaitForBanner();
  void OpenWithTutorial();  // completes the tutorial
  void StartAndOpenQuest();
  void StartFiveMinutesBeforeEnd();
  // Starts the game with the "holiday" configuration. Wins a level, so that the quest appears, and opens it.
  void StartWithHolidayConfiguration();
  // Starts the game, and calls `add` as soon as its `Service` is ready. Tests use this to add modules or
  // services that the game normally doesn't have.
  template <class Service>
  void StartWith(std::function<void(Service&)> add) {
    Launch();
    const base::Subscription subscription =
        core::ProjectContext::AddCallback([&add](Service& service) { add(service); });
    WaitUntil("the quest", [] { return events::EventsController::Instance() && Quest(); });
    Wait(2);
    ToMenu();
  }

  void StartLevel();  // from the quest screen to the board
  void MakeThreeMistakes();
  void AddWins(int count);  // counts levels as won without playing them
  void AddWinsUntilLastLevel();
  static void LoseCurrentTry() { Quest()->Progress().LoseLevel(); }  // without playing a level
  void WaitForFlockToJump();
  // Wins a level and returns to the quest screen, which then animates the jump. `previousWins` is the number
  // of levels that were won before.
  void WinLevelAndWatchJump(int previousWins);
  // Loses a level without using the second chance. The quest screen then shows that the player drops out, and
  // the game returns to the menu.
  void LoseLevelAndReturnToMenu(int previousWins);
  void WaitUntilQuestIsGone();  // including its banner in the menu

  static std::shared_ptr<CrocoQuestEvent> Quest(int round = FirstQuest);
  static const CrocoQuestEventData& Data() { return Quest()->Progress().EventData(); }
  static bool HasAward();
  static int CountWins() { return static_cast<int>(Data().ProgressActual.LevelsFinished); }
  static bool HasFlockJumped() { return !Data().ProgressDiff.HasProgressToShowOnScreen; }
  static bool MustWaitForNextTry() { return Quest()->Progress().IsInNextTryTimeout(); }
  static bool HasOwnLevels() { return Quest()->Progress().UseSequence(); }  // if false, any level counts
  static int GetLevelCount() { return static_cast<int>(Data().GameplayData.LevelsTotal); }
  static std::string FormatProgress(int levels);  // as the quest shows it, for example "2/7"
  std::string ReadProgress() const { return Read("levels/texts/value"); }
};

}  // namespace croco
