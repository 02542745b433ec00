// The numbers that identify record types and data types in the MS-NRBF format. See object_graph.h.
#pragma once

#include <cstdint>

namespace core {

enum class GraphRecord : std::uint8_t {
  Header = 0,
  ClassWithId = 1,
  SystemClass = 4,
  Class = 5,
  Text = 6,
  Array = 7,
  TypedPrimitive = 8,
  Reference = 9,
  Null = 10,
  End = 11,
  Library = 12,
  ManyNulls256 = 13,
  ManyNulls = 14,
  PrimitiveArray = 15,
  ObjectArray = 16,
  TextArray = 17
};

enum class GraphPrimitive : std::uint8_t {
  Boolean = 1,
  Byte = 2,
  Char = 3,
  Decimal = 5,
  Double = 6,
  Int16 = 7,
  Int32 = 8,
  Int64 = 9,
  SByte = 10,
  Single = 11,
  TimeSpan = 12,
  DateTime = 13,
  UInt16 = 14,
  UInt32 = 15,
  UInt64 = 16,
  Null = 17,
  String = 18
};

// The type of a member, or of the elements of an array.
enum class GraphType : std::uint8_t {
  Primitive = 0,
  String = 1,
  Object = 2,
  SystemClass = 3,
  Class = 4,
  ObjectArray = 5,
  StringArray = 6,
  PrimitiveArray = 7
};

}  // namespace core
