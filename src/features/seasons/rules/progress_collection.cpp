#include "features/seasons/rules/progress_collection.h"

#include "core/saves/data_provider.h"

namespace seasons {
namespace {
// Any JSON value, stored as text.
struct RawJson {
  std::string Text;
};
using RecordsByType = std::map<std::string, RawJson>;

struct ProgressCollectionEntity {
  std::map<int, RecordsByType> IntKeyValueCollection;
  std::map<std::string, RecordsByType> StringKeyValueCollection;

  RecordsByType& operator[](const ILiveOpsProgressCollection::Key& id) {
    const int* number = std::get_if<int>(&id);
    return number ? IntKeyValueCollection[*number] : StringKeyValueCollection[std::get<std::string>(id)];
  }
  // Returns the records of one event id, or of all ids if `wanted` is std::nullopt.
  std::vector<RecordsByType*> Find(const std::optional<ILiveOpsProgressCollection::Key>& wanted) {
    std::vector<RecordsByType*> found;
    const auto addMatches = [&](auto& byId) {
      for (auto& [id, records] : byId)
        if (!wanted || *wanted == ILiveOpsProgressCollection::Key(id)) found.push_back(&records);
    };
    addMatches(IntKeyValueCollection);
    addMatches(StringKeyValueCollection);
    return found;
  }
};

std::string ToJsonKey(const std::string& name) {
  return core::ToJson(name);
}
std::string ToJsonKey(int eventId) {
  return core::ToJson(std::to_string(eventId));
}

void AppendJson(const RawJson& record, std::string& out) {
  out += record.Text;
}
template <class Name, class Value>
void AppendJson(const std::map<Name, Value>& members, std::string& out) {
  out += '{';
  std::string_view separator;
  for (const auto& [name, value] : members) {
    out += separator;
    separator = ",";
    out += ToJsonKey(name) + ':';
    AppendJson(value, out);
  }
  out += '}';
}
}  // namespace
}  // namespace seasons

template <>
struct core::JsonConverter<seasons::RawJson> {
  static bool Read(const Json& json, seasons::RawJson& record) {
    record.Text = json.ToText();
    return true;
  }
};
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

// Caches the parsed records, because they are needed each time the player makes a move. Only parses the
// stored text again if other code has changed it.
class SudokuLiveOpsProgressCollection::RecordStore {
 public:
  explicit RecordStore(core::IDataProvider& store) : _store(store) {}

  ProgressCollectionEntity& Load() {
    std::string stored = _store.GetValue<std::string>(PrefsKey);
    if (stored != _text) {
      _entity = _store.GetValue<ProgressCollectionEntity>(PrefsKey);
      _text = std::move(stored);
    }
    return _entity;
  }
  void Save() {
    _text = R"({"IntKeyValueCollection":)";
    AppendJson(_entity.IntKeyValueCollection, _text);
    _text += R"(,"StringKeyValueCollection":)";
    AppendJson(_entity.StringKeyValueCollection, _text);
    _text += '}';
    _store.SetValue(PrefsKey, _text);
  }
  core::Json::List Read(const std::optional<Key>& id, std::string_view type) {
    core::Json::List matchingRecords;
    for (const RecordsByType* records : Load().Find(id))
      if (const auto record = records->find(std::string(type)); record != records->end())
        matchingRecords.push_back(core::Json::Parse(record->second.Text).value_or(core::Json()));
    return matchingRecords;
  }

 private:
  core::IDataProvider& _store;
  std::string _text;  // the stored text that corresponds to _entity
  ProgressCollectionEntity _entity;
};

SudokuLiveOpsProgressCollection::SudokuLiveOpsProgressCollection(core::IDataProvider& store)
    : _recordStore(std::make_unique<RecordStore>(store)) {}

SudokuLiveOpsProgressCollection::~SudokuLiveOpsProgressCollection() = default;

core::Json SudokuLiveOpsProgressCollection::Read(const Key& id, std::string_view type) const {
  core::Json::List found = _recordStore->Read(id, type);
  return found.empty() ? core::Json() : std::move(found.front());
}

core::Json::List SudokuLiveOpsProgressCollection::ReadAll(std::string_view type) const {
  return _recordStore->Read(std::nullopt, type);
}

void SudokuLiveOpsProgressCollection::Write(const Key& id, std::string_view type, core::Json record) {
  _recordStore->Load()[id][std::string(type)] = {record.ToText()};
  _recordStore->Save();
}

bool SudokuLiveOpsProgressCollection::Erase(const std::optional<Key>& id, std::string_view type) {
  std::size_t erased = 0;
  for (RecordsByType* records : _recordStore->Load().Find(id)) erased += records->erase(std::string(type));
  if (erased > 0) _recordStore->Save();
  return erased > 0;
}

}  // namespace seasons
