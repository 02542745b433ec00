// Records as bytes and back. A container carries the schema of what it holds, so that every version of
// the game reads the files of every other: unknown fields are passed over, missing ones keep the values
// of a new record.
//
//   if (const auto bytes = Serialize(style)) base::WriteFileSafely(path, *bytes);
//   const StyleData style = TryDeserialize<StyleData>(bytes).value_or(StyleData{});
//
// Nothing in a container says for certain which record it holds: whoever reads it has to know.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "serialization/record_codec.h"

namespace serialization {

// None, with a log line, when a text or a collection is longer than the format can hold.
template <class T>
std::optional<base::Bytes> Serialize(const T& record) {
  static const Schema schema = SchemaOf<T>();
  Writer counter;
  WriteValue(counter, record);
  if (counter.IsRefused()) {
    ReportRefusedRecord(Record<T>::Info.name);
    return std::nullopt;
  }
  Writer writer(Record<T>::Info, schema, counter.Size());
  WriteValue(writer, record);
  return std::move(writer).Finish();
}

// None when the bytes can't be read, which is logged and told in `failure`; none without a word when
// they are sound but hold no such record.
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
