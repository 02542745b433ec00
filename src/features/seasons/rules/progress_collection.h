// Stores the progress of events. Each event has at most one record of each type.
//
//   auto progress = collection.GetProgress<LiveOpsEventProgress>(id);  // returns a copy
//   collection.SetProgress(id, *progress);
#pragma once

#include <variant>

#include "features/seasons/wire/json_forms.h"

namespace core {
class IDataProvider;
}

namespace seasons {

class ILiveOpsProgressCollection {
 public:
  using Key = std::variant<int, std::string>;
  virtual ~ILiveOpsProgressCollection() = default;

  template <class T>
  std::optional<T> GetProgress(const Key& id) const {
    return ParseRecord<T>(Read(id, T::TypeName));
  }
  template <class T>
  void SetProgress(const Key& id, const T& progress) {
    Write(id, T::TypeName, core::ToJsonValue(progress));
  }
  // Returns the records of one type. Those with numeric ids come first.
  template <class T>
  std::vector<T> GetAll() const {
    std::vector<T> all;
    for (const core::Json& storedRecord : ReadAll(T::TypeName))
      if (auto record = ParseRecord<T>(storedRecord)) all.push_back(*std::move(record));
    return all;
  }
  // The delete functions return true if they have deleted anything.
  template <class T>
  bool DeleteProgress(const Key& id) {
    return Erase(id, T::TypeName);
  }
  template <class T>
  bool DeleteAll() {
    return Erase(std::nullopt, T::TypeName);
  }

  // Read and write the progress of an event's levels. It is stored as a MapProgress for maps, and as a
  // LiveOpsPostcardLevelsProgress for other events.
  std::optional<LiveOpsStageBasedProgress> GetLevels(int eventId, LiveOpsEventType eventType) const;
  void SetLevels(int eventId, LiveOpsEventType eventType, const LiveOpsStageBasedProgress& levels);
  void DeleteEvent(int eventId);  // deletes the progress of the event and of its levels

 protected:
  virtual core::Json Read(const Key& id, std::string_view type) const = 0;  // null if there is no record
  virtual core::Json::List ReadAll(std::string_view type) const = 0;
  virtual void Write(const Key& id, std::string_view type, core::Json record) = 0;
  // Erases the records of all ids if `id` is std::nullopt. Returns true if anything was erased.
  virtual bool Erase(const std::optional<Key>& id, std::string_view type) = 0;

 private:
  template <class T>
  static std::optional<T> ParseRecord(const core::Json& json) {
    T record;
    return !json.IsNull() && core::FromJsonValue(json, record) ? std::optional(std::move(record))
                                                               : std::nullopt;
  }
};

// Stores all records as one string, which other code may change at any time. Caches the text of each record.
// Each move of the player changes one record, and the text of the others can then be reused.
class SudokuLiveOpsProgressCollection final : public ILiveOpsProgressCollection {
 public:
  static constexpr std::string_view PrefsKey = "sudoku_liveops_progress_collection";
  explicit SudokuLiveOpsProgressCollection(core::IDataProvider& store) : _store(store) {}

 private:
  using RecordsByType = std::map<std::string, std::string>;  // each record as JSON text

  core::Json Read(const Key& id, std::string_view type) const override;
  core::Json::List ReadAll(std::string_view type) const override;
  void Write(const Key& id, std::string_view type, core::Json record) override;
  bool Erase(const std::optional<Key>& id, std::string_view type) override;
  void ParseIfChanged() const;  // parses the stored string if other code has changed it
  void Save();

  core::IDataProvider& _store;
  mutable std::string _text;  // the stored string that corresponds to _records
  mutable std::map<Key, RecordsByType> _records;
};

}  // namespace seasons
