#include "features/seasons/rules/condition_checkers.h"

#include "base/scope.h"
#include "features/seasons/boundary.h"
#include "features/seasons/rules/common_progress.h"

namespace seasons {

namespace {
// Creates a condition that is checked immediately and again whenever `signal` is raised. `update` runs before
// each repeated check.
core::StartCondition Watching(base::Signal<>& signal, std::function<void()> update,
                              std::function<bool()> isMet) {
  return [&signal, update = std::move(update), isMet = std::move(isMet)](std::function<void()> reached) {
    if (isMet()) return reached(), base::Subscription();
    return signal.Subscribe(base::CatchExceptions([update, isMet, reached = std::move(reached)] {
      update();
      if (isMet()) reached();
    }));
  };
}
}  // namespace

std::vector<core::StartCondition> GetSelectionCheckers(const LiveopsEventConditionsMeta& target,
                                                       LiveopsEventConditionsMeta& current,
                                                       const LiveOpsEventInitializationData& data) {
  ILiveOpsAppStateSender& game = data.AppState;
  std::vector<core::StartCondition> checkers;
  if (const auto start = target.GetStartDate()) checkers.push_back(core::AtTime(data.Timers, *start));
  // The player must complete the tutorial while the event is waiting to start. Completing it earlier doesn't
  // count.
  if (target.after_completing_tutorial)
    checkers.push_back(Watching(
        game.Signals().TutorialComplete, [&current] { current.after_completing_tutorial = true; },
        [&current] { return current.after_completing_tutorial; }));
  if (const int days = target.days_since_install; days > 0)
    checkers.push_back(
        core::AtTime(data.Timers, core::DaysAfterInstall(data.CommonProgress.InstallDate(), days)));
  if (const int sessions = target.sessions_since_install; sessions > 0) {
    current.sessions_since_install = game.SessionNumber();
    checkers.push_back(Watching(
        game.SessionChanged, [&current] { ++current.sessions_since_install; },
        [&current, sessions] { return current.sessions_since_install >= sessions; }));
  }
  if (const int levels = target.levels_need; levels > 0) {
    current.levels_need = game.LevelsComplete();
    checkers.push_back(Watching(
        game.Signals().NotLiveOpsLevelComplete,
        [&current, &game] { current.levels_need = game.LevelsComplete(); },
        [&current, levels] { return current.levels_need >= levels; }));
  }
  return checkers;
}

}  // namespace seasons
