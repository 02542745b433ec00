#include "tools/play-year/earnings_check.h"

#include <set>

#include "base/text.h"

namespace year {

namespace {
using Kind = Earning::Kind;

std::string CheckAmount(const Earning& now, const EarningsCheck::Entry& before, bool isInDoubt) {
  const std::int64_t least = now.kind == Kind::Exact && !isInDoubt ? before.ceiling : before.earning.amount;
  if (now.amount + now.unsent < least)
    return base::Format("lost: {0} is {1}, not {2}", now.name, now.amount + now.unsent, least);
  if (now.amount <= before.ceiling) return {};
  return base::Format("doubled: {0} is {1}, but at most {2} was earned", now.name, now.amount,
                      before.ceiling);
}

// Returns true if the game may currently hide this earning, for example because its event has ended. If the
// device clock was set back, the event may not have begun yet at the new time.
bool MayBeMissing(const Earning& earning, const Conditions& now, std::int64_t latest) {
  if (earning.kind != Kind::OfEvent && earning.kind != Kind::OfServer) return false;
  const bool isLiveEvent = earning.lastsUntil > 0;
  if (isLiveEvent && now.areEventsHidden) return true;
  const std::int64_t time = earning.kind == Kind::OfServer ? now.serverTime : now.deviceTime;
  return time >= earning.lastsUntil || now.deviceTime < latest || earning.amount + earning.unsent == 0;
}
}  // namespace

std::string EarningsCheck::Compare(const std::vector<Earning>& earnings, const WinTotals& totals,
                                   const Conditions& now) {
  const bool isInDoubt = std::exchange(_isInDoubt, false);
  _latest = std::max(_latest, now.deviceTime);
  for (auto& [name, entry] : _entries)
    if (const Earning& earning = entry.earning; earning.kind != Kind::Prize)
      entry.ceiling += earning.most * (totals.*earning.per - _deeds.*earning.per);
  _deeds = totals;

  std::set<std::string_view> names;
  for (const Earning& each : earnings) {
    if (!names.insert(each.name).second) return "doubled: " + each.name + " exists twice";
    Entry& entry = _entries.try_emplace(each.name, Entry{each, each.amount + each.unsent}).first->second;
    if (std::string fault = CheckAmount(each, entry, isInDoubt); !fault.empty()) return fault;
    // Remember the highest amount that the server has confirmed. After a kill, the game may have to send some
    // of it again, but it must not lose any of it.
    const std::int64_t confirmed = std::max(each.amount, entry.earning.amount);
    entry = {each, each.kind == Kind::OfServer ? entry.ceiling : each.amount};
    entry.earning.amount = confirmed;
  }
  for (const auto& [name, entry] : _entries)
    if (!names.contains(name) && !MayBeMissing(entry.earning, now, _latest))
      return "lost: " + name + " is gone";
  return {};
}

}  // namespace year
