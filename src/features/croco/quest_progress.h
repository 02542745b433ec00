// The player's progress in one croco quest. The rules are in rules/crossing.h.
#pragma once

#include "core/schedule/wall_timers.h"
#include "features/croco/wire/quest_saves.h"
#include "features/events/rules/data_file.h"

namespace events {
class ContestEvent;
}

namespace croco {

enum class CrocoQuestWinScreenWidgetState { Active = 0, Pause = 1, Completed = 2 };
constexpr auto NamesOf(CrocoQuestWinScreenWidgetState) {
  using enum CrocoQuestWinScreenWidgetState;
  return base::EnumNames<CrocoQuestWinScreenWidgetState>(
      {{Active, "active"}, {Pause, "pause"}, {Completed, "completed"}});
}

class CrocoQuestEventProgressController {
 public:
  explicit CrocoQuestEventProgressController(events::ContestEvent& event);
  void UpdateTimerState();  // continues a saved wait for the next try, or ends it if it is over
  void StopWaiting() { _nextTryTimer = {}; }

  const CrocoQuestEventData& EventData() const { return _file.Data(); }
  void SaveOnboarding(std::uint32_t steps);
  // Sets the quest's rules on the first call. Later calls, for example after an update of the packs, don't
  // change the rules.
  void ApplyBalances(const CrocoQuestEventBalanceData& balance, const CrocoQuestEventSequenceData& sequence);
  bool UseSequence() const { return EventData().GameplayData.UseSequence; }

  // FinishLevel() and LoseLevel() do nothing between a loss and the next try.
  void FinishLevel();
  void LoseLevel();
  bool IsComplete() const;
  // Returns the player's share of the quest's rewards. Omits types of rewards that the game can't show.
  std::vector<events::EventsReward> GetRewards() const;
  base::Signal<> Complete;  // raised after the award and the rewards were given

  bool IsInNextTryTimeout() const { return EventData().GameplayData.IsInNextTryTimeout; }
  std::uint32_t NextTryDate() const { return EventData().GameplayData.NextTryTimeoutFinishDate; }
  base::Signal<> NextTryTimerStarted;
  base::Signal<> NextTryTimerFinished;  // raised when the next try has begun

  CrocoQuestWinScreenWidgetState GetWidgetState() const;
  void SetProgressShownOnScreen();
  void SetProgressShownOnWidget();

 private:
  CrocoQuestEventData& Data() { return _file.Data(); }
  void ApplyPendingLevelResult();
  void GrantRewards();
  void BeginNextTry();

  events::ContestEvent& _event;
  events::DataFile<CrocoQuestEventData> _file;
  core::TimerHandle _nextTryTimer;
};

}  // namespace croco
