/*
 * Keeps the saved state of a quest and carries each level result through to storage, rewards and
 * signals. FinishLevel() and LoseLevel() let the rules write a pending change into ProgressDiff,
 * then ApplyPendingLevelResult() merges it into the progress, saves it and raises Complete after
 * the last win. A loss also starts a wait, which UpdateTimerState() continues or ends, and
 * BeginNextTry() resets the progress. ApplyBalances() has to run first, as the rules come from
 * there.
 */
#include "features/croco/quest_progress.h"

#include "base/runtime.h"
#include "features/croco/rules/crossing.h"
#include "features/events/contests/contest_event.h"

namespace croco {

using events::EventFlags;

CrocoQuestEventProgressController::CrocoQuestEventProgressController(events::ContestEvent& event)
    : _event(event), _file(events::ProgressFileSettings(event.Module(), event.EventId())) {}

// LevelsTotal is 0 until the quest's rules have been applied. Don't check the flag BalanceApplied instead: it
// is saved in another file, and either file may be lost.
void CrocoQuestEventProgressController::ApplyBalances(const CrocoQuestEventBalanceData& balance,
                                                      const CrocoQuestEventSequenceData& sequence) {
  const bool isInitialised = Data().GameplayData.LevelsTotal != 0;
  if (!isInitialised) {
    FillInitialProgress(Data(), balance, sequence, base::Runtime::Current().random);
    _file.Save();
  }
  // Set on every call, not only the first, so that the flag returns if its file was lost while the
  // progress survived.
  _event.SetFlag(EventFlags::BalanceApplied);
  // Finishes a result that the loaded data still marks as not applied. Otherwise, this returns at
  // once.
  ApplyPendingLevelResult();
}

void CrocoQuestEventProgressController::SaveOnboarding(std::uint32_t steps) {
  Data().Onboarding = steps;
  _file.Save();
}

// --- levels

void CrocoQuestEventProgressController::FinishLevel() {
  // The lock is set by a loss and cleared by ResetProgress(), so it covers the whole wait for the
  // next try.
  const bool hasLostThisTry = Data().ProgressDiff.IsLockedForUpdate;
  if (hasLostThisTry) return;
  // The prefix is needed because this member function hides the free function of the same name. If
  // all levels are already finished, the free function changes nothing, so no second completion
  // follows.
  croco::FinishLevel(Data(), base::Runtime::Current().random);
  ApplyPendingLevelResult();
}

// Saves the loss and the wait for the next try together. Otherwise, the quest could stay locked forever if
// the game is killed in between.
void CrocoQuestEventProgressController::LoseLevel() {
  const bool hasLostThisTry = Data().ProgressDiff.IsLockedForUpdate;
  if (hasLostThisTry) return;
  croco::LoseLevel(Data(), base::Runtime::Current().random);
  CrocoQuestEventGameplayData& gameplay = Data().GameplayData;
  gameplay.IsInNextTryTimeout = true;
  // With a delay of 3600 seconds, a loss at 1000000 allows the next try from 1003600.
  gameplay.NextTryTimeoutFinishDate = events::LocalUnixTime() + gameplay.NextTryDelay;
  ApplyPendingLevelResult();
  // Raise this before UpdateTimerState(). With a delay of 0, that call begins the next try at
  // once, and NextTryTimerFinished would be raised first.
  NextTryTimerStarted.Invoke();
  UpdateTimerState();
}

// Grants the award before saving the last win, so that the award isn't lost if the game is killed in between.
void CrocoQuestEventProgressController::ApplyPendingLevelResult() {
  CrocoQuestEventData& questData = Data();
  if (!questData.ProgressDiff.HasProgressToApply) return;
  // Clears HasProgressToApply, so a second call can't count the same level again.
  ApplyCurrentProgress(questData);
  events::analytics::ProgressChanged(_event.Meta(),
                                     {{"users", std::int64_t{GetEnemiesAliveCount(questData)}},
                                      {"state", questData.ProgressDiff.IsPlayerFailed ? "lose" : "win"}});
  if (IsComplete()) GrantRewards();
  _file.Save();
  if (IsComplete()) Complete.Invoke();
}

bool CrocoQuestEventProgressController::IsComplete() const {
  return croco::IsComplete(EventData());
}

std::vector<events::EventsReward> CrocoQuestEventProgressController::GetRewards() const {
  const events::IEventsAdapterRewards& rewardsAdapter = _event.Framework().Game().AdapterRewards;
  // The rewards are split among the players still alive, so the last level's result must be
  // applied before this is called.
  const Rewards playerShare =
      CalculateRewardsForPlayer([&rewardsAdapter](auto type) { return rewardsAdapter.CanShowReward(type); },
                                EventData().Rewards, EventData().ProgressActual.PlayersAliveCount);
  std::vector<events::EventsReward> rewards;
  for (const auto& [type, amount] : playerShare) rewards.push_back({type, amount});
  return rewards;
}

void CrocoQuestEventProgressController::GrantRewards() {
  const std::uint32_t awardId = _event.FirstAwardId();
  if (awardId != 0) _event.ClaimAward(awardId);
  const std::vector<events::EventsReward> rewards = GetRewards();
  // If the game was killed before the progress was saved, the last win can be repeated. This flag
  // then prevents a second payment of the rewards.
  const bool wereRewardsGranted = _event.HasFlag(EventFlags::RewardsApplied);
  if (!rewards.empty() && !wereRewardsGranted) {
    _event.Framework().Game().AdapterRewards.ClaimRewards(rewards);
    _event.SetFlag(EventFlags::RewardsApplied);
  }
  // If the clock is behind the start date, this gives 0. A plain subtraction would wrap around to
  // a huge unsigned number.
  const std::uint32_t secondsSinceStart =
      std::max(events::LocalUnixTime(), _event.StartDate()) - _event.StartDate();
  events::analytics::RewardClaim(_event.Meta(), secondsSinceStart, awardId, rewards);
}

// --- wait for the next try

void CrocoQuestEventProgressController::UpdateTimerState() {
  if (!IsInNextTryTimeout() || _event.IsRetired()) return;
  // The wait may have ended while no timer was running, for example while the game was closed.
  if (events::LocalUnixTime() >= NextTryDate()) return BeginNextTry();
  _nextTryTimer = _event.Framework().Timers().SetupTimer(core::LocalTime::FromUnix(NextTryDate()),
                                                         [this] { BeginNextTry(); });
}

void CrocoQuestEventProgressController::BeginNextTry() {
  CrocoQuestEventGameplayData& gameplay = Data().GameplayData;
  gameplay.IsInNextTryTimeout = false;
  gameplay.NextTryTimeoutFinishDate = 0;
  // Besides refilling the lagoon, this removes the lock and increases AttemptNumber, so the event
  // below reports the number of the new try.
  ResetProgress(Data(), base::Runtime::Current().random);
  _file.Save();
  events::analytics::EventRestart(_event.Meta(), gameplay.AttemptNumber);
  NextTryTimerFinished.Invoke();
}

// --- progress that was already shown to the player

CrocoQuestWinScreenWidgetState CrocoQuestEventProgressController::GetWidgetState() const {
  using enum CrocoQuestWinScreenWidgetState;
  // Until the last win has been shown on the widget, a finished quest still counts as active.
  if (IsComplete() && !EventData().ProgressDiff.HasProgressToShowOnWidget) return Completed;
  return IsInNextTryTimeout() ? Pause : Active;
}

// What was seen on the event screen needn't be repeated on the widget, so both marks are cleared.
// The nested call saves them together.
void CrocoQuestEventProgressController::SetProgressShownOnScreen() {
  Data().ProgressDiff.HasProgressToShowOnScreen = false;
  SetProgressShownOnWidget();
}

void CrocoQuestEventProgressController::SetProgressShownOnWidget() {
  Data().ProgressDiff.HasProgressToShowOnWidget = false;
  _file.Save();
}

}  // namespace croco
