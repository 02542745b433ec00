// Splits a stored record into its parts, so that tests can check each of them.
#pragma once

#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"

namespace serialization {

struct StoredRecord {
  base::Bytes header;
  base::Bytes schema;   // lists the fields of the record and of all records that it can contain
  base::Bytes content;  // the class id of the record, and the values of its fields
};

inline StoredRecord SplitRecord(const base::Bytes& bytes) {
  const auto schema = bytes.begin() + ContainerHeaderSize;
  const auto content = schema + static_cast<std::ptrdiff_t>(ReadSchemaLength(bytes));
  return {.header = {bytes.begin(), schema}, .schema = {schema, content}, .content = {content, bytes.end()}};
}

template <class T>
StoredRecord StoreRecord(const T& record) {
  return SplitRecord(Serialize(record).value());
}

}  // namespace serialization
