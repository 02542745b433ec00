// Helpers for tests of containers. A container is the binary format of a saved record. The helpers create
// containers byte by byte and collect the errors that the serializer logs.
#pragma once

#include <gtest/gtest.h>

#include <charconv>

#include "base/files.h"
#include "base/runtime.h"

namespace serialization {

// Converts text such as "01 1C 00" to bytes.
inline base::Bytes Hex(std::string_view text) {
  base::Bytes bytes;
  for (std::size_t position = 0; position + 1 < text.size(); position += 3) {
    std::uint8_t byte = 0;
    std::from_chars(&text[position], &text[position] + 2, byte, 16);
    bytes.push_back(byte);
  }
  return bytes;
}

constexpr std::size_t ContainerHeaderSize = 19;

// Only works for schemas of less than 256 bytes, because it ignores the upper byte of the length.
inline std::size_t ReadSchemaLength(const base::Bytes& container) {
  return container.at(9);
}

// `marker` is the id of the stored class.
inline base::Bytes CreateContainer(const base::Bytes& schema, std::uint8_t marker,
                                   const base::Bytes& content) {
  base::Bytes bytes = Hex("01 01 00 01 00 13 00 00 00");
  bytes.push_back(static_cast<std::uint8_t>(schema.size()));
  bytes.push_back(static_cast<std::uint8_t>(schema.size() >> 8));
  bytes.resize(ContainerHeaderSize);  // readers ignore the offsets in these bytes
  bytes.insert(bytes.end(), schema.begin(), schema.end());
  bytes.push_back(marker);
  bytes.insert(bytes.end(), content.begin(), content.end());
  return bytes;
}

inline base::Bytes CreateContainer(std::string_view schema, std::string_view marker,
                                   std::string_view content) {
  return CreateContainer(Hex(schema), Hex(marker).front(), Hex(content));
}

// Collects the errors that are logged while this object exists, and hides them from the test output.
class CapturedErrors {
 public:
  CapturedErrors() {
    testing::internal::CaptureStderr();
    _subscription = _runtime.logged.Subscribe([this](const base::LogEntry& entry) {
      EXPECT_EQ(entry.kind, base::LogKind::Exception);
      texts.push_back(entry.message);
    });
  }
  ~CapturedErrors() { testing::internal::GetCapturedStderr(); }

  std::vector<std::string> texts;

 private:
  base::Runtime _runtime;
  base::Subscription _subscription;
};

}  // namespace serialization
