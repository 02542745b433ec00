#include "features/seasons/rules/progress_collection.h"

#include "core/saves/data_provider.h"

namespace seasons {
namespace {
using RecordsByType = std::map<std::string, core::Json>;
struct ProgressCollectionEntity {
  std::map<int, RecordsByType> IntKeyValueCollection;
  std::map<std::string, RecordsByType> StringKeyValueCollection;
};
}  // namespace
}  // namespace seasons

template <>
struct core::JsonRecord<seasons::ProgressCollectionEntity> {
  using T = seasons::ProgressCollectionEntity;
  static constexpr std::tuple Fields{JsonField{"IntKeyValueCollection", &T::IntKeyValueCollection},
                                     JsonField{"StringKeyValueCollection", &T::StringKeyValueCollection}};
};

namespace seasons {

std::optional<LiveOpsStageBasedProgress> ILiveOpsProgressCollection::GetLevels(
    int eventId, LiveOpsEventType eventType) const {
  if (eventType == LiveOpsEventType::map) return GetProgress<MapProgress>(eventId);
  return GetProgress<LiveOpsPostcardLevelsProgress>(eventId);
}

void ILiveOpsProgressCollection::SetLevels(int eventId, LiveOpsEventType eventType,
                                           const LiveOpsStageBasedProgress& levels) {
  if (eventType == LiveOpsEventType::map) return SetProgress(eventId, MapProgress{levels});
  SetProgress(eventId, LiveOpsPostcardLevelsProgress{levels});
}

void ILiveOpsProgressCollection::DeleteEvent(int eventId) {
  DeleteProgress<MapProgress>(eventId);
  DeleteProgress<LiveOpsPostcardLevelsProgress>(eventId);
  DeleteProgress<LiveOpsEventProgress>(eventId);
}

void SudokuLiveOpsProgressCollection::ParseIfChanged() const {
  std::string stored = _store.GetValue<std::string>(PrefsKey);
  if (stored == _text) return;
  auto parsed = _store.GetValue<ProgressCollectionEntity>(PrefsKey);
  _records.clear();
  for (auto& [id, records] : parsed.IntKeyValueCollection) _records[id] = std::move(records);
  for (auto& [id, records] : parsed.StringKeyValueCollection) _records[id] = std::move(records);
  _text = std::move(stored);
}

void SudokuLiveOpsProgressCollection::Save() {
  core::Json::Object numericIds, textIds, collection;
  for (const auto& [id, records] : _records)
    if (const int* number = std::get_if<int>(&id))
      numericIds.emplace_back(std::to_string(*number), core::ToJsonValue(records));
    else
      textIds.emplace_back(std::get<std::string>(id), core::ToJsonValue(records));
  collection.emplace_back("IntKeyValueCollection", std::move(numericIds));
  collection.emplace_back("StringKeyValueCollection", std::move(textIds));
  _text = core::Json(std::move(collection)).ToText();
  _store.SetValue(PrefsKey, _text);
}

core::Json SudokuLiveOpsProgressCollection::Read(const Key& id, std::string_view type) const {
  ParseIfChanged();
  const auto records = _records.find(id);
  if (records == _records.end()) return {};
  const auto record = records->second.find(std::string(type));
  return record == records->second.end() ? core::Json() : record->second;
}

core::Json::List SudokuLiveOpsProgressCollection::ReadAll(std::string_view type) const {
  ParseIfChanged();
  core::Json::List found;
  for (const auto& [id, records] : _records)
    if (const auto record = records.find(std::string(type)); record != records.end())
      found.push_back(record->second);
  return found;
}

void SudokuLiveOpsProgressCollection::Write(const Key& id, std::string_view type, core::Json record) {
  ParseIfChanged();
  _records[id][std::string(type)] = std::move(record);
  Save();
}

bool SudokuLiveOpsProgressCollection::Erase(const std::optional<Key>& id, std::string_view type) {
  ParseIfChanged();
  std::size_t erased = 0;
  for (auto& [eventId, records] : _records)
    if (!id || *id == eventId) erased += records.erase(std::string(type));
  if (erased > 0) Save();
  return erased > 0;
}

}  // namespace seasons
