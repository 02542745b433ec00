// Reads and writes the binary format of older versions of the game. Text is stored as UTF-8, bytes are stored
// unchanged, and everything else as an object graph (see object_graph.h).
//
//   const auto level = BinarySerializer::Deserialize<OldLevel>(blob, {});
#pragma once

#include "core/json/json.h"
#include "core/legacy/object_graph.h"

namespace core {

struct BinarySerializer {
  template <class T>
  static base::Bytes Serialize(const T& value) {
    if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, base::Bytes>)
      return {value.begin(), value.end()};
    else
      return WriteObjectGraph(ToJsonValue(value));
  }

  // Returns `byDefault` if the bytes can't be read as a T.
  template <class T>
  static T Deserialize(std::span<const std::uint8_t> bytes, T byDefault = {}) {
    if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, base::Bytes>) {
      return T(bytes.begin(), bytes.end());
    } else {
      const std::optional<Json> graph = ReadObjectGraph(bytes);
      T value{};
      return graph && FromJsonValue(*graph, value) ? value : byDefault;
    }
  }
};

}  // namespace core
