#include "features/croco/quest_progress.h"

#include "base/runtime.h"
#include "features/croco/rules/crossing.h"
#include "features/events/contests/contest_event.h"

namespace croco {

using events::EventFlags;

CrocoQuestEventProgressController::CrocoQuestEventProgressController(events::ContestEvent& event)
    : _event(event), _file(events::ProgressFile(event.Module(), event.EventId())) {}

// LevelsTotal is 0 until the record contains the quest's rules. Don't check the flag BalanceApplied instead:
// it is saved in another file, and either file may be lost.
void CrocoQuestEventProgressController::ApplyBalances(const CrocoQuestEventBalanceData& balance,
                                                      const CrocoQuestEventSequenceData& sequence) {
  if (EventData().GameplayData.LevelsTotal == 0) {
    FillInitialProgress(EventData(), balance, sequence, base::Runtime::Current().random);
    Save();
  }
  _event.SetFlag(EventFlags::BalanceApplied);
  ApplyStep();
}

// --- levels

void CrocoQuestEventProgressController::FinishLevel() {
  if (EventData().ProgressDiff.IsLockedForUpdate) return;
  croco::FinishLevel(EventData(), base::Runtime::Current().random);
  ApplyStep();
}

// Saves the loss together with the wait for the next try. If they were saved one after the other and the game
// were killed in between, the quest would stay locked forever.
void CrocoQuestEventProgressController::LoseLevel() {
  if (EventData().ProgressDiff.IsLockedForUpdate) return;
  croco::LoseLevel(EventData(), base::Runtime::Current().random);
  CrocoQuestEventGameplayData& gameplay = EventData().GameplayData;
  gameplay.IsInNextTryTimeout = true;
  gameplay.NextTryTimeoutFinishDate = events::LocalSeconds() + gameplay.NextTryDelay;
  ApplyStep();
  NextTryTimerStarted.Invoke();
  UpdateTimerState();
}

// Gives the award before the last win is saved. In the opposite order, the quest would be complete without an
// award if the game were killed in between.
void CrocoQuestEventProgressController::ApplyStep() {
  CrocoQuestEventData& data = EventData();
  if (!data.ProgressDiff.HasProgressToApply) return;
  ApplyCurrentProgress(data);
  events::analytics::ProgressChanged(_event.Meta(),
                                     {{"users", std::int64_t{GetEnemiesAliveCount(data)}},
                                      {"state", data.ProgressDiff.IsPlayerFailed ? "lose" : "win"}});
  if (IsComplete()) GiveRewards();
  Save();
  if (IsComplete()) Complete.Invoke();
}

bool CrocoQuestEventProgressController::IsComplete() const {
  return croco::IsComplete(EventData());
}

Rewards CrocoQuestEventProgressController::GetRewards() const {
  const events::IEventsAdapterRewards& game = _event.Framework().Game().AdapterRewards;
  return CalculateRewardsForPlayer([&game](auto type) { return game.CanShowReward(type); },
                                   EventData().Rewards, EventData().ProgressActual.PlayersAliveCount);
}

void CrocoQuestEventProgressController::GiveRewards() {
  const std::uint32_t award = _event.FirstAwardId();
  if (award != 0) _event.ClaimAward(award);
  std::vector<events::EventsReward> shares;
  for (const auto& [type, amount] : GetRewards()) shares.push_back({type, amount});
  if (!shares.empty() && !_event.HasFlag(EventFlags::RewardsApplied)) {
    _event.Framework().Game().AdapterRewards.ClaimRewards(shares);
    _event.SetFlag(EventFlags::RewardsApplied);
  }
  const std::uint32_t seconds = std::max(events::LocalSeconds(), _event.StartDate()) - _event.StartDate();
  events::analytics::RewardClaim(_event.Meta(), seconds, award, shares);
}

// --- wait for the next try

void CrocoQuestEventProgressController::UpdateTimerState() {
  if (!IsInNextTryTimeout() || _event.IsRetired()) return;
  if (events::LocalSeconds() >= NextTryDate()) return BeginNextTry();
  _nextTry = _event.Framework().Timers().SetupTimer(core::LocalTime::FromUnix(NextTryDate()),
                                                    [this] { BeginNextTry(); });
}

void CrocoQuestEventProgressController::BeginNextTry() {
  CrocoQuestEventGameplayData& gameplay = EventData().GameplayData;
  gameplay.IsInNextTryTimeout = false;
  gameplay.NextTryTimeoutFinishDate = 0;
  ResetProgress(EventData(), base::Runtime::Current().random);
  Save();
  events::analytics::EventRestart(_event.Meta(), gameplay.AttemptNumber);
  NextTryTimerFinished.Invoke();
}

// --- progress that was already shown to the player

CrocoQuestWinScreenWidgetState CrocoQuestEventProgressController::GetWidgetState() const {
  using enum CrocoQuestWinScreenWidgetState;
  if (IsComplete() && !EventData().ProgressDiff.HasProgressToShowOnWidget) return Completed;
  return IsInNextTryTimeout() ? Pause : Active;
}

void CrocoQuestEventProgressController::SetProgressShownOnScreen() {
  EventData().ProgressDiff.HasProgressToShowOnScreen = false;
  SetProgressShownOnWidget();
}

void CrocoQuestEventProgressController::SetProgressShownOnWidget() {
  EventData().ProgressDiff.HasProgressToShowOnWidget = false;
  Save();
}

}  // namespace croco
