// One record in one file of a module: read once, changed in place, written whole.
//
//   DataFile<Progress> _file{ProgressFile(module, eventId)};
//   _file.Data().Score = 5;
//   _file.Save();
//
// A file that can't be read is reported and kept aside, and the record is a new one.
#pragma once

#include "base/player_file.h"
#include "features/events/analytics.h"
#include "serialization/serializer.h"

namespace events {

struct DataFileSettings {
  base::Path Folder;
  std::string Name;     // below the folder; the source of its reports
  std::string Subject;  // of its reports
  // Who reports, and then with the reasons and texts of the chains; none: the framework.
  std::optional<AnalyticsEventMeta> Module;
  std::function<std::int64_t()> FreeBytes;  // if given, a save without twice the room waits
};

// The bytes of such a file.
class DataFileBytes {
 public:
  explicit DataFileBytes(DataFileSettings settings);

  // `parse` answers with what is wrong, or with nothing.
  bool Read(const std::function<std::string(std::span<const std::uint8_t>)>& parse);
  void Write(const std::optional<base::Bytes>& content);
  void Delete();

 private:
  void Report(ExceptionReason reason, std::string_view message) const;

  DataFileSettings _settings;
  base::PlayerFile _file;
};

// For those who know only a base of the record.
template <class Base>
class IDataFile {
 public:
  virtual ~IDataFile() = default;
  virtual Base& Data() = 0;
  virtual void Save() = 0;
  virtual void Clear() = 0;  // deletes the file; the record is a new one
};

template <class Record, class Base = Record>
class DataFile final : public IDataFile<Base> {
 public:
  explicit DataFile(DataFileSettings settings) : _bytes(std::move(settings)) {
    _isNew = !_bytes.Read([this](std::span<const std::uint8_t> content) {
      std::string failure = "no such record";
      auto read = serialization::TryDeserialize<Record>(content, &failure);
      if (!read) return failure;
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
  DataFileBytes _bytes;
  Record _record;
  bool _isNew = true;
};

}  // namespace events
