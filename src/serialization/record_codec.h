// Writes and reads records, and creates their schemas, by iterating over the fields of each record. This file
// only picks the right function for each type. Writer and Reader handle the bytes.
#pragma once

#include <algorithm>

#include "serialization/reader.h"
#include "serialization/writer.h"

namespace serialization {

template <class T>
concept IsRecord = requires {
  Record<T>::Info;
};

template <class T>
inline constexpr bool IsDictionary = false;
template <class Key, class Value>
inline constexpr bool IsDictionary<std::map<Key, Value>> = true;

template <class T>
inline constexpr bool IsOptional = false;
template <class T>
inline constexpr bool IsOptional<std::optional<T>> = true;

// --- schema

template <class T>
void DescribeType(Schema& schema, FieldRule rule) {
  if constexpr (StoredNumber<T>) {
    schema.Add(TypeOfNumber<T>());
  } else if constexpr (std::is_same_v<T, std::string>) {
    schema.Add(TypeString);
  } else if constexpr (IsRecord<T>) {
    static_assert(Record<T>::Info.classId < TypeArray || Record<T>::Info.classId > TypeDictionary);
    schema.Add(Record<T>::Info.classId);
  } else if constexpr (IsOptional<T>) {
    DescribeType<typename T::value_type>(schema, rule);
  } else if constexpr (IsDictionary<T>) {
    schema.Add(TypeDictionary);
    DescribeType<typename T::key_type>(schema, rule);
    DescribeType<typename T::mapped_type>(schema, rule);
  } else {
    schema.Add(rule == FieldRule::List ? TypeList : TypeArray);
    DescribeType<typename T::value_type>(schema, rule);
  }
}

// Adds the record type T to the schema, followed by all record types that its fields contain, depth first. If
// T is a collection, does this for its element type.
template <class T>
void DescribeClasses(Schema& schema) {
  if constexpr (IsRecord<T>) {
    constexpr auto& Fields = Record<T>::Fields;
    if (!schema.BeginClass(Record<T>::Info.classId, std::tuple_size_v<std::remove_cvref_t<decltype(Fields)>>))
      return;
    const auto addField = [&]<class Owner, class Value>(const Field<Owner, Value>& field) {
      schema.Add(field.index);
      DescribeType<Value>(schema, field.rule);
    };
    const auto addClassesOf = [&]<class Owner, class Value>(const Field<Owner, Value>&) {
      DescribeClasses<Value>(schema);
    };
    std::apply([&](const auto&... field) { (addField(field), ...); }, Fields);
    std::apply([&](const auto&... field) { (addClassesOf(field), ...); }, Fields);
  } else if constexpr (IsDictionary<T>) {
    DescribeClasses<typename T::mapped_type>(schema);
  } else if constexpr (!StoredNumber<T> && !std::is_same_v<T, std::string>) {
    DescribeClasses<typename T::value_type>(schema);
  }
}

template <class T>
Schema SchemaOf() {
  static_assert(Record<T>::Info.payloadType != 0,
                "a record without a payload type can only be stored inside other records");
  Schema schema;
  DescribeClasses<T>(schema);
  return schema;
}

// --- writing

template <class T>
void WriteValue(Writer& writer, const T& value) {
  if constexpr (StoredNumber<T> || std::is_same_v<T, std::string>) {
    writer.Add(value);
  } else if constexpr (IsRecord<T>) {
    std::apply([&](const auto&... field) { (WriteValue(writer, value.*field.member), ...); },
               Record<T>::Fields);
  } else if constexpr (IsOptional<T>) {
    // The format has no way to omit a record, so write one with default values.
    if (!value) ReportMissingRecord(Record<typename T::value_type>::Info.name);
    WriteValue(writer, value ? *value : typename T::value_type{});
  } else {
    writer.AddCount(value.size());
    if constexpr (IsDictionary<T>) {
      for (const auto& [key, element] : value) {
        WriteValue(writer, key);
        WriteValue(writer, element);
      }
    } else if constexpr (StoredNumber<typename T::value_type>) {
      writer.AddNumbers(value);
    } else {
      for (const auto& element : value) WriteValue(writer, element);
    }
  }
}

// --- reading

template <class T>
void ReadValue(Reader& reader, T& value);

// If the container's schema doesn't contain this record type, returns false without reading any bytes, and
// leaves `record` unchanged.
template <class T>
bool ReadRecord(Reader& reader, T& record) {
  const SchemaClass* schemaClass = reader.Find(Record<T>::Info.classId);
  if (!schemaClass) return false;
  const Reader::NestingGuard nestingGuard(reader);
  const auto readIfIndexMatches = [&]<class Owner, class Value>(const Field<Owner, Value>& field,
                                                                std::uint8_t index) {
    if (field.index != index) return false;
    ReadValue(reader, record.*field.member);
    return true;
  };
  const auto checkRequired = [&]<class Owner, class Value>(const Field<Owner, Value>& field) {
    if constexpr (IsRecord<Value>)
      if (field.rule == FieldRule::Required)
        reader.RequireField(*schemaClass, field.index, Record<Value>::Info);
  };
  for (const SchemaField& storedField : *schemaClass) {
    if (reader.Failed()) return false;
    const bool isKnown = std::apply(
        [&](const auto&... field) { return (readIfIndexMatches(field, storedField.index) || ...); },
        Record<T>::Fields);
    if (!isKnown) reader.Skip(storedField);
  }
  std::apply([&](const auto&... field) { (checkRequired(field), ...); }, Record<T>::Fields);
  if constexpr (requires { Record<T>::Correct(record); }) Record<T>::Correct(record);
  return true;
}

// Reads an element of a collection. If the elements are records, the schema must contain their type, or
// reading fails.
template <class T>
void ReadElement(Reader& reader, T& element) {
  if constexpr (IsRecord<T>) {
    if (!ReadRecord(reader, element)) reader.FailForMissing(Record<T>::Info);
  } else {
    ReadValue(reader, element);
  }
}

template <class T>
void ReadValue(Reader& reader, T& value) {
  if constexpr (StoredNumber<T>) {
    value = reader.Get<T>();
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = reader.GetText();
  } else if constexpr (IsRecord<T>) {
    ReadRecord(reader, value);
  } else if constexpr (IsOptional<T>) {
    if (!ReadRecord(reader, value.emplace())) value.reset();
  } else if constexpr (IsDictionary<T>) {
    value.clear();
    for (std::size_t remaining = reader.GetCount(); remaining > 0 && !reader.Failed(); --remaining) {
      typename T::key_type key{};
      ReadElement(reader, key);
      const auto [entry, isNew] = value.try_emplace(std::move(key));
      if (!isNew) reader.Fail("[Serializer] A dictionary holds the same key twice");
      ReadElement(reader, entry->second);
    }
  } else if constexpr (StoredNumber<typename T::value_type>) {
    reader.GetNumbers(value);
  } else {
    value.clear();
    const std::size_t count = reader.GetCount();
    value.reserve(std::min(count, reader.RemainingBytes()));
    for (std::size_t i = 0; i < count && !reader.Failed(); ++i) ReadElement(reader, value.emplace_back());
  }
}

}  // namespace serialization
