// The whole game with a croco quest on offer from the first menu.
#pragma once

#include "core/services/project_context.h"
#include "features/croco/quest_controller.h"
#include "tests/support/story.h"

namespace croco {

inline constexpr int FirstQuest = 2931;  // from Monday 9 March 2026, 06:00, to Monday 16, 04:00
inline constexpr const char* Introduction = "first_try_challenge_popup";
inline constexpr double NextTryDelay = 15 * test::Minute;

class QuestStory : public test::StoryTest {
 protected:
  QuestStory();
  void Offer(const std::string& listed);  // members of its entry beside "wins"
  void StartToBanner();
  void OpenFirstTime();  // through the tutorial
  void StartToScreen();
  void StartInTheLastMinutes();
  // For a module or rewards that the shipped game doesn't have; `add` runs when a Service is bound.
  template <class Service>
  void StartWith(std::function<void(Service&)> add) {
    Launch();
    const base::Subscription adding =
        core::ProjectContext::AddCallback([&add](Service& service) { add(service); });
    WaitUntil("the quest", [] { return events::EventsController::Instance() && Quest(); });
    Wait(2);
    ToMenu();
  }

  void PlayLevel();  // from the quest's screen to the board
  void MakeThreeMistakes();
  void Skip(int levels);  // wins them without playing
  void WaitForJump();

  static std::shared_ptr<CrocoQuestEvent> Quest(int round = FirstQuest);
  static const CrocoQuestEventData& Data() { return Quest()->Progress().EventData(); }
  static bool HasAward();
  static int AllLevels() { return static_cast<int>(Data().GameplayData.LevelsTotal); }
  static std::string Won(int levels);  // as the quest writes it, such as "2/7"
  std::string Levels() const { return Read("levels/value"); }
};

}  // namespace croco
