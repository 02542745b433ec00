// Converts records to bytes and back. The result is called a container. It also contains a schema, which
// describes the fields. This way, each version of the game can read the files of all other versions: unknown
// fields are skipped, and missing ones keep their default values.
//
//   if (const auto bytes = Serialize(style)) base::WriteFileSafely(path, *bytes);
//   const StyleData style = TryDeserialize<StyleData>(bytes).value_or(StyleData{});
//
// The caller must know which record a container contains, because the container doesn't identify it reliably.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "serialization/record_codec.h"

namespace serialization {

// If a string or a collection is too long for the format, logs an error and returns std::nullopt.
template <class T>
std::optional<base::Bytes> Serialize(const T& record) {
  static const Schema schema = SchemaOf<T>();
  Writer sizeCounter;
  WriteValue(sizeCounter, record);
  if (sizeCounter.HasOverflow()) {
    ReportOversizedRecord(Record<T>::Info.name);
    return std::nullopt;
  }
  Writer writer(Record<T>::Info, schema, sizeCounter.Size());
  WriteValue(writer, record);
  return std::move(writer).Finish();
}

// If the bytes can't be read, logs the reason, stores it in `failure` and returns std::nullopt. If the
// container is valid but its schema doesn't describe the record, returns std::nullopt without an error.
template <class T>
std::optional<T> TryDeserialize(std::span<const std::uint8_t> container, std::string* failure = nullptr) {
  Reader reader(container);
  std::optional<T> record;
  if (reader.Open(Record<T>::Info)) ReadValue(reader, record);
  if (reader.Failed()) {
    ReportUnreadable(Record<T>::Info.name, reader, failure);
    record.reset();
  }
  return record;
}

}  // namespace serialization
