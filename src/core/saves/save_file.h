// One record in one file of the player's: read once, kept in memory, written whole after every change. The
// owner of a file has one of these and gives its fields names.
//
//   SaveFile<StyleData> style(saves.GetFilePath("style.dat"));
//   style.Change([&](StyleData& data) { data.StyleIndex = index; });
//
// A file that cannot be read is kept under another name, and the record is a new one.
#pragma once

#include "base/files.h"
#include "core/reports/error_handler.h"
#include "serialization/serializer.h"

namespace core {

template <class Record>
class SaveFile {
 public:
  explicit SaveFile(base::Path path) : _path(std::move(path)) {
    if (!base::FileExists(_path)) return;
    const auto bytes = base::ReadFile(_path);
    std::string failure = "no such record";
    auto record = bytes ? serialization::TryDeserialize<Record>(*bytes, &failure) : std::nullopt;
    _wasRead = record.has_value();
    if (record)
      _record = *std::move(record);
    else
      base::KeepBrokenFile(_path, failure);
  }

  // Whether the record came from the file: if not, the owner puts in what a new player begins with.
  bool WasRead() const { return _wasRead; }
  const Record& Get() const { return _record; }

  // Reports what cannot be written; the record keeps the change.
  template <class Function>
  void Change(Function change) {
    change(_record);
    Save();
  }
  // In memory only, until the next change.
  Record& Edit() { return _record; }
  void Save() {
    const auto bytes = serialization::Serialize(_record);
    if (bytes && base::WriteFileSafely(_path, *bytes)) return;
    ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                        HandleError::ReasonType::write_exception, _path.filename().string()});
  }

 private:
  base::Path _path;
  Record _record;
  bool _wasRead = false;
};

}  // namespace core
