// The stored list of months, each with its package, and the addresses of the CDNs (download servers) that
// offer the packages.
#pragma once

#include "core/saves/data_provider.h"
#include "features/daily/wire/content_data.h"

namespace daily {

class MonthCatalog {
 public:
  explicit MonthCatalog(core::IDataProvider& store);

  const ResourceManagerData& Data() const { return _data; }
  const DailyChallengeContent* Find(std::string_view monthKey) const;  // null if the month isn't in the list

  // The next request to the server contains `hash`, so that the server only sends the list if it has changed.
  void SetCdnAddresses(std::vector<std::string> addresses, const std::string& hash);
  void SetMonths(std::vector<DailyChallengeContent> months, const std::string& hash);
  // Sorts the months from newest to oldest, and then exchanges the current month with the first one, so that
  // its package is downloaded first.
  void SortForDownload();

 private:
  core::IDataProvider& _store;
  ResourceManagerData _data;
};

}  // namespace daily
