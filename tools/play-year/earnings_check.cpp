#include "tools/play-year/earnings_check.h"

#include <set>

#include "base/text.h"

namespace year {

namespace {
using Kind = Earning::Kind;

std::string CheckAmount(const Earning& earning, const EarningsCheck::CheckedEarning& previous,
                        bool mayLoseLatestWins) {
  const bool mustIncludeAllWins = earning.kind == Kind::ExactlyPerWin && !mayLoseLatestWins;
  const std::int64_t minAmount = mustIncludeAllWins ? previous.maxAmount : previous.earning.amount;
  // The game may resend an amount that the server has already counted. This amount is then included twice in
  // the sum of the counted and unsent amounts. Therefore, only the counted amount has an upper limit.
  const std::int64_t countedAmount = earning.amount;
  const std::int64_t countedOrUnsentAmount = countedAmount + earning.unsentAmount;
  if (countedOrUnsentAmount < minAmount && !previous.mayMissUnreadScore)
    return base::Format("lost: {0} is {1}, not {2}", earning.name, countedOrUnsentAmount, minAmount);
  if (countedAmount > previous.maxAmount)
    return base::Format("doubled: {0} is {1}, but at most {2} was earned", earning.name, countedAmount,
                        previous.maxAmount);
  return {};
}

// Returns true if this earning may legitimately be missing, for example because its event has ended.
bool MayHaveDisappeared(const Earning& earning, const Conditions& now, std::int64_t latestDeviceTime) {
  const bool belongsToEvent = earning.kind == Kind::EventProgress || earning.kind == Kind::ServerScore;
  if (!belongsToEvent) return false;
  const bool mayDisappearAtAnyTime = earning.lastsUntil == 0;
  if (mayDisappearAtAnyTime || now.areEventsHidden) return true;
  const std::int64_t time = earning.kind == Kind::ServerScore ? now.serverTime : now.deviceTime;
  const bool hasEventEnded = time >= earning.lastsUntil;
  const bool wasClockSetBack = now.deviceTime < latestDeviceTime;  // the event may not have started yet
  const bool isNothingEarned = earning.amount + earning.unsentAmount == 0;
  return hasEventEnded || wasClockSetBack || isNothingEarned;
}
}  // namespace

std::string EarningsCheck::CheckAndRemember(const std::vector<Earning>& earnings, const WinTotals& totals,
                                            const Conditions& now) {
  const bool mayLoseLatestWins = std::exchange(_wasKilledBetweenWrites, false);
  _latestDeviceTime = std::max(_latestDeviceTime, now.deviceTime);
  RaiseMaxAmountsForNewWins(totals);

  std::set<std::string_view> names;
  for (const Earning& earning : earnings) {
    const bool isDuplicate = !names.insert(earning.name).second;
    if (isDuplicate) return "doubled: " + earning.name + " exists twice";
    std::string error = CheckAndRememberEarning(earning, mayLoseLatestWins, now);
    if (!error.empty()) return error;
  }
  for (const auto& [name, checked] : _checkedEarnings)
    if (!names.contains(name) && !MayHaveDisappeared(checked.earning, now, _latestDeviceTime))
      return "lost: " + name + " is gone";
  return {};
}

std::string EarningsCheck::CheckAndRememberEarning(const Earning& earning, bool mayLoseLatestWins,
                                                   const Conditions& now) {
  const std::int64_t countedOrUnsentAmount = earning.amount + earning.unsentAmount;
  const auto [position, isNew] = _checkedEarnings.try_emplace(
      earning.name, CheckedEarning{.earning = earning, .maxAmount = countedOrUnsentAmount});
  if (isNew) return {};
  CheckedEarning& checked = position->second;
  checked.mayMissUnreadScore =
      earning.isFromSavedResponse && (now.hadGarbledResponses || checked.mayMissUnreadScore);
  if (std::string error = CheckAmount(earning, checked, mayLoseLatestWins); !error.empty()) return error;
  // If the game was killed, it may have to resend a part of the amount. The server's count is then lower than
  // before, but the unsent amount makes up for the difference. Remember the highest count, so that the next
  // check can compare it with the sum of both amounts.
  const std::int64_t highestCountedAmount = std::max(earning.amount, checked.earning.amount);
  checked.earning = earning;
  checked.earning.amount = highestCountedAmount;
  const bool mayCountEarlierWinsLater = earning.kind == Kind::ServerScore;
  if (!mayCountEarlierWinsLater) checked.maxAmount = earning.amount;
  return {};
}

// Raises the upper limits by the most that the player can have earned with the wins since the last check.
void EarningsCheck::RaiseMaxAmountsForNewWins(const WinTotals& totals) {
  for (auto& [name, checked] : _checkedEarnings) {
    const Earning& earning = checked.earning;
    if (earning.kind == Kind::Prize) continue;
    const std::int64_t newWins = totals.*earning.increasesWith - _checkedTotals.*earning.increasesWith;
    checked.maxAmount += earning.maxPerWin * newWins;
  }
  _checkedTotals = totals;
}

}  // namespace year
