// Keeps a record (a struct with saved data) in memory, and writes it to its file after each change.
//
//   SaveFile<StyleData> style(saves.GetFilePath("style.dat"));
//   style.Change([&](StyleData& data) { data.StyleIndex = index; });
//
// If the file can't be read, the record has its default values, and the old file is kept by base::PlayerFile.
#pragma once

#include "base/player_file.h"
#include "core/reports/error_handler.h"
#include "serialization/serializer.h"

namespace core {

template <class Record>
class SaveFile {
 public:
  explicit SaveFile(base::Path path) : _file(std::move(path)) {
    const auto bytes = _file.Read();
    if (!bytes) return;
    std::string failure = "the file does not contain the expected record";
    auto record = serialization::TryDeserialize<Record>(*bytes, &failure);
    _wasRead = record.has_value();
    if (record)
      _record = *std::move(record);
    else
      _file.RenameAsDamaged(failure);
  }

  // Returns false if the file couldn't be read. In this case, the record started with default values.
  bool WasRead() const { return _wasRead; }
  const Record& Get() const { return _record; }

  // If the file couldn't be read, calls `import(record)` to fill the record with the values that earlier
  // versions stored elsewhere, and writes the file. Otherwise, only sets the record's `IsMigrated`, if it has
  // this field. The next change then writes it.
  template <class Function>
  void ImportOldValues(Function import) {
    if (!_wasRead) import(_record);
    if constexpr (requires { _record.IsMigrated; }) _record.IsMigrated = true;
    if (!_wasRead) Save();
  }

  // Changes the record and writes the file. If writing fails, the error is reported, and the record stays
  // changed in memory.
  template <class Function>
  void Change(Function change) {
    change(_record);
    Save();
  }
  // Returns the record for changes that aren't urgent. They are written by Save() or the next Change().
  Record& EditWithoutSaving() { return _record; }
  void Save() {
    const auto bytes = serialization::Serialize(_record);
    if (bytes && _file.Write(*bytes)) return;
    ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                        HandleError::ReasonType::write_exception, _file.GetPath().filename().string()});
  }

 private:
  base::PlayerFile _file;
  Record _record;
  bool _wasRead = false;
};

}  // namespace core
