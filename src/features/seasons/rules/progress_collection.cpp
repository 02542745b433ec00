#include "features/seasons/rules/progress_collection.h"

#include "core/saves/data_provider.h"

namespace seasons {
namespace {
using RecordsByType = std::map<std::string, core::Json>;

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
    _text = core::ToJson(_entity);
    _store.SetValue(PrefsKey, _text);
  }
  core::Json::List Read(const std::optional<Key>& id, std::string_view type) {
    core::Json::List matchingRecords;
    for (const RecordsByType* records : Load().Find(id))
      if (const auto record = records->find(std::string(type)); record != records->end())
        matchingRecords.push_back(record->second);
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
  _recordStore->Load()[id][std::string(type)] = std::move(record);
  _recordStore->Save();
}

bool SudokuLiveOpsProgressCollection::Erase(const std::optional<Key>& id, std::string_view type) {
  std::size_t erased = 0;
  for (RecordsByType* records : _recordStore->Load().Find(id)) erased += records->erase(std::string(type));
  if (erased > 0) _recordStore->Save();
  return erased > 0;
}

}  // namespace seasons
