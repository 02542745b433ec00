/*
 * Keeps the player's awards in a module file and the catalogue in a second file, while the
 * key-value store holds the old data, the catalogue's ETag and the timestamp of the user's awards.
 * Initialize() loads the module file or, without a usable one, starts a new record from the old
 * data. Awards from the old data are added separately, once they have ids. Old data is changed in
 * a cached copy that SaveLegacy() writes back, whereas Save() writes only the module file.
 */
#include "features/awards/rules/awards_data_manager.h"

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/reports/log.h"
#include "features/awards/awards_analytics.h"
#include "features/awards/rules/collection.h"
#include "serialization/serializer.h"

namespace awards {

namespace {
using enum GameHandledException;

constexpr std::string_view PackageId = "com.vardimont.awards";
constexpr std::string_view ModuleSaveFileName = "ModuleData";
constexpr std::string_view SavedCatalogFileName = "Catalog";
constexpr std::string_view DataKey = base::KeyValueConsts::AwardsDataKey;
constexpr std::string_view SavedCatalogEtagKey = "Awards.CatalogEtag";
constexpr std::string_view SavedUserAwardsTimestampKey = "Awards.UserAwardsTimestamp";

// The clock's current time is passed along as the substitute for a received time that can't be
// converted.
AbstractAwardModel ToModel(const Award& legacyAward, bool isSyncRequired) {
  const base::DateTime timeIfInvalid = base::Runtime::Current().clock->Now();
  const base::DateTime receivedTime =
      base::FromSecondsPrecision(legacyAward.received_timestamp, timeIfInvalid);
  return {.AwardId = legacyAward.award_id,
          .AwardTypeField = static_cast<int>(legacyAward.award_type),
          .AwardStateField = static_cast<int>(legacyAward.state),
          .ReceivedTimestamp = ToUnixTime(receivedTime),
          .IsWatched = legacyAward.is_watched,
          .IsSyncRequired = isSyncRequired};
}

AwardChallengeModel ToModel(const AwardChallenge& legacyAward) {
  // Only a complete cup is marked for sync. The check for a value above 0 keeps a cup with 0 of 0
  // from counting as complete.
  const bool isFull = legacyAward.RequiredValue > 0 && legacyAward.RequiredValue == legacyAward.CurrentValue;
  return {ToModel(legacyAward, isFull), legacyAward.RequiredValue, legacyAward.CurrentValue};
}

AwardEventModel ToModel(const AwardEvent& legacyAward) {
  // Medals have no progress, so each one is marked for sync.
  return {ToModel(legacyAward, true)};
}

template <class LegacyAward, class Model>
bool CopyMigratableAwards(std::vector<LegacyAward>& oldAwards, std::vector<Model>& models) {
  const std::size_t previousCount = models.size();
  for (LegacyAward& legacyAward : oldAwards) {
    const bool hasNewId = legacyAward.award_id != 0;
    // The flag covers awards copied by earlier calls. The lookup covers awards that reached
    // `models` in another way, and duplicates within `oldAwards`.
    const bool isCopied = legacyAward.is_migrated || FindAward(models, legacyAward.award_id);
    if (!hasNewId || isCopied) continue;
    models.push_back(ToModel(legacyAward));
    // Set in the old data, so the caller must save that too.
    legacyAward.is_migrated = true;
  }
  return models.size() > previousCount;
}
}  // namespace

// `_file` is built from `_folder`, so `_folder` has to be declared before it in the class: members
// are initialised in the order of their declaration.
AwardsDataManager::AwardsDataManager(core::IDataProvider& store, const base::Path& opsResources)
    : _store(store), _folder(opsResources / PackageId), _file(_folder / ModuleSaveFileName) {}

void AwardsDataManager::Initialize() {
  // A missing, unreadable or damaged file gives the same empty result, so each of these cases
  // starts a new record below.
  if (auto savedAwards = GetModuleSaveFile()) {
    Data = *std::move(savedAwards);
  } else {
    DeleteImmediately(SavedUserAwardsTimestampKey);  // so that the server sends all awards again
    MigrateDataToNewModelsFor200();
    Save();
  }
  LogSavedAwards();
}

// Deletes a value and saves immediately. Used for the timestamp or ETag of a lost file: if it remained, the
// server would never send the lost data again.
void AwardsDataManager::DeleteImmediately(std::string_view key) {
  // Without the key there is nothing to delete, and the forced save is skipped.
  if (!_store.HasKey(key)) return;
  _store.Delete(key);
  _store.ForceSave();
}

std::optional<AwardsDataModel> AwardsDataManager::GetModuleSaveFile() {
  // A missing file is normal, for example at the first launch, so it isn't reported. A file that
  // exists but is empty or can't be read is reported.
  if (!base::FileExists(_file.GetPath())) return std::nullopt;
  const auto bytes = _file.Read();
  if (!bytes || bytes->empty()) {
    Analytics::SendGameHandledException(ModuleSaveFileName, read_exception);
    return std::nullopt;
  }
  std::string failure = "the file does not contain the expected record";
  auto savedAwards = serialization::TryDeserialize<AwardsDataModel>(*bytes, &failure);
  if (savedAwards) return savedAwards;
  Analytics::SendGameHandledException(ModuleSaveFileName, parse_error);
  // Moves the damaged file out of the way before Initialize() saves a new one under the original
  // name.
  _file.RenameAsDamaged(failure);
  return std::nullopt;
}

bool AwardsDataManager::Save() {
  if (!CheckDirectory()) return false;
  const auto bytes = serialization::Serialize(Data);
  if (bytes && _file.Write(*bytes)) return true;
  // `bytes` tells which step failed: with bytes it was the writing, without them the
  // serialisation.
  Analytics::SendGameHandledException(ModuleSaveFileName, bytes ? write_exception : serialize_error);
  return false;
}

bool AwardsDataManager::CheckDirectory() const {
  // Runs before each write of the module file or the catalogue, so the folder is created again
  // after DeleteAll().
  if (base::MakeFolder(_folder)) return true;
  Analytics::SendGameHandledException(PackageId, write_exception, {}, "Can't create module directory");
  return false;
}

void AwardsDataManager::LogSavedAwards() {
  constexpr std::string_view LogTag = "[Awards]";
  // Leaves early so that the list of states isn't built when this tag isn't logged.
  if (!core::ELog::IsLog(LogTag)) return;
  core::Json::Object states;
  for (const auto& [id, award] : GetLocalAwardsAsDictionary(Data))
    states.emplace_back(std::to_string(id), core::ToJsonValue(award->State()));
  base::LogInfo(LogTag, core::Json(std::move(states)).ToText());
}

// --- catalogue and user profile

std::optional<AwardsCatalogResponseModel> AwardsDataManager::GetSavedCatalogFile() {
  const base::Path file = _folder / SavedCatalogFileName;
  std::optional<AwardsCatalogResponseModel> catalogue;
  const auto bytes = base::ReadFile(file);
  if (bytes && !bytes->empty())
    catalogue = serialization::TryDeserialize<AwardsCatalogResponseModel>(*bytes);
  else if (base::FileExists(file))
    Analytics::SendGameHandledException(SavedCatalogFileName, read_exception);
  // Covers a missing, an unreadable and an unparsable file. An ETag may only be kept together with
  // a catalogue that can be loaded.
  if (!catalogue) DeleteImmediately(SavedCatalogEtagKey);
  return catalogue;
}

bool AwardsDataManager::SetSavedCatalogFile(std::span<const std::uint8_t> bytes) {
  // Empty content is refused because GetSavedCatalogFile() treats an empty file as unreadable. The
  // ETag is stored separately, so callers should set it only after this function has returned
  // true.
  if (!CheckDirectory() || bytes.empty()) return false;
  if (base::WriteFileSafely(_folder / SavedCatalogFileName, bytes)) return true;
  Analytics::SendGameHandledException(SavedCatalogFileName, write_exception);
  return false;
}

std::string AwardsDataManager::GetCatalogEtag() const {
  return _store.GetValue<std::string>(SavedCatalogEtagKey);
}

void AwardsDataManager::SetCatalogEtag(const std::string& etag) {
  _store.SetValue(SavedCatalogEtagKey, etag);
}

std::int64_t AwardsDataManager::GetUserAwardsRequestTimestamp() const {
  return _store.GetValue<std::int64_t>(SavedUserAwardsTimestampKey);
}

void AwardsDataManager::SetUserAwardsRequestTimestamp(std::int64_t timestamp) {
  _store.SetValue(SavedUserAwardsTimestampKey, timestamp);
}

// --- data of older versions

AwardsManagerData& AwardsDataManager::LegacyData() {
  // Loaded on first use and then kept. Changes made through the returned reference stay in memory
  // until SaveLegacy() is called.
  if (!_legacyData) _legacyData = _store.GetValue<AwardsManagerData>(DataKey);
  return *_legacyData;
}

void AwardsDataManager::SaveLegacy() {
  // If the old data was never loaded, it can't have been changed here, and nothing is written.
  if (_legacyData) _store.SetValue(DataKey, *_legacyData);
}

bool AwardsDataManager::MigrateDataToNewModelsFor200() {
  // One flag is in the module file and the other in the old data. If the module file is lost after
  // the old data was saved with its flag, the second flag prevents another conversion, and the
  // awards have to come from the server.
  if (Data.IsDataMigratedFromLegacy || LegacyData().IsMigratedTo200) return false;
  AwardsManagerData& legacyData = LegacyData();
  // Replaces the whole record, so its award lists are empty afterwards.
  // MigrateAwardsToNewModelsFor200() must therefore run later than this.
  Data = {.VersionStr = legacyData.VersionStr,
          .OptionsField = static_cast<int>(legacyData.Options),
          .IsChallengesMigrated = legacyData.IsChallengesMigrated,
          .IsEventsMigrated = legacyData.IsEventsMigrated,
          .IsDataMigratedFromLegacy = true,
          .TotalUnwatched = legacyData.TotalUnwatched};
  legacyData.IsMigratedTo200 = true;
  return true;
}

bool AwardsDataManager::MigrateAwardsToNewModelsFor200() {
  // Both lists have to be processed, so the calls aren't joined by `||`, which would stop after
  // copied cups.
  const bool hasCopiedCups = CopyMigratableAwards(LegacyData().MedalsChallenges, Data.ChallengeModels);
  const bool hasCopiedMedals = CopyMigratableAwards(LegacyData().MedalsEvents, Data.EventModels);
  return hasCopiedCups || hasCopiedMedals;
}

std::optional<std::vector<AwardEvent>> GetLegacyAwards(const core::IDataProvider& store) {
  const auto legacyData = store.TryGetValue<AwardsManagerData>(DataKey);
  return legacyData ? std::optional(legacyData->MedalsEvents) : std::nullopt;
}

void SetLegacyAwards(core::IDataProvider& store, std::vector<AwardEvent> awards) {
  // Works on the store and bypasses the cached copy. An AwardsDataManager that has already loaded
  // the old data doesn't see the new medals, and its next SaveLegacy() replaces them.
  auto legacyData = store.TryGetValue<AwardsManagerData>(DataKey);
  if (!legacyData) return;
  legacyData->MedalsEvents = std::move(awards);
  store.SetValue(DataKey, *legacyData);
}

// --- deleting

void AwardsDataManager::Clear() {
  for (const std::string_view key : {DataKey, SavedCatalogEtagKey, SavedUserAwardsTimestampKey})
    DeleteImmediately(key);
  // An empty record takes the place of the cached one, so LegacyData() doesn't return the deleted
  // awards.
  _legacyData.emplace();
  for (const std::string_view name : {SavedCatalogFileName, ModuleSaveFileName})
    base::DeleteFile(_folder / name);
}

void AwardsDataManager::DeleteAll() {
  // With an error code, remove_all() reports a failure there instead of throwing. The ETag and the
  // timestamp stay in the store, but GetSavedCatalogFile() and Initialize() delete them when they
  // find no file.
  std::error_code ignored;
  std::filesystem::remove_all(_folder, ignored);
}

}  // namespace awards
