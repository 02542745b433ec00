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
  std::vector<RecordsByType*> OfEveryId() {
    std::vector<RecordsByType*> all;
    for (auto& [id, records] : IntKeyValueCollection) all.push_back(&records);
    for (auto& [id, records] : StringKeyValueCollection) all.push_back(&records);
    return all;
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

std::optional<LiveOpsStageBasedProgress> ILiveOpsProgressCollection::GetLevels(int eventId,
                                                                               LiveOpsEventType kind) const {
  if (kind == LiveOpsEventType::map) return GetProgress<MapProgress>(eventId);
  return GetProgress<LiveOpsPostcardLevelsProgress>(eventId);
}

void ILiveOpsProgressCollection::SetLevels(int eventId, LiveOpsEventType kind,
                                           const LiveOpsStageBasedProgress& levels) {
  if (kind == LiveOpsEventType::map) return SetProgress(eventId, MapProgress{levels});
  SetProgress(eventId, LiveOpsPostcardLevelsProgress{levels});
}

core::Json SudokuLiveOpsProgressCollection::Read(const Key& id, std::string_view type) const {
  return _store.GetValue<ProgressCollectionEntity>(PrefsKey)[id][std::string(type)];
}

core::Json::List SudokuLiveOpsProgressCollection::ReadAll(std::string_view type) const {
  auto entity = _store.GetValue<ProgressCollectionEntity>(PrefsKey);
  core::Json::List all;
  for (RecordsByType* records : entity.OfEveryId())
    if (const auto found = records->find(std::string(type)); found != records->end())
      all.push_back(std::move(found->second));
  return all;
}

void SudokuLiveOpsProgressCollection::Write(const Key& id, std::string_view type, core::Json record) {
  auto entity = _store.GetValue<ProgressCollectionEntity>(PrefsKey);
  entity[id][std::string(type)] = std::move(record);
  _store.SetValue(PrefsKey, entity);
}

bool SudokuLiveOpsProgressCollection::Erase(const std::optional<Key>& id, std::string_view type) {
  auto entity = _store.GetValue<ProgressCollectionEntity>(PrefsKey);
  std::size_t erased = 0;
  for (RecordsByType* records : id ? std::vector{&entity[*id]} : entity.OfEveryId())
    erased += records->erase(std::string(type));
  if (erased > 0) _store.SetValue(PrefsKey, entity);
  return erased > 0;
}

}  // namespace seasons
