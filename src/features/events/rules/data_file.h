// Stores a struct in its own file. The constructor reads the file, and Save() writes it.
//
//   DataFile<Progress> _file{ProgressFileSettings(module, eventId)};
//   _file.Data().Score = 5;
//   _file.Save();
//
// If the file is missing or can't be read, the struct has its default values. A damaged file is kept under
// another name.
#pragma once

#include "base/player_file.h"
#include "features/events/analytics.h"
#include "serialization/serializer.h"

namespace events {

struct DataFileSettings {
  base::Path Folder;
  std::string Name;                             // file name; also sent as the source of error reports
  std::string Subject;                          // subject of error reports
  AnalyticsEventMeta Module = FrameworkMeta();  // the module to name in error reports
  ExceptionReason EmptyFileReason = ExceptionReason::read_exception;
  std::string ParseErrorMessage;  // if empty, the reported message describes the error
  // If set, returns the free disk space in bytes. Writing is postponed if less than twice the needed space is
  // free.
  std::function<std::int64_t()> GetFreeBytes;
};

// Reads and writes the content of a DataFile.
class DataFileContent {
 public:
  explicit DataFileContent(DataFileSettings settings);

  // Returns true if the file was read successfully. `parseContent` returns an error message, or an empty
  // string if the content is valid.
  bool Read(const std::function<std::string(std::span<const std::uint8_t>)>& parseContent);
  void Write(const std::optional<base::Bytes>& content);
  void Delete();

 private:
  void ReportError(ExceptionReason reason, std::string_view message) const;

  DataFileSettings _settings;
  base::PlayerFile _file;
};

// For code that only knows a base class of the stored struct.
template <class Base>
class IDataFile {
 public:
  virtual ~IDataFile() = default;
  virtual Base& Data() = 0;
  virtual void Save() = 0;
  virtual void Clear() = 0;  // deletes the file and resets the record
};

template <class Record, class Base = Record>
class DataFile final : public IDataFile<Base> {
 public:
  explicit DataFile(DataFileSettings settings) : _bytes(std::move(settings)) {
    _isNew = !_bytes.Read([this](std::span<const std::uint8_t> content) {
      std::string error = "no such record";
      auto read = serialization::TryDeserialize<Record>(content, &error);
      if (!read) return error;
      _record = *std::move(read);
      return std::string();
    });
  }

  Record& Data() override { return _record; }
  const Record& Data() const { return _record; }
  bool IsNew() const { return _isNew; }
  void Save() override { _bytes.Write(serialization::Serialize(_record)); }
  void Clear() override {
    _bytes.Delete();
    _record = {};
  }

 private:
  DataFileContent _bytes;
  Record _record;
  bool _isNew = true;
};

}  // namespace events
