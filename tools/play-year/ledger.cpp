/*
 * Holds each reported amount between the one from the previous call and a ceiling that rises with
 * the new deeds.
 */
#include "tools/play-year/ledger.h"

#include <set>

#include "base/text.h"

namespace year {

namespace {
using Kind = Earning::Kind;

std::string Judge(const Earning& now, const Ledger::Entry& before) {
  // With `most` 3, an amount of 10 and two new wins, the ceiling is 16: Exact must show 16, while
  // Lasting may show 10 to 16.
  const std::int64_t least = now.kind == Kind::Exact ? before.ceiling : before.earning.amount;
  if (now.amount < least) return base::Format("lost: {0} is {1}, not {2}", now.name, now.amount, least);
  if (now.amount <= before.ceiling) return {};
  return base::Format("doubled: {0} is {1}, but at most {2} was earned", now.name, now.amount,
                      before.ceiling);
}
}  // namespace

std::string Ledger::Compare(const std::vector<Earning>& earnings, const Deeds& deeds) {
  for (auto& [name, entry] : _entries)
    if (const Earning& earning = entry.earning; earning.kind != Kind::Prize)
      entry.ceiling += earning.most * (deeds.*earning.per - _deeds.*earning.per);
  // Must follow the loop, which needs the old totals.
  _deeds = deeds;

  std::set<std::string_view> names;
  for (const Earning& now : earnings) {
    if (!names.insert(now.name).second) return "doubled: " + now.name + " is there twice";
    Entry& entry = _entries.try_emplace(now.name, Entry{now, now.amount + now.unsent}).first->second;
    if (std::string fault = Judge(now, entry); !fault.empty()) return fault;
    // Lowering the ceiling to the amount keeps unused allowance from hiding a later doubling. A
    // server may still count those deeds, so its ceiling stays.
    entry = {now, now.kind == Kind::OfServer ? entry.ceiling : now.amount};
  }
  // Entries are never erased, so an event's earning that comes back is held to its old amount.
  for (const auto& [name, entry] : _entries) {
    const bool mayGo = entry.earning.kind == Kind::OfEvent || entry.earning.kind == Kind::OfServer;
    if (!mayGo && !names.contains(name)) return "lost: " + name + " is gone";
  }
  return {};
}

}  // namespace year
