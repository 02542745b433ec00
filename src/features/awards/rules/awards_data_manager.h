// What the module keeps on the device: the player's awards, the last catalogue, and the record of older
// versions. Failures are reported to analytics; the record in memory stays good and goes out with the next
// save.
#pragma once

#include "base/player_file.h"
#include "core/saves/data_provider.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/legacy_awards.h"
#include "features/awards/wire/messages.h"

namespace awards {

class AwardsDataManager {
 public:
  AwardsDataManager(core::IDataProvider& store, const base::Path& opsResources);

  void Initialize();  // loads the record, or builds it from the older one
  AwardsDataModel Data;
  bool Save();

  // Without a sound file the stored ETag is forgotten, so that the whole catalogue comes again.
  std::optional<AwardsCatalogResponseModel> GetSavedCatalogFile();
  bool SetSavedCatalogFile(std::span<const std::uint8_t> bytes);
  std::string GetCatalogEtag() const;
  void SetCatalogEtag(const std::string& etag);

  // Of the last answer of the user-profile service that is in the saved record; 0: none.
  std::int64_t GetUserAwardsRequestTimestamp() const;
  void SetUserAwardsRequestTimestamp(std::int64_t timestamp);

  AwardsManagerData& LegacyData();  // read on first use
  void SaveLegacy();
  // Copies the older awards that have got their ids. Answers whether there were any; the caller saves.
  bool MigrateAwardsToNewModelsFor200();

  const base::Path& CachePath() const { return _folder; }
  void Clear();      // all that is stored; `Data` stays
  void DeleteAll();  // the folder

 private:
  std::optional<AwardsDataModel> GetModuleSaveFile();
  bool MigrateDataToNewModelsFor200();
  bool CheckDirectory() const;
  void Forget(std::string_view key);
  void LogSavedAwards();

  core::IDataProvider& _store;
  base::Path _folder;
  base::PlayerFile _file;
  std::optional<AwardsManagerData> _legacyData;
};

// The medals of the older record, for those who have no manager.
std::optional<std::vector<AwardEvent>> GetLegacyAwards(const core::IDataProvider& store);
void SetLegacyAwards(core::IDataProvider& store, std::vector<AwardEvent> awards);

}  // namespace awards
