// The player's crossing in one quest: it takes won and lost levels, keeps them in the quest's file, and
// holds the wait between two tries. The rules are in rules/crossing.h.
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
  void UpdateTimerState();  // goes on with a stored wait, or ends it
  void StopWaiting() { _nextTry = {}; }

  CrocoQuestEventData& EventData() { return _file.Data(); }
  const CrocoQuestEventData& EventData() const { return _file.Data(); }
  void Save() { _file.Save(); }
  // Only the first counts: a quest keeps its figures through an update.
  void ApplyBalances(const CrocoQuestEventBalanceData& balance, const CrocoQuestEventSequenceData& sequence);
  bool UseSequence() const { return EventData().GameplayData.UseSequence; }

  // Both do nothing between a loss and the next try.
  void FinishLevel();
  void LoseLevel();
  bool IsComplete() const;
  Rewards GetRewards() const;  // the player's share, of those that the game has
  base::Signal<> Complete;     // the award and the rewards have been given

  bool IsInNextTryTimeout() const { return EventData().GameplayData.IsInNextTryTimeout; }
  std::uint32_t NextTryDate() const { return EventData().GameplayData.NextTryTimeoutFinishDate; }
  base::Signal<> NextTryTimerStarted;
  base::Signal<> NextTryTimerFinished;  // the new try has begun

  CrocoQuestWinScreenWidgetState GetWidgetState() const;
  void SetProgressShownOnScreen();
  void SetProgressShownOnWidget();

 private:
  void ApplyStep();
  void GiveRewards();
  void BeginNextTry();

  events::ContestEvent& _event;
  events::DataFile<CrocoQuestEventData> _file;
  core::TimerHandle _nextTry;
};

}  // namespace croco
