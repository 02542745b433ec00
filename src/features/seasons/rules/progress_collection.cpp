#include "features/seasons/rules/progress_collection.h"

#include "core/saves/data_provider.h"

namespace seasons {
namespace {
using ParsedRecords = std::map<std::string, core::Json>;  // by type
struct ProgressCollectionEntity {
  std::map<int, ParsedRecords> IntKeyValueCollection;
  std::map<std::string, ParsedRecords> StringKeyValueCollection;
};

core::Json ParseRecordText(const std::string& text) {
  return core::Json::Parse(text).value_or(core::Json());
}

// Adds `"name":value` to the text of a JSON object's members.
void AddMember(std::string& members, const std::string& name, std::string_view value) {
  if (!members.empty()) members += ',';
  members += core::ToJson(name) + ':';
  members += value;
}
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
  const auto parsed = _store.GetValue<ProgressCollectionEntity>(PrefsKey);
  _records.clear();
  const auto addRecords = [this](const auto& recordsById) {
    for (const auto& [id, records] : recordsById) {
      RecordsByType& recordsOfEvent = _records[id];
      for (const auto& [type, record] : records) recordsOfEvent[type] = record.ToText();
    }
  };
  addRecords(parsed.IntKeyValueCollection);
  addRecords(parsed.StringKeyValueCollection);
  _text = std::move(stored);
}

void SudokuLiveOpsProgressCollection::Save() {
  std::string numericIds, textIds;
  for (const auto& [id, records] : _records) {
    std::string members;
    for (const auto& [type, record] : records) AddMember(members, type, record);
    if (const int* number = std::get_if<int>(&id))
      AddMember(numericIds, std::to_string(*number), '{' + members + '}');
    else
      AddMember(textIds, std::get<std::string>(id), '{' + members + '}');
  }
  _text = R"({"IntKeyValueCollection":{)" + numericIds + R"(},"StringKeyValueCollection":{)" + textIds + "}}";
  _store.SetValue(PrefsKey, _text);
}

core::Json SudokuLiveOpsProgressCollection::Read(const Key& id, std::string_view type) const {
  ParseIfChanged();
  const auto records = _records.find(id);
  if (records == _records.end()) return {};
  const auto record = records->second.find(std::string(type));
  return record == records->second.end() ? core::Json() : ParseRecordText(record->second);
}

core::Json::List SudokuLiveOpsProgressCollection::ReadAll(std::string_view type) const {
  ParseIfChanged();
  core::Json::List found;
  for (const auto& [id, records] : _records)
    if (const auto record = records.find(std::string(type)); record != records.end())
      found.push_back(ParseRecordText(record->second));
  return found;
}

void SudokuLiveOpsProgressCollection::Write(const Key& id, std::string_view type, core::Json record) {
  ParseIfChanged();
  _records[id][std::string(type)] = record.ToText();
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
