#include "features/daily/packages/month_catalog.h"

#include <algorithm>

#include "features/daily/rules/time_manager.h"
#include "features/daily/wire/month_key.h"

namespace daily {

namespace {

constexpr std::string_view CatalogKey = "DailyChallengeResourceManager.Data";
constexpr std::string_view CupsMigrationKey =
    "DailyChallengeResourceManager.FromVdrToAssetBundlesCupsMigration";

}  // namespace

MonthCatalog::MonthCatalog(core::IDataProvider& store)
    : _store(store), _data(store.GetValue<ResourceManagerData>(CatalogKey)) {
  if (store.GetValue(CupsMigrationKey, false)) return;
  // Lists of months saved by old versions contain no award ids. Clear the hash to get the complete list from
  // the server again.
  store.SetValue(CupsMigrationKey, true);
  _data.ContentHash.clear();
  _store.SetValue(CatalogKey, _data);
}

const DailyChallengeContent* MonthCatalog::Find(std::string_view monthKey) const {
  const auto month = std::ranges::find(_data.Content, monthKey, &DailyChallengeContent::date);
  return month == _data.Content.end() ? nullptr : &*month;
}

void MonthCatalog::SetCdnAddresses(std::vector<std::string> addresses, const std::string& hash) {
  _data.Cdn = std::move(addresses);
  _data.CdnHash = hash;
  _store.SetValue(CatalogKey, _data);
}

void MonthCatalog::SetMonths(std::vector<DailyChallengeContent> months, const std::string& hash) {
  _data.Content = std::move(months);
  _data.ContentHash = hash;
  _store.SetValue(CatalogKey, _data);
}

void MonthCatalog::SortForDownload() {
  std::ranges::stable_sort(_data.Content, std::greater(), [](const DailyChallengeContent& month) {
    return FromDateStringBackend(month.date);
  });
  const auto currentMonth =
      std::ranges::find(_data.Content, ToDateStringBackend(Today()), &DailyChallengeContent::date);
  if (currentMonth != _data.Content.end()) std::iter_swap(currentMonth, _data.Content.begin());
}

}  // namespace daily
