// Helpers to check how records are stored in files.
#pragma once

#include <set>

#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"

namespace serialization {

template <class T>
void ExpectStoredAs(const T& record, std::string_view hex) {
  SCOPED_TRACE(Record<T>::Info.name);
  EXPECT_EQ(Serialize(record), Hex(hex));
  EXPECT_EQ(TryDeserialize<T>(Hex(hex)), record);
}

// Fills a record with sample values and checks that its table of fields doesn't list a member twice.
class Filler {
 public:
  template <class T>
  void Fill(T& value) {
    ++_next;
    if constexpr (std::is_same_v<T, bool>) {
      value = true;
    } else if constexpr (StoredNumber<T> || std::is_enum_v<T>) {
      value = static_cast<T>(_next);
    } else if constexpr (std::is_same_v<T, std::string>) {
      value = std::to_string(_next);
    } else if constexpr (IsRecord<T>) {
      std::set<const void*> members;
      std::apply(
          [&](const auto&... field) {
            ((Fill(value.*field.member), members.insert(&(value.*field.member))), ...);
          },
          Record<T>::Fields);
      EXPECT_EQ(members.size(), std::tuple_size_v<std::remove_cvref_t<decltype(Record<T>::Fields)>>)
          << Record<T>::Info.name << " stores a member twice";
    } else if constexpr (IsOptional<T>) {
      Fill(value.emplace());
    } else if constexpr (IsDictionary<T>) {
      value.clear();
      Fill(value[static_cast<typename T::key_type>(_next)]);
      Fill(value[static_cast<typename T::key_type>(_next)]);
    } else {
      typename T::value_type element{};
      Fill(element);
      value = {element, {}};
    }
  }

 private:
  int _next = 0;
};

// Converts the description of a field type in the schema to text. The bytes 210 204 become "list<int>", and
// the class with the id 7 becomes "#7".
inline std::string ReadType(const base::Bytes& bytes, std::size_t& position) {
  static constexpr std::array Names{"bool",  "byte", "short", "ushort", "int", "uint", "long",
                                    "ulong", "text", "array", "list",   "map", "",     "float"};
  const std::size_t id = bytes.at(position++);
  if (id < 200) return "#" + std::to_string(id);
  const std::string name = Names.at(id - 200);
  if (id < 209 || id > 211) return name;
  const std::string key = id == 211 ? ReadType(bytes, position) + "," : "";
  return name + "<" + key + ReadType(bytes, position) + ">";
}

// Converts a schema to text such as "#1 int 4:bool; #2 …", with the types of the fields after each class. A
// field's index is only included if it doesn't directly follow the previous one.
inline std::string ReadSchema(const base::Bytes& bytes, std::size_t length) {
  std::string text;
  for (std::size_t position = ContainerHeaderSize; position < ContainerHeaderSize + length;) {
    const int classId = bytes.at(position++);
    text += (text.empty() ? "#" : "; #") + std::to_string(classId);
    const int fieldCount = bytes.at(position++);
    int expectedIndex = 1;
    for (int field = 0; field < fieldCount; ++field) {
      const int index = bytes.at(position++);
      text += index == expectedIndex ? " " : " " + std::to_string(index) + ":";
      text += ReadType(bytes, position);
      expectedIndex = index + 1;
    }
  }
  return text;
}

// Returns the schema with which `record` is stored, in the format of ReadSchema().
template <class T>
std::string ReadSchemaOf(const T& record) {
  const base::Bytes container = Serialize(record).value();
  return ReadSchema(container, ReadSchemaLength(container));
}

template <class T>
void ExpectContainerFormat(int payloadType, int schemaLength, const std::string& schema) {
  SCOPED_TRACE(Record<T>::Info.name);
  T record;
  Filler().Fill(record);
  const base::Bytes bytes = Serialize(record).value();
  const auto number = [&](std::size_t at, int size) {
    int value = 0;
    while (size-- > 0) value = value << 8 | bytes.at(at + static_cast<std::size_t>(size));
    return value;
  };
  EXPECT_EQ(number(0, 1), 1);
  EXPECT_EQ(number(1, 2), payloadType);
  EXPECT_EQ(number(3, 2), 1);
  EXPECT_EQ(number(5, 4), 19);
  EXPECT_EQ(number(9, 2), schemaLength);
  EXPECT_EQ(number(11, 4), 19 + schemaLength);
  EXPECT_EQ(number(15, 4), static_cast<int>(bytes.size()) - 20 - schemaLength);
  EXPECT_EQ(number(19 + static_cast<std::size_t>(schemaLength), 1), bytes.at(19));
  EXPECT_EQ(ReadSchema(bytes, static_cast<std::size_t>(schemaLength)), schema);
  EXPECT_EQ(TryDeserialize<T>(bytes), record);
}

}  // namespace serialization
