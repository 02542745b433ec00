// Stores the player's awards and the last catalogue on the device, and converts the data that older versions
// of the game have stored. If saving fails, the next save writes the data.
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

  void Initialize();  // loads the data, or creates it from that of an older version
  AwardsDataModel Data;
  bool Save();

  // Loads the last catalogue. If its file is missing or invalid, the stored ETag is deleted, so that the
  // whole catalogue is downloaded again.
  std::optional<AwardsCatalogResponseModel> GetSavedCatalogFile();
  bool SetSavedCatalogFile(std::span<const std::uint8_t> bytes);
  std::string GetCatalogEtag() const;
  void SetCatalogEtag(const std::string& etag);

  // The timestamp of the last response whose awards were saved, or 0 if there is none.
  std::int64_t GetUserAwardsRequestTimestamp() const;
  void SetUserAwardsRequestTimestamp(std::int64_t timestamp);

  AwardsManagerData& LegacyData();  // data of versions before 2.0, read on first use
  void SaveLegacy();
  // Copies old awards to `Data` once they have received their new ids. Returns true if there were any. The
  // caller must then save the data.
  bool MigrateAwardsToNewModelsFor200();

  void Clear();  // deletes all stored data, but keeps `Data`

  // --- Currently unused
  const base::Path& CachePath() const { return _folder; }
  void DeleteAll();  // deletes the whole folder

 private:
  std::optional<AwardsDataModel> GetModuleSaveFile();
  bool MigrateDataToNewModelsFor200();
  bool CheckDirectory() const;
  void DeleteImmediately(std::string_view key);
  void LogSavedAwards();

  core::IDataProvider& _store;
  base::Path _folder;
  base::PlayerFile _file;
  std::optional<AwardsManagerData> _legacyData;
};

// --- Currently unused
// For code without an AwardsManager: reads and replaces the medals in the data of versions before 2.0.
std::optional<std::vector<AwardEvent>> GetLegacyAwards(const core::IDataProvider& store);
void SetLegacyAwards(core::IDataProvider& store, std::vector<AwardEvent> awards);

}  // namespace awards
